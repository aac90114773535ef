/*
 * Turns tray items into stickers on the default sheet, by a tap or by a drag, and tells
 * StickerGameManager how the gesture goes. Tap and drop ask CanAddStickers first and fall back on
 * OnSceneFull. Beside this are the tab button and the panel that keeps its tabs from front to
 * back, where the chosen tab supplies the scroll data.
 */
namespace Corvel.Gameplay.Stickers;

/// <summary>A tray whose things become stickers.</summary>
public class DraggableItemManager : ItemManager
{
    const string Sheet = StickerOnStageManager.DefaultSheetName;
    /// <summary>
    /// Set by the first move and cleared by tap and drop, so BeginStickerDrag is called once per
    /// drag.
    /// </summary>
    public bool IsItemDragged;

    /// <summary>What was taken did not become a sticker.</summary>
    protected virtual void OnSceneFull() { }

    protected override void OnItemTouchTap(ItemContainer container)
    {
        if (StickerOnStageManager.Instance is { } stage && stage.CanAddStickers(Sheet))
            stage.AddStickerFromTap(container.ItemID ?? "", Sheet);
        else
            OnSceneFull();
        StickerGameManager.Instance?.EndStickerTap(container.Owner, container.CurrentTouchedPosition);
        IsItemDragged = false;
    }

    protected override void OnItemTouchDrag(ItemContainer container)
    {
        // Leaves IsItemDragged as it is, so the drag still gets its beginning if a game appears by
        // a later move.
        if (StickerGameManager.Instance is not { } game)
            return;
        if (!IsItemDragged)
            game.BeginStickerDrag();
        IsItemDragged = true;
        game.StickerDrag(container.Owner, container.CurrentTouchedPosition);
    }

    protected override void OnItemTouchDrop(ItemContainer container)
    {
        var game = StickerGameManager.Instance;
        // The deletion area is asked first, so an item thrown away there does not make
        // CanAddStickers announce a full stage. Without a game the drop can still make a sticker,
        // without a stage it cannot.
        if (
            game is not null && game.IsInDeletionArea(container.CurrentTouchedPosition)
            || StickerOnStageManager.Instance is not { } stage
            || !stage.CanAddStickers(Sheet)
        )
            OnSceneFull();
        else
            stage.AddStickerDragged(container, Sheet);
        game?.EndStickerDrag(container.Owner, container.CurrentTouchedPosition);
        IsItemDragged = false;
    }
}

/// <summary>Shows one set of stickers.</summary>
public class StickerTab : UIButton
{
    public ScrollData? ScrollData;
}

/// <summary>A panel with a tab for each set. The chosen tab lies in front; touched again it shuts and opens the panel.</summary>
public class StickerTabController : UIPanel
{
    public ScrollItemController? ScrollItemController;
    public float DepthBetweenStickerTabs = 1;
    readonly List<StickerTab> _stickerTabs = [];
    StickerTab? _selectedStickerTab;

    protected override void OnWake()
    {
        _stickerTabs.Clear();
        foreach (var tab in SubjectsList.OfType<StickerTab>())
        {
            tab.Owner.MoveUnder(Owner);
            _stickerTabs.Add(tab);
        }
        // The first tab found starts as the chosen one; its scroll data follows in OnStart.
        if (_stickerTabs.Count > 0)
            ReorderStickerTabs(_selectedStickerTab = _stickerTabs[0]);
    }

    protected override void OnStart()
    {
        base.OnStart();
        SetScrollData(_selectedStickerTab);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not StickerTab tab || argument is not ButtonComponentState.ButtonFire)
            return;
        if (!ReferenceEquals(tab, _selectedStickerTab))
            SelectTab(tab);
        else
            Toggle(IsHidden);
    }

    public void SelectTab(StickerTab tab)
    {
        _selectedStickerTab = tab;
        ReorderStickerTabs(tab);
        SetScrollData(tab);
        Show(true);
    }

    public void ReorderStickerTabs(StickerTab? latest)
    {
        // Null, or a tab that is not in the list, keeps the order, and the depths are set all the
        // same: the second tab lies at DepthBetweenStickerTabs.
        if (latest != null && _stickerTabs.Remove(latest))
            _stickerTabs.Insert(0, latest);
        for (int i = 0; i < _stickerTabs.Count; i++)
            _stickerTabs[i].Transform.LocalPosition = _stickerTabs[i].Transform.LocalPosition with { Z = DepthBetweenStickerTabs * i };
    }

    public void SetScrollData(StickerTab? latest)
    {
        if (ScrollItemController != null && latest != null)
            ScrollItemController.ScrollData = latest.ScrollData;
    }
}
