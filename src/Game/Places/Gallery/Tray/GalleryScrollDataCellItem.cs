namespace Corvel.QZB;

/// <summary>The small photograph of one kept lunchbox.</summary>
public class GalleryScrollDataCellItem : Component
{
    const string SmallBoxes = "Prefabs/Cafeteria/";
    const float TakesTurnsAfter = 0.03f;
    static readonly Vector3 s_middleOfBox = new(0, 100);
    static readonly Vector2 s_boxWithRoom = new(292, 220);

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
        if (item is not null && m_ThumbnailAsset != null)
            Tweens.Call(item.ItemIndex * TakesTurnsAfter, () => Show(m_ThumbnailAsset, Photograph(item)), this);
    }

    static void Show(Renderer paper, Texture? picture)
    {
        paper.OwnMaterial?.MainTexture = picture;
        paper.Enabled = true;
    }

    static Texture? Photograph(GalleryItemData item)
    {
        var studio = new SceneObject("Studio");
        LunchboxBuilder.LoadLunchbox(SmallBoxes, studio.Transform, item);
        var picture = BakingPhotoManager.TakePictureOf(studio, s_middleOfBox, s_boxWithRoom, 1);
        DestroyNow(studio);
        return picture;
    }
}
