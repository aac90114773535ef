namespace Corvel.QZB;

/// <summary>One kept lunchbox on the shelf.</summary>
public class GalleryDataSlotItem : Component
{
    GalleryItemData? m_GalleryItem;
    public Transform? m_ItemAnchor;
    public UIButton? m_Button;
    public string m_ThumbailBuildPath = "Prefabs/Cafeteria/";

    /// <summary>The highest box that fits under the next board; a higher one is made smaller.</summary>
    [Authored]
    float _highest;

    public GalleryItemData? GalleryItem => m_GalleryItem;
    public UIButton? Button => m_Button;

    public virtual bool SetGalleryItem(GalleryItemData? item)
    {
        m_GalleryItem = item;
        if (item is null || m_ItemAnchor == null || LunchboxBuilder.LoadLunchbox(m_ThumbailBuildPath, m_ItemAnchor, item) is not { } box)
            return false;
        if (_highest > 0 && box.HandleAnchor is { } handle)
        {
            float height = (handle.Position.Y - m_ItemAnchor.Position.Y) / m_ItemAnchor.WorldScale.Y;
            m_ItemAnchor.LocalScale *= MathF.Min(1, _highest / height);
        }
        (box.m_ScalingParent, box.m_Box) = (m_ItemAnchor, Transform);
        box.SetMaskSize();
        return true;
    }
}
