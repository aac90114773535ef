/*
 * Keeps the panel's tabs in a list from front to back and gives the chosen tab's scroll data to
 * ScrollItemController. OnWake gathers the tabs and picks the first, OnStart hands over its data,
 * and from then on button notifications choose a tab or shut and open the panel.
 */
namespace Corvel.Gameplay.Stickers;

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
        // Opens the panel too, in case it was hidden when another tab was touched.
        Show(true);
    }

    public void ReorderStickerTabs(StickerTab? latest)
    {
        // Choosing C in A, B, C gives C, A, B, at depths 0, 1 and 2 for a distance of 1; null
        // keeps the order.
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
