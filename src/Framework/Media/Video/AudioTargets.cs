using Corvel.Audio;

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

    public void NotifyModified() => Modified?.Invoke(this);
}

public sealed class AudioDeviceTarget : AudioTarget
{
    public override FilmSound OutputMode => FilmSound.Direct;
}

public class AudioSourceTarget : AudioTarget
{
    [Authored]
    SoundSource? _audioSource;

    public override FilmSound OutputMode => FilmSound.Source;
    public SoundSource? AudioSource
    {
        get => GetAudioSource();
        set => _audioSource = value;
    }

    public virtual SoundSource? GetAudioSource() => _audioSource == null ? null : _audioSource;

    public override void OnPlaybackStarted()
    {
        if (GetAudioSource() is { IsPlaying: false } source)
            source.Play();
    }

    public override void OnPlaybackPaused() => GetAudioSource()?.Pause();

    public override void OnPlaybackResumed() => GetAudioSource()?.Continue();

    public override void OnPlaybackStopped() => GetAudioSource()?.Stop();

    public override void OnPlaybackEnded() => GetAudioSource()?.Stop();

    public override void OnPlaybackPositionModified(float ratio)
    {
        if (GetAudioSource() is { Clip: { } clip } source)
            source.Time = Numbers.Clamp01(ratio) * clip.Length;
    }

    protected override void OnDestroyed()
    {
        if (_audioSource == null || _audioSource.Clip is not { } clip)
            return;
        _audioSource.Clip = null;
        clip.UnloadData();
    }
}

/// <summary>The source that the game keeps for films.</summary>
public sealed class AudioManagerTarget : AudioSourceTarget
{
    public override SoundSource? GetAudioSource() =>
        AudioManager.IsInstanceNull ? base.GetAudioSource() : AudioManager.Instance!.VideoAudioSource;
}
