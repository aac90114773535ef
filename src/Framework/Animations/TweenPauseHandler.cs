/*
 * Forwards the pause and resume events of PauseManager to the running tweens, leaving out of the
 * pause those that are not pausable.
 */
namespace Corvel.Tweening;

/// <summary>Tweens stand still while the game is paused.</summary>
public static class TweenPauseHandler
{
    public static void Initialize()
    {
        // Removing first keeps a single subscription however often Initialize runs.
        PauseManager.Paused -= OnPaused;
        PauseManager.Paused += OnPaused;
        PauseManager.Resumed -= OnResumed;
        PauseManager.Resumed += OnResumed;
    }

    public static void OnPaused()
    {
        foreach (var tween in Tweens.Running)
            if (tween.IsPausable)
                tween.Pause();
    }

    public static void OnResumed()
    {
        foreach (var tween in Tweens.Running)
            tween.Resume();
    }
}
