using Corvel.Pausing;

namespace Corvel.Audio;

/// <summary>A sound as long as something goes on: a beginning, a part that repeats, an end.</summary>
public sealed class LoopingSFX(
    string tag,
    SoundSource? beginAudioSource,
    SoundSource loopAudioSource,
    SoundSource? endAudioSource,
    float volume
)
{
    float _loopDelay;

    public string Tag { get; set; } = tag;
    public SoundSource? BeginAudioSource { get; set; } = beginAudioSource;
    public SoundSource LoopAudioSource { get; set; } = loopAudioSource;
    public SoundSource? EndAudioSource { get; set; } = endAudioSource;
    public float Volume { get; set; } = volume;

    /// <summary>Who makes it sound; none for one that sounds until somebody stops it.</summary>
    internal Component? Holder { get; set; }

    /// <summary>Fading, or only its end is still heard.</summary>
    internal bool IsEnding { get; set; }

    /// <summary>Fades it, or waits for the end of its end.</summary>
    internal StoppableCoroutine? Routine { get; set; }

    SoundSource?[] Parts => [BeginAudioSource, LoopAudioSource, EndAudioSource];

    void Each(Action<SoundSource> call)
    {
        foreach (var part in Parts)
            if (part != null)
                call(part);
    }

    internal bool IsHeard => Sounds(BeginAudioSource) || Sounds(LoopAudioSource) || Sounds(EndAudioSource);

    static bool Sounds(SoundSource? part) => part != null && (part.IsPlaying || part.TimeSamples > 0);

    public void Play()
    {
        if (BeginAudioSource is not { } begin)
            LoopAudioSource.Play();
        else if (!begin.IsPlaying && !LoopAudioSource.IsPlaying)
        {
            begin.Play();
            LoopAudioSource.PlayAfter(begin.Clip!.Length);
        }
    }

    public void Stop()
    {
        BeginAudioSource?.Stop();
        LoopAudioSource.Stop();
        if (EndAudioSource is { IsPlaying: false } end)
            end.Play();
    }

    public void Kill() => Each(p => p.Stop());

    public void Pause()
    {
        if (BeginAudioSource is { IsPlaying: true } begin)
            _loopDelay = begin.Clip!.Length - begin.Time; // a second pause finds it standing
        Each(p =>
        {
            if (p.IsPlaying)
                p.Pause();
        });
    }

    /// <summary>Goes on where it was paused; the part that loops follows in time.</summary>
    public void Resume()
    {
        if (Array.Find(Parts, p => p != null && p.TimeSamples > 0) is not { } part)
            return;
        part.Continue();
        if (!ReferenceEquals(part, BeginAudioSource) || _loopDelay <= 0)
            return;
        LoopAudioSource.Stop();
        LoopAudioSource.PlayAfter(_loopDelay);
        _loopDelay = 0;
    }

    public void Mute() => Each(p => p.Volume = 0);

    public void RestoreVolume() => Each(p => p.Volume = Volume);

    internal void Destroy() => Each(EngineObject.Destroy);
}
