namespace Corvel.QZB;

/// <summary>One kept lunchbox on the shelf.</summary>
public class GalleryDataSlotItem : Component
{
    GalleryItemData? m_GalleryItem;
    public Transform? m_ItemAnchor;
    public UIButton? m_Button;
    public string m_ThumbailBuildPath = "Prefabs/Cafeteria/";

    public GalleryItemData? GalleryItem => m_GalleryItem;
    public UIButton? Button => m_Button;

    public virtual bool SetGalleryItem(GalleryItemData? item)
    {
        m_GalleryItem = item;
        if (item is null || m_ItemAnchor == null || LunchboxBuilder.LoadLunchbox(m_ThumbailBuildPath, m_ItemAnchor, item) is not { } box)
            return false;
        box.m_ScalingParent = m_ItemAnchor;
        box.SetMaskSize();
        return true;
    }
}
