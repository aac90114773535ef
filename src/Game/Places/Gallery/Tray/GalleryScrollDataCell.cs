using System.Globalization;

namespace Corvel.QZB;

/// <summary>One place of the tray with its lunchboxes side by side.</summary>
public class GalleryScrollDataCell : ScrollDataItem
{
    readonly List<GalleryScrollDataCellItem> m_CellItems = [];

    public IReadOnlyList<GalleryScrollDataCellItem> CellItems => m_CellItems;

    public virtual void LoadCellItems(
        int cellIndex,
        BoxShape? bounds,
        bool isVertical,
        SceneObject? template,
        int itemsPerCell,
        bool newestFirst
    )
    {
        UnloadCellItems();
        if (bounds == null)
            return;
        var half = bounds.Bounds.Extents;
        for (int i = 0; i < itemsPerCell; i++)
        {
            float share = (i + 0.5f) / itemsPerCell * 2;
            var at = isVertical ? new Vector3(half.X * (share - 1), 0) : new Vector3(0, half.Y * (1 - share));
            LoadCellItem(cellIndex * itemsPerCell + i, at, template, newestFirst);
        }
    }

    void LoadCellItem(int index, Vector3 at, SceneObject? template, bool newestFirst)
    {
        var gallery = GalleryItemManager.Instance;
        int galleryIndex = newestFirst ? gallery.GalleryItems.Count - 1 - index : index;
        if (template == null || gallery.GetGalleryItem(galleryIndex) is not { } item)
            return;
        var made = Copy(template, (ToBeDisplayed == null ? Owner : ToBeDisplayed).Transform);
        if (made.Get<GalleryScrollDataCellItem>() is not { } thumbnail)
        {
            Destroy(made);
            return;
        }
        made.Transform.LocalPosition = at;
        made.Name = "GalleryItem_" + galleryIndex.ToString(CultureInfo.InvariantCulture);
        thumbnail.SetGalleryItem(item);
        m_CellItems.Add(thumbnail);
    }

    public void UnloadCellItems()
    {
        foreach (var item in m_CellItems)
            Destroy(item.Live?.Owner);
        m_CellItems.Clear();
    }
}
