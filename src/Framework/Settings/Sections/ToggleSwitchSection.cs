using Corvel.Advertising.Helpers;
using Corvel.Flow;
using Corvel.Settings.Configurations;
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

    protected override void RegisterDelegates()
    {
        if (_toggleSwitch != null)
            _toggleSwitch.ValueChanged += SaveState;
    }

    protected override void UnregisterDelegates()
    {
        if (_toggleSwitch != null)
            _toggleSwitch.ValueChanged -= SaveState;
    }
}

public class MusicSection : ToggleSwitchSection
{
    protected override bool LoadState() => UserPreferences.MusicEnabled;

    protected override void SaveState(bool isOn) => UserPreferences.SetMusicEnabled(isOn, true);
}

public class SoundEffectsSection : ToggleSwitchSection
{
    protected override bool LoadState() => UserPreferences.SoundEffectsEnabled;

    protected override void SaveState(bool isOn) => UserPreferences.SetSoundEffectsEnabled(isOn, true);
}

public class VoiceoversSection : ToggleSwitchSection
{
    protected override bool LoadState() => UserPreferences.VoiceoversEnabled;

    protected override void SaveState(bool isOn) => UserPreferences.SetVoiceoversEnabled(isOn, true);
}

/// <summary>Only where there are promotions that a parent may switch off.</summary>
public class AdvertisementsSection : ToggleSwitchSection
{
    protected override bool LoadState() => UserPreferences.AreAdvertisementsEnabled();

    protected override void SaveState(bool isOn) => UserPreferences.SetAdvertisementsEnabled(isOn);

    protected override bool IsSectionEnabled() => base.IsSectionEnabled() && AdvertisementHelper.CanToggleAdvertisement;
}

/// <summary>Shows the row anew whenever its screen is back on top; the section's own rule comes after it.</summary>
public class AdvertisementsSectionViewComponent : ViewComponent
{
    [Authored]
    WidgetRect? _sectionContainer;

    public override void OnFocusGain() => _sectionContainer.Live?.Owner.Active = true;
}
