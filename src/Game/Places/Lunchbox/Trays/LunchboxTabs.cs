/*
 * Holds a selectable button, the coloured tab built on it, and the group that drives the tabs. The
 * group files its tabs by button id on waking and passes each change of the active button on as
 * OnSelected or OnDeselected. A tab answers by changing its sprite, material, tint and depth
 * through Show.
 */
namespace Corvel.QZB.UI;

/// <summary>
/// Base for buttons with two looks: the authored flag picks the first one on start, and subclasses
/// draw it by overriding the two methods.
/// </summary>
public class SelectableButton : Component
{
    [Authored]
    bool _isSelected;

    protected override void OnStart()
    {
        if (_isSelected)
            OnSelected();
        else
            OnDeselected();
    }

    public virtual void OnSelected() { }

    public virtual void OnDeselected() { }
}

/// <summary>A tab in the colour of its list.</summary>
public class LunchboxTabButton : SelectableButton
{
    [Authored]
    Color _rampColor = Color.White;

    [Authored]
    Material? _selectedMaterial;

    [Authored]
    Material? _unSelectedMaterial;

    [Authored]
    string _selectedSpriteId = "TabSelected_greyscale";

    [Authored]
    string _unSelectedSpriteId = "TabUnselected_greyscale";

    [Authored]
    CorvelSprite? _backgroundSprite;

    Vector3 _initialPosition;
    /// <summary>
    /// Zero until the group calls SetOffset, and a selected tab then stays at its resting depth.
    /// </summary>
    float _selectedOffset;

    public Color RampColor => _rampColor;

    protected override void OnWake()
    {
        // Show reckons from this place, so selecting a tab twice does not bring it twice as near.
        _initialPosition = Transform.LocalPosition;
        _backgroundSprite.Live?.Color = _rampColor;
    }

    protected override void OnStart() { } // its group says which one is chosen

    public override void OnSelected() => Show(_selectedSpriteId, _selectedMaterial, _selectedOffset);

    public override void OnDeselected() => Show(_unSelectedSpriteId, _unSelectedMaterial, 0);

    public void SetOffset(float offset) => _selectedOffset = offset;

    void Show(string sprite, Material? material, float nearer)
    {
        if (_backgroundSprite == null)
            return;
        if (sprite.Length > 0)
            _backgroundSprite.CurrentSprite = sprite;
        // Without a material or a Renderer only this step is left out; tint and depth still
        // follow.
        if (material != null && _backgroundSprite.Get<Renderer>() is { } painter)
            painter.SharedMaterial = material;
        _backgroundSprite.Color = _rampColor;
        Transform.LocalPosition = _initialPosition - new Vector3(0, 0, nearer);
    }
}

public class LunchboxTabButtonGroup : TabButtonGroup
{
    [Authored]
    UIPanel? _uiPanel;

    [Authored]
    CorvelSprite? _sidebarSprite;

    [Authored]
    float _buttonDepthOffset = 5;

    /// <summary>
    /// Holds only buttons that have a LunchboxTabButton below them; the others are passed over in
    /// OnWake.
    /// </summary>
    readonly Dictionary<int, LunchboxTabButton> _buttonByButtonId = [];

    protected override void OnWake()
    {
        base.OnWake();
        for (int i = 0; i < ToggleButtons.Count; i++)
        {
            if (ToggleButtons[i].GetInChildren<LunchboxTabButton>(true) is not { } tab)
                continue;
            // The same for each tab: 3 tabs with a step of 5 get 15, more than the 10 at which the
            // last one rests.
            tab.SetOffset(_buttonDepthOffset * ToggleButtons.Count);
            tab.Transform.LocalPosition = tab.Transform.LocalPosition with { Z = _buttonDepthOffset * i };
            _buttonByButtonId[ToggleButtons[i].UIButtonID] = tab;
        }
        // Taken back in OnDestroyed, so that the panel does not call a group that is gone.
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
        // The base runs first, then the tabs take on their looks.
        base.SetActiveButton(id);
        OnButtonActivated(id);
    }

    // The tabs themselves come forward.
    protected override void BringCategoryToFront(int buttonId) => SelectedButtonId = buttonId;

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
            // Only the chosen tab colours the sidebar, so it keeps its colour when no tab has this
            // id.
            _sidebarSprite.Live?.Color = tab.RampColor;
        }
    }

    void Bounce(bool isHidden)
    {
        if (_uiPanel != null)
            Tweens.PunchPosition(_uiPanel.Transform, new Vector3(10, 0), 0.3f, 5, 1);
    }
}
