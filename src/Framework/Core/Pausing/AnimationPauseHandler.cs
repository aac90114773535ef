/*
 * Disables playing clips on `PauseManager.Paused` and enables the same ones on `Resumed`.
 * `Initialize` has to run first, and its subscriptions are not taken back here.
 */
namespace Corvel.Pausing;

/// <summary>Stops the clips that play when the pause begins; what starts during it runs.</summary>
public static class AnimationPauseHandler
{
    static readonly List<ClipPlayer> s_animations = [];

    public static void Initialize()
    {
        PauseManager.Paused += OnPaused;
        PauseManager.Resumed += OnResumed;
    }

    static void OnPaused()
    {
        foreach (var player in SceneObject.FindAll<ClipPlayer>())
        {
            // A player that is already disabled must stay out of the list, or the resume would
            // switch it on.
            if (!player.IsPlaying() || !player.Enabled)
                continue;
            player.Enabled = false;
            s_animations.Add(player);
        }
    }

    static void OnResumed()
    {
        foreach (var player in s_animations)
            player.Live?.Enabled = true;
        // Otherwise the next resume would also enable players from earlier pauses.
        s_animations.Clear();
    }
}
