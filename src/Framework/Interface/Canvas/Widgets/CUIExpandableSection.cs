namespace Corvel.UI;

/// <summary>A row whose toggle opens what lies below it.</summary>
public class CUIExpandableSection : Component, ICUIElement
{
    [Authored]
    protected CUIExpandableLayoutElement? _expandable;

    [Authored]
    CUIToggleButton? _toggle;

    [Authored]
    SpriteSwapper? _stateIndicator;

    protected override void OnEnabled()
    {
        if (_toggle != null)
            _toggle.ValueChanged += OnToggleValueChanged;
    }

    protected override void OnDisabled()
    {
        if (_toggle != null)
            _toggle.ValueChanged -= OnToggleValueChanged;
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
}
