namespace Corvel.QZB;

/// <summary>Shows kept lunchboxes; what it loaded of them goes with it.</summary>
public class GalleryView : View
{
    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        GalleryItemManager.Present?.CleanGallery();
    }
}
