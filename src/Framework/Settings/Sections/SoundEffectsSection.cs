/*
 * Connects the row's switch to the sound effects preference, for reading and for writing.
 */
using Corvel.Settings.Configurations;

namespace Corvel.Settings.Sections;

public class SoundEffectsSection : ToggleSwitchSection
{
    protected override bool LoadState() => UserPreferences.SoundEffectsEnabled;

    protected override void SaveState(bool isOn) => UserPreferences.SetSoundEffectsEnabled(isOn, true);
}
