/*
 * Connects the row's switch to the music preference, for reading and for writing.
 */
using Corvel.Settings.Configurations;

namespace Corvel.Settings.Sections;

public class MusicSection : ToggleSwitchSection
{
    protected override bool LoadState() => UserPreferences.MusicEnabled;

    protected override void SaveState(bool isOn) => UserPreferences.SetMusicEnabled(isOn, true);
}
