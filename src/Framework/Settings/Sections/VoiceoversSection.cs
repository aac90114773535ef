/*
 * Connects the row's switch to the voiceover preference, for reading and for writing.
 */
using Corvel.Settings.Configurations;

namespace Corvel.Settings.Sections;

public class VoiceoversSection : ToggleSwitchSection
{
    protected override bool LoadState() => UserPreferences.VoiceoversEnabled;

    protected override void SaveState(bool isOn) => UserPreferences.SetVoiceoversEnabled(isOn, true);
}
