namespace Corvel.Engine;

/// <summary>Plays sounds. All calls of one frame take effect together.</summary>
public sealed class SoundSource : Component
{
    Voice main = new();
    readonly List<(Voice Voice, float Volume)> once = [];
    bool wantsPlay;
    bool paused;
    bool loop;
    bool delayed;
    SoundClip? clip;
    VoiceOrder? order;
    double startsAt;
    double delayLeft;
    float volume = 1;
    float pitch = 1;
    bool mute;
    float share = 1;

    public bool PlayOnWake;

    [Authored("Clip")]
    public SoundClip? Clip
    {
        get => clip.Live;
        set
        {
            if (!ReferenceEquals(clip, value))
            {
                Stop();
                clip = value;
            }
        }
    }

    [Authored]
    public float Volume
    {
        get => volume;
        set
        {
            volume = Numbers.Clamp01(value);
            Loudness();
        }
    }

    /// <summary>What is left of the volume while something more important is heard.</summary>
    public float Share
    {
        get => share;
        set
        {
            if (share == value)
                return;
            share = Numbers.Clamp01(value);
            Loudness();
        }
    }

    [Authored]
    public bool Mute
    {
        get => mute;
        set
        {
            mute = value;
            Loudness();
        }
    }

    [Authored]
    public float Pitch
    {
        get => pitch;
        set
        {
            pitch = value;
            main.Pitch = value;
            foreach (var (voice, _) in once)
                voice.Pitch = value;
        }
    }

    [Authored]
    public bool Loop
    {
        get => loop;
        set
        {
            loop = value;
            if (order is null)
                return;
            order.Loop = value;
            order.Long?.Loop = value;
        }
    }

    /// <summary>A low pass: 0 to 22000 Hz.</summary>
    public bool HasLowPass
    {
        get;
        set
        {
            field = value;
            Filtered();
        }
    }
    public float Cutoff
    {
        get;
        set
        {
            field = Numbers.Clamp(value, 10, 22000);
            Filtered();
        }
    } = 22000;
    public float Resonance
    {
        get;
        set
        {
            field = Numbers.Clamp(value, 1, 10);
            Filtered();
        }
    } = 1;

    /// <summary>Gets interleaved samples and the number of channels on the mixer's thread.</summary>
    public Action<float[], int>? Filter
    {
        get => main.Filter;
        set => main.Filter = value;
    }

    void Filtered()
    {
        main.Cutoff = HasLowPass ? Cutoff : 22000;
        main.Resonance = Resonance;
        foreach (var (voice, _) in once)
        {
            voice.Cutoff = main.Cutoff;
            voice.Resonance = main.Resonance;
        }
    }

    void Loudness()
    {
        main.Volume = mute ? 0 : volume * share;
        foreach (var (voice, own) in once)
            voice.Volume = mute ? 0 : volume * share * own;
    }

    protected internal override void OnEnabled() => Sound.Sources.Add(this);

    protected internal override void OnDisabled()
    {
        Stop();
        Sound.Sources.Remove(this);
    }

    protected internal override void OnWake()
    {
        if (PlayOnWake)
            Sound.Later(this);
    }

    internal void PlayIfMeant()
    {
        if (IsRunning && !wantsPlay)
            Play();
    }

    void Begin(double position, double after, double at = 0)
    {
        if (Clip is not { } c || !IsRunning)
            return;
        LetGo();
        double now = Sound.Now;
        startsAt = at > 0 ? at : now + after;
        order = new VoiceOrder
        {
            Position = position * Mixer.Rate,
            Loop = loop,
            Start = (long)Math.Round(startsAt * Mixer.Rate),
        };
        if (c.IsLong)
        {
            order.Long = new VoiceOrder.Stream(c.File!, loop) { Skip = (int)order.Position };
            order.Long.Begin();
        }
        else
            c.Give(order);
        Volatile.Write(ref main.EndAt, long.MaxValue);
        main.Paused = false;
        main.Pitch = pitch;
        Loudness();
        main.Finished = false;
        main.Reported = order.Position;
        main.Order = order;
        wantsPlay = true;
        paused = false;
        delayed = startsAt > now;
    }

    /// <summary>Plays from the start, or from where it was paused.</summary>
    [Callable]
    public void Play()
    {
        if (paused)
        {
            Continue();
            return;
        }
        Begin(setPosition, 0);
        setPosition = 0;
    }

    float setPosition;

    /// <summary>Plays after some seconds of the sound clock; it counts as playing meanwhile.</summary>
    public void PlayAfter(float seconds) => Begin(0, seconds);

    public void PlayAt(double clockTime) => Begin(0, 0, Math.Max(clockTime, 1e-9));

    /// <summary>Ends the sound at a time of the sound clock, which may be set anew.</summary>
    public void EndAt(double clockTime) =>
        Volatile.Write(ref main.EndAt, clockTime >= long.MaxValue / (double)Mixer.Rate ? long.MaxValue : (long)(clockTime * Mixer.Rate));

    /// <summary>Plays another sound over its own, at the source's volume.</summary>
    public void PlayOnce(SoundClip? other, float ownVolume = 1)
    {
        if (other == null || !IsRunning)
            return;
        var voice = new Voice
        {
            Volume = mute ? 0 : volume * share * ownVolume,
            Pitch = pitch,
            Order = new VoiceOrder { Start = (long)(Sound.Now * Mixer.Rate) },
            Cutoff = main.Cutoff,
            Resonance = main.Resonance,
        };
        other.Give(voice.Order);
        once.Add((voice, ownVolume));
    }

    [Callable]
    public void Pause()
    {
        if (!wantsPlay && once.Count == 0)
            return;
        if (!paused)
            delayLeft = Math.Max(0, startsAt - Sound.Now);
        paused = true; // perhaps again: what was played once since then is heard
        main.Paused = true;
        foreach (var (voice, _) in once)
            voice.Paused = true;
    }

    [Callable]
    public void Continue()
    {
        if (!paused)
            return;
        paused = false;
        if (delayLeft > 0 && wantsPlay)
            Begin(0, delayLeft);
        main.Paused = false;
        foreach (var (voice, _) in once)
            voice.Paused = false;
    }

    /// <summary>What is heard now fades on its own; what comes next gets a new voice.</summary>
    void LetGo()
    {
        order?.Long?.Close();
        order = null;
        if (main.Order is null)
            return;
        Sound.Leave(main);
        main = new Voice
        {
            Filter = main.Filter,
            Cutoff = main.Cutoff,
            Resonance = main.Resonance,
        };
    }

    [Callable]
    public void Stop()
    {
        LetGo();
        wantsPlay = false;
        paused = false;
        delayed = false;
        setPosition = 0;
        foreach (var (voice, _) in once)
            Sound.Leave(voice);
        once.Clear();
    }

    public bool IsPlaying => !paused && (wantsPlay || once.Count > 0);

    /// <summary>Seconds into the clip; 0 when it is over or has not begun.</summary>
    public float Time
    {
        get =>
            !wantsPlay || delayed && Sound.Now < startsAt ? setPosition
            : (float)(Volatile.Read(ref main.Reported) / Mixer.Rate) is var t && loop && Clip is { Length: > 0 } c ? t % c.Length
            : t;
        set
        {
            if (wantsPlay)
            {
                bool was = paused;
                Begin(value, 0);
                if (was)
                    Pause();
            }
            else
                setPosition = value;
        }
    }

    public int TimeSamples
    {
        get => (int)MathF.Round(Time * (Clip?.Frequency ?? Mixer.Rate));
        set => Time = value / (float)(Clip?.Frequency ?? Mixer.Rate);
    }

    /// <summary>Once a frame: what has ended reads as stopped.</summary>
    internal void Look(List<Voice> into)
    {
        if (wantsPlay && main.Finished && ReferenceEquals(main.Playing, order))
        {
            wantsPlay = false;
            order = null;
            main.Order = null;
        }
        if (wantsPlay)
            into.Add(main);
        for (int i = once.Count - 1; i >= 0; i--)
            if (once[i].Voice is { Finished: true, Playing: not null })
                once.RemoveAt(i);
        foreach (var (voice, _) in once)
            into.Add(voice);
    }
}
