namespace Corvel.UI;

/// <summary>A row whose toggle opens what lies below it.</summary>
public class CUIExpandableSection : Component, ICUIElement
{
    const float ScrollTime = 0.25f;

    [Authored]
    protected CUIExpandableLayoutElement? _expandable;

    [Authored]
    CUIToggleButton? _toggle;

    [Authored]
    SpriteSwapper? _stateIndicator;

    protected override void OnEnabled()
    {
        _toggle.Live?.ValueChanged += OnToggleValueChanged;
        _expandable.Live?.Opened += ScrollIntoSight;
    }

    protected override void OnDisabled()
    {
        _toggle.Live?.ValueChanged -= OnToggleValueChanged;
        _expandable.Live?.Opened -= ScrollIntoSight;
    }

    void OnToggleValueChanged(bool isOn)
    {
        _stateIndicator.Live?.Next();
        if (_expandable == null)
            return;
        if (isOn)
            _expandable.Open();
        else
            _expandable.Close();
    }

    /// <summary>Answers whether it was open.</summary>
    public bool Collapse()
    {
        if (_toggle is not { IsDestroyed: false, IsOn: true })
            return false;
        _toggle.IsOn = false;
        return true;
    }

    /// <summary>Scrolls to what has just opened: below the edge it would look as if nothing had happened.</summary>
    void ScrollIntoSight()
    {
        if (Transform is not WidgetRect row || GetInParents<WidgetScroll>() is not { Content: { } content } scroll)
            return;
        Layout.Now(content);
        Tweens
            .Value(scroll.VerticalPosition, scroll.VerticalPositionFor(row), ScrollTime, to => scroll.VerticalPosition = to, this)
            .Ease(Ease.OutQuad)
            .InRealTime();
    }
}
