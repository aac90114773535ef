namespace Corvel.QZB;

/// <summary>Tells which of the lunchboxes in a tray was tapped.</summary>
public class GalleryTray : ItemManager
{
    public Action<GalleryItemData>? m_OnGalleryItemTapAction;

    protected override void OnButtonFire(UIButton button)
    {
        if (button is GalleryItemButton { m_CellItem.GalleryItem: { } item })
            OnGalleryItemTap(item);
    }

    protected virtual void OnGalleryItemTap(GalleryItemData item) => m_OnGalleryItemTapAction?.Invoke(item);
}
