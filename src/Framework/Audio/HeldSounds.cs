namespace Corvel.Audio;

/// <summary>
/// Sounds that go on as long as a component does something. It stops them when that is over, and needs to think of no other way out:
/// they fade by themselves when it is destroyed or switched off, and when the screen is left in which they began.
/// </summary>
public static class HeldSounds
{
    /// <summary>The sound if it has just begun; none if it goes on already.</summary>
    public static LoopingSFX? StartLoop(this Component holder, string tag, SoundClip? loop, bool fadeIn = false) =>
        AudioManager.Instance?.Loops.Play(holder, tag, null, loop, null, fadeIn);

    public static LoopingSFX? StartLoop(this Component holder, string tag, SoundClip? begin, SoundClip? loop, SoundClip? end) =>
        AudioManager.Instance?.Loops.Play(holder, tag, begin, loop, end, false);

    /// <summary>How a place sounds; it fades in.</summary>
    public static void StartAmbience(this Component holder, string tag, string path) =>
        holder.StartLoop(tag, AudioManager.Instance?.FindSFX(path), true);

    public static bool IsLooping(this Component holder, string tag) =>
        AudioManager.Present is { } audio && audio.Loops.IsHeldBy(holder, tag);

    /// <summary>Its end is heard, or it fades. A sound that another component has taken over goes on.</summary>
    public static void StopLoop(this Component holder, string tag, bool fadeOut = false)
    {
        if (holder.IsLooping(tag))
            AudioManager.Instance!.StopLoopingSFX(tag, fadeOut);
    }
}
