using Corvel.Settings.Configurations;

namespace Corvel.CorvelNetwork;

/// <summary>For a game that stands still and keeps silent around the hub.</summary>
public sealed partial class CorvelNetworkHubButtonManager
{
    bool _isPaused;
    bool _appWasPaused;

    public event Action? Paused;
    public event Action? Resumed;

    /// <summary>What stood still before stays so, and what a parent has switched off stays silent.</summary>
    public void Pause(bool pause)
    {
        if (_isPaused == pause)
            return;
        _isPaused = pause;
        if (pause)
        {
            _appWasPaused = PauseManager.Instance.IsPaused;
            PauseManager.Instance.Pause();
        }
        else if (!_appWasPaused)
            PauseManager.Instance.Resume();
        UserPreferences.SetMusicEnabled(!pause && UserPreferences.MusicEnabled, false);
        UserPreferences.SetSoundEffectsEnabled(!pause && UserPreferences.SoundEffectsEnabled, false);
        UserPreferences.SetVoiceoversEnabled(!pause && UserPreferences.VoiceoversEnabled, false);
        (pause ? Paused : Resumed).InvokeEach();
    }
}
