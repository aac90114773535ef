using Corvel.UI;

namespace Corvel.Settings.Sections;

/// <summary>A row with a switch; each change is stored and heard at once.</summary>
public abstract class ToggleSwitchSection : SettingsSection
{
    [Authored]
    CUIToggleSwitch? _toggleSwitch;

    protected abstract bool LoadState();
    protected abstract void SaveState(bool isOn);

    protected override void OnWake() => _toggleSwitch.Live?.IsOn = LoadState();

    protected override void RegisterDelegates() => _toggleSwitch.Live?.ValueChanged += SaveState;

    protected override void UnregisterDelegates() => _toggleSwitch.Live?.ValueChanged -= SaveState;
}
