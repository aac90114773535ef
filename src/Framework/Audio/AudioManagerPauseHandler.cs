namespace Corvel.Audio;

/// <summary>Effects and the voice stand still while the game is paused; music goes on.</summary>
public sealed class AudioManagerPauseHandler : PausableBehaviour
{
    AudioManager? _audioManager;

    protected override void OnWake() => _audioManager = Get<AudioManager>();

    protected override void OnPaused()
    {
        if (_audioManager is not { IsDestroyed: false } audio)
            return;
        audio.PauseSFX();
        audio.PauseAllLoopingSFX();
        audio.PauseVOSFX();
    }

    protected override void OnResumed()
    {
        if (_audioManager is not { IsDestroyed: false } audio)
            return;
        audio.FollowFocus(); // it may be gone since the pause began
        audio.ResumeSFX();
        audio.ResumeAllLoopingSFX();
        audio.ResumeVOSFX();
    }
}
