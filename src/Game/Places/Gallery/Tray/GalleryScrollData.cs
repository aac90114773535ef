using System.Globalization;

namespace Corvel.QZB;

/// <summary>The kept lunchboxes as things of a tray, a few of them in each place.</summary>
public class GalleryScrollData : ScrollData
{
    [Authored]
    ScrollItemController? m_ScrollItemController;

    [Authored]
    SceneObject? m_CellItemPrefab;

    /// <summary>How large a place is.</summary>
    [Authored]
    BoxShape? m_Bounds;

    [Authored]
    int m_NbItemsPerCell = 1;

    /// <summary>The newest lunchbox comes first.</summary>
    [Authored]
    bool m_InvertedOrder = true;

    readonly List<GalleryScrollDataCell> m_Cells = [];

    public IReadOnlyList<GalleryScrollDataCell> Cells => m_Cells;

    protected override void OnWake()
    {
        AutoFeedComponentList = false;
        base.OnWake();
        InitializeCells();
    }

    public void InitializeCells()
    {
        LoadCells();
        if (m_ScrollItemController == null)
            return;
        m_ScrollItemController.ScrollData = this;
        m_ScrollItemController.ResetScrollController();
    }

    public void RefreshCells()
    {
        Initialization(true);
        InitializeCells();
    }

    protected virtual void LoadCells()
    {
        UnloadCells();
        if (m_ScrollItemController == null)
            return;
        int perCell = Math.Max(1, m_NbItemsPerCell);
        int count = (GalleryItemManager.Instance.GalleryItems.Count + perCell - 1) / perCell;
        for (int index = 0; index < count; index++)
        {
            string name = "GalleryItem_Cell_" + index.ToString("000", CultureInfo.InvariantCulture);
            var cell = new SceneObject(name, Owner).Add<GalleryScrollDataCell>();
            cell.ItemID = name;
            cell.ToBeDisplayed = new SceneObject(name, cell.Owner) { Layer = Owner.Layer };
            cell.LoadCellItems(index, m_Bounds, m_ScrollItemController.IsVertical, m_CellItemPrefab, perCell, m_InvertedOrder);
            if (cell.CellItems.Count == 0)
            {
                Destroy(cell.Owner);
                continue;
            }
            m_Cells.Add(cell);
            ComponentList.Add(cell);
        }
    }

    public void UnloadCells()
    {
        m_ScrollItemController.Live?.ClearScrollController(); // takes back what it shows
        foreach (var cell in m_Cells)
            Destroy(cell.Live?.Owner);
        m_Cells.Clear();
        ComponentList.Clear();
    }
}
