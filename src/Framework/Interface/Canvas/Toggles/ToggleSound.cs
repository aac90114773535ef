using Corvel.Audio;

namespace Corvel.UI;

/// <summary>A switch is heard to go on or off when somebody touches it, not when the page is filled.</summary>
public sealed class ToggleSound : Component
{
    [Authored]
    SoundClip? _on;

    [Authored]
    SoundClip? _off;

    bool _isTouched;

    protected override void OnEnabled()
    {
        if (Get<CUIToggle>() is not { } toggle)
            return;
        toggle.Pressed += OnPressed;
        toggle.ValueChanged += OnValueChanged;
    }

    protected override void OnDisabled()
    {
        if (Get<CUIToggle>() is not { } toggle)
            return;
        toggle.Pressed -= OnPressed;
        toggle.ValueChanged -= OnValueChanged;
    }

    void OnPressed(ICUIButton toggle) => _isTouched = true;

    void OnValueChanged(bool isOn)
    {
        if (_isTouched)
            AudioManager.Instance?.PlayUISFX(isOn ? _on : _off, true);
        _isTouched = false;
    }
}
