/*
 * Keeps a row of tabs in step with the chosen button. Waking spreads the tabs in depth and files
 * them by button id; SetActiveButton then selects one, deselects the others and tints the sidebar
 * to match. The panel around them is given a short push when its animation completes.
 */
namespace Corvel.QZB.UI;

public class LunchboxTabButtonGroup : TabButtonGroup
{
    [Authored]
    UIPanel? _uiPanel;

    [Authored]
    CorvelSprite? _sidebarSprite;

    [Authored]
    float _buttonDepthOffset = 5;

    readonly Dictionary<int, LunchboxTabButton> _buttonByButtonId = [];

    protected override void OnWake()
    {
        base.OnWake();
        for (int i = 0; i < ToggleButtons.Count; i++)
        {
            if (ToggleButtons[i].GetInChildren<LunchboxTabButton>(true) is not { } tab)
                continue;
            // With 3 tabs and a step of 5, the first rests at 0 with offset 15 and the last at 10
            // with offset 25: both come to -15, provided the tab remembers the Z set below.
            tab.SetOffset(_buttonDepthOffset * (ToggleButtons.Count + i)); // whichever is chosen comes equally near
            tab.Transform.LocalPosition = tab.Transform.LocalPosition with { Z = _buttonDepthOffset * i };
            _buttonByButtonId[ToggleButtons[i].UIButtonID] = tab;
        }
    }

    protected override void OnStart()
    {
        base.OnStart();
        // An authored panel takes precedence over the one found among the parents.
        _uiPanel ??= Owner.GetInParents<UIPanel>(true); // of the tray that has taken the tabs meanwhile
        _uiPanel.Live?.PanelAnimationComplete += Bounce;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _uiPanel.Live?.PanelAnimationComplete -= Bounce;
        _buttonByButtonId.Clear();
    }

    public override void SetActiveButton(int id)
    {
        base.SetActiveButton(id);
        OnButtonActivated(id);
    }

    // The tabs themselves come forward.
    protected override void BringCategoryToFront(int buttonId) => SelectedButtonId = buttonId;

    /// <summary>
    /// An id without a tab deselects them all and leaves the sidebar's colour alone.
    /// </summary>
    public void OnButtonActivated(int buttonId)
    {
        foreach (var (id, tab) in _buttonByButtonId)
        {
            if (id != buttonId)
            {
                tab.OnDeselected();
                continue;
            }
            tab.OnSelected();
            _sidebarSprite.Live?.Color = tab.RampColor;
        }
    }

    /// <summary>
    /// Runs at the end of hiding and showing alike.
    /// </summary>
    void Bounce(bool isHidden)
    {
        if (_uiPanel != null)
            Tweens.PunchPosition(_uiPanel.Transform, new Vector3(10, 0), 0.3f, 5, 1);
    }
}
