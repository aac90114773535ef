/*
 * Sends the sound of a film through a sound source and makes that source follow the playback. The
 * hooks get it from GetAudioSource, so an override of that one method redirects them, and without
 * a source they do nothing.
 */
namespace Corvel.Video;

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

    public virtual SoundSource? GetAudioSource() => _audioSource.Live;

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
        // The ratio is a share of the clip's own length: 0.25 of 40 seconds sets 10.
        if (GetAudioSource() is { Clip: { } clip } source)
            source.Time = Numbers.Clamp01(ratio) * clip.Length;
    }

    protected override void OnDestroyed()
    {
        // Works on the authored field, so a source supplied by an override keeps its clip.
        if (_audioSource == null || _audioSource.Clip is not { } clip)
            return;
        _audioSource.Clip = null;
        clip.UnloadData();
    }
}
