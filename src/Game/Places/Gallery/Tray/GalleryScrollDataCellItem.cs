namespace Corvel.QZB;

/// <summary>The small picture of one kept lunchbox.</summary>
public class GalleryScrollDataCellItem : Component
{
    [Authored]
    Renderer? m_ThumbnailAsset;

    [Authored]
    UIButton? m_Button;

    GalleryItemData? m_GalleryItem;

    public UIButton? Button => m_Button;
    public GalleryItemData? GalleryItem => m_GalleryItem;

    public virtual void SetGalleryItem(GalleryItemData? item)
    {
        m_GalleryItem = item;
        if (item is not null && m_ThumbnailAsset?.OwnMaterial is { } material && item.LoadThumbnail(false))
            material.MainTexture = item.Thumbnail;
    }
}
