/*
 * Describes a sound output to the film player by mode and volume, with empty hooks that an output
 * overrides where it has to follow the playback.
 */
namespace Corvel.Video;

/// <summary>Where the sound of a film goes.</summary>
public abstract class AudioTarget : Component
{
    public Action<AudioTarget>? Modified;

    [Authored]
    float _volume = 1;

    public float Volume => _volume;
    public abstract FilmSound OutputMode { get; }

    public virtual void OnPlaybackEnded() { }

    public virtual void OnPlaybackPaused() { }

    public virtual void OnPlaybackPositionModified(float ratio) { }

    public virtual void OnPlaybackResumed() { }

    public virtual void OnPlaybackStarted() { }

    public virtual void OnPlaybackStopped() { }

    /// <summary>
    /// Has to be called after a setting changed, as nothing here raises Modified by itself.
    /// </summary>
    public void NotifyModified() => Modified?.Invoke(this);
}
