/*
 * Carries one spoken line through its life: the constructor copies the resource, an audio source
 * is assigned from outside, and Play, Pause, Resume and Stop drive that source. The methods from
 * OnStarted to OnResumed report each turn to the callbacks, and a start or an end is passed on to
 * the copied resource too. Once the copy is destroyed, its durations read 0 and no callback is
 * told.
 */
namespace Corvel.Voiceovers;

/// <summary>A sentence while it is spoken, on a copy of its resource.</summary>
public sealed class ManagedVoiceover
{
    public Action<VoiceoverResource?>? OnStart;
    public Action<VoiceoverResource?>? OnEnd;
    public Action<VoiceoverResource?>? OnPause;
    public Action<VoiceoverResource?>? OnResume;
    public Action<VoiceoverResource?>? OnInterrupt;
    public Action<VoiceoverResource?>? OnIgnore;
    public float DelayTime;
    public float DisableTime;
    public float PlaybackTime;

    public ManagedVoiceover(VoiceoverResource resource, string? localeOverride)
    {
        Resource = EngineObject.Copy(resource);
        // Voiceover falls back on Name to find its clip, so the copy has to carry the same name.
        // The locale is set on the copy alone.
        Resource.Name = resource.Name;
        Resource.LocaleOverride = localeOverride;
    }

    VoiceoverResource? _resource;
    public VoiceoverResource? Resource
    {
        get => _resource is { IsDestroyed: false } ? _resource : null;
        private init => _resource = value;
    }
    public SoundSource? AudioSource { get; set; }
    public bool IsForced => Resource?.IsForced ?? false;
    public float DelayDuration => Resource?.DelayDuration ?? 0;
    public float DisableDuration => Resource?.DisableDuration ?? 0;
    public float PlaybackDuration => Resource?.PlaybackDuration ?? 0;
    public float PostPlaybackDelayDuration => Resource?.PostPlaybackDelayDuration ?? 0;
    public bool IsPlaying => AudioSource is { IsDestroyed: false, IsPlaying: true };

    /// <summary>Speaks from the next sample on, so that the end is known to the sample too.</summary>
    public void Play()
    {
        if (AudioSource is not { IsDestroyed: false } source)
            return;
        source.PlayAt(Sound.Clock + 1.0 / Mixer.Rate);
        ScheduleEnd();
    }

    void ScheduleEnd()
    {
        // The end is an absolute clock time. A clip of 96000 samples at 48000 per second, 0.5 s in
        // at clock 10, ends at 10 + 2 - 0.5 + 0.05 = 11.55. The cast keeps the division from being
        // cut to whole seconds.
        if (AudioSource is { IsDestroyed: false, Clip: { } clip } source)
            source.EndAt(Sound.Clock + clip.SampleCount / (double)clip.Frequency - source.Time + 0.05);
    }

    public void Stop() => AudioSource.Live?.Stop();

    public void Pause()
    {
        if (AudioSource is { IsDestroyed: false } source)
        {
            source.Pause();
            // Without this the end set earlier could pass while the sound stands still; Resume
            // works it out anew.
            source.EndAt(double.MaxValue);
        }
    }

    public void Resume()
    {
        if (AudioSource is { IsDestroyed: false } source)
        {
            source.Continue();
            ScheduleEnd();
        }
    }

    /// <summary>Makes it ready to be spoken again; a rest between two turns runs on.</summary>
    public void Reset() => DelayTime = PlaybackTime = 0;

    public void ClearCallbacks() => OnStart = OnEnd = OnPause = OnResume = OnInterrupt = null;

    public void Destroy()
    {
        EngineObject.Destroy(_resource);
        ClearCallbacks();
    }

    public void OnStarted()
    {
        if (Resource is { } r)
        {
            Tell(OnStart);
            r.OnStarted();
        }
    }

    public void OnEnded()
    {
        if (Resource is { } r)
        {
            // Callbacks come before the resource's own OnEnded, in which a Voiceover unloads its
            // clip.
            Tell(OnEnd);
            r.OnEnded();
        }
    }

    public void OnInterrupted() => Tell(OnInterrupt);

    public void OnIgnored() => Tell(OnIgnore);

    public void OnPaused() => Tell(OnPause);

    public void OnResumed() => Tell(OnResume);

    /// <summary>Scenes wait for these calls: one that fails must not hold up the others.</summary>
    void Tell(Action<VoiceoverResource?>? callbacks)
    {
        if (Resource is { } resource)
            callbacks.InvokeEach(resource);
    }
}
