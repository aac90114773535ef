namespace Corvel.Engine;

public enum FilmSource
{
    Clip,
    Url,
}

public enum FilmFit
{
    None,
    Height,
    Width,
    Inside,
    Outside,
    Stretch,
}

public enum FilmClock
{
    Sound,
    Game,
    Real,
}

public enum FilmSound
{
    None,
    Source,
    Direct,
    EventsOnly,
}

public enum FilmPicture
{
    FarPlane,
    NearPlane,
    Texture,
    Material,
    EventsOnly,
}

/// <summary>Plays a film. Its events come on the main thread, at the beginning of a frame.</summary>
public sealed partial class FilmPlayer : Component
{
    const double Slack = 1e-4; // sums of frame times miss round numbers by less
    const double Leap = 1; // seconds at once that count as a lost clock

    public FilmSource Source;
    public FilmClip? Clip;

    /// <summary>A file, or an address of this machine.</summary>
    public string Url = "";
    public bool Loop;
    public FilmClock Clock;

    /// <summary>Late pictures are left out; else the game waits the moment that one takes.</summary>
    public bool SkipsPictures;
    public bool WaitsForFirstPicture = true;

    /// <summary>Whether each picture raises an event.</summary>
    public bool ReportsPictures;

    FilmClip? film;
    FilmPictures? pictures;
    internal long PictureBytes => pictures?.Bytes ?? 0;
    object? prepared; // the clip or address that is, or is being, prepared
    int turn; // of preparing: what an older one brings is late
    bool isPreparing;
    bool plays;
    bool playsWhenPrepared;
    double time;
    double? beginning; // where the next film was told to begin
    float speed = 1;

    public event Action? Prepared;
    public event Action? Begun;
    public event Action? PictureDropped;
    public event Action? Ended;
    public event Action? Sought;
    public event Action<long>? PictureReady;
    public event Action<double>? ClockLost;
    public event Action<string>? Failed;

    public bool IsPrepared => film is not null;
    public bool IsPlaying => plays && !IsPaused;
    public bool IsPaused { get; private set; }

    /// <summary>The number of the picture that shows; -1 before the first.</summary>
    public long PictureIndex { get; private set; } = -1;
    public Texture? Picture { get; private set; }
    public double Length => film?.Length ?? 0;
    public int TrackCount => film?.Tracks.Count ?? 0;

    public float Speed
    {
        get => speed;
        set
        {
            speed = Math.Max(0, value);
            speaker.Live?.Pitch = speed;
        }
    }

    /// <summary>Seconds into the film. Before it is prepared, where it will begin.</summary>
    public double Time
    {
        get => time;
        set
        {
            bool isReady = film is not null && Equals(prepared, Wanted); // else it is the place where the next film begins
            time = Math.Clamp(value, 0, isReady ? film!.Length : double.MaxValue);
            if (!isReady)
            {
                beginning = time;
                return;
            }
            if (plays)
                PlaySound();
            Tell(p => p.Sought?.Invoke());
        }
    }

    void Tell(Action<FilmPlayer> call) =>
        MainThread.Post(() =>
        {
            if (!IsDestroyed)
                call(this);
        });

    // ---- preparing ----

    object? Wanted => Source == FilmSource.Clip ? Clip : Url;

    [Callable]
    public void Prepare()
    {
        Halt();
        if (!Equals(prepared, Wanted))
            time = beginning ?? 0;
        beginning = null;
        film = null;
        pictures = null;
        PictureIndex = -1;
        prepared = Wanted;
        isPreparing = true;
        int mine = ++turn;
        if (Source == FilmSource.Clip)
        {
            var clip = Clip;
            if (clip == null)
                Fail(mine, "there is no film");
            else
                Load(mine, () => clip);
        }
        else if (!Uri.TryCreate(Url, UriKind.Absolute, out var address) || address.IsFile)
        {
            string file = address?.LocalPath ?? Url;
            Load(mine, () => FilmClip.Open(file));
        }
        else if (!address.IsLoopback || address.Scheme is not ("http" or "https"))
            Fail(mine, $"'{address.Host}' is not asked for films");
        else
            Web.Get(Url).Completed += answer =>
            {
                if (answer is WebRequest { Succeeded: true } web)
                    Load(mine, () => FilmClip.Open(address.LocalPath, web.Bytes));
                else
                    Fail(mine, answer.Error ?? "there is no answer");
            };
    }

    void Load(int mine, Func<FilmClip> open)
    {
        int track = Track;
        bool sounds = Sound is FilmSound.Source or FilmSound.Direct;
        bool waits = WaitsForFirstPicture;
        Workers.Run(() =>
        {
            try
            {
                var opened = open();
                var ahead = new FilmPictures(opened);
                ahead.Ask(0);
                var samples = sounds && track >= 0 && track < opened.Tracks.Count ? opened.ReadSound(track) : null;
                if (waits)
                    ahead.Wait(0);
                Tell(p => p.Begin(mine, opened, ahead, samples));
            }
            catch (Exception e)
            {
                Fail(mine, e.Message);
            }
        });
    }

    void Fail(int mine, string why) =>
        Tell(p =>
        {
            if (mine != p.turn)
                return;
            p.isPreparing = false;
            p.playsWhenPrepared = false;
            p.prepared = null;
            p.Failed?.Invoke(why);
        });

    void Begin(int mine, FilmClip opened, FilmPictures ahead, short[]? samples)
    {
        if (mine != turn)
            return;
        film = opened;
        pictures = ahead;
        isPreparing = false;
        time = Math.Min(time, film.Length);
        if (Picture is null || Picture.Width != film.Width || Picture.Height != film.Height)
        {
            DestroyNow(Picture);
            Picture = new Texture(film.Width, film.Height) { Name = "Film", IsOpaque = true };
        }
        sound = samples is null ? null : new SoundClip(film.Name, samples);
        Prepared?.Invoke();
        if (mine == turn && playsWhenPrepared)
            Play();
    }

    // ---- playing ----

    /// <summary>Prepares first if need be; goes on after a pause; begins anew after the end.</summary>
    [Callable]
    public void Play()
    {
        if (film is null || !Equals(prepared, Wanted))
        {
            if (!isPreparing || !Equals(prepared, Wanted))
                Prepare();
            playsWhenPrepared = true;
            return;
        }
        playsWhenPrepared = false;
        if (IsPlaying)
            return;
        if (IsPaused)
        {
            IsPaused = false;
            speaker.Live?.Continue();
            return;
        }
        if (time >= film.Length - Slack)
            time = 0;
        plays = true;
        PlaySound();
        Tell(p => p.Begun?.Invoke());
    }

    [Callable]
    public void Pause()
    {
        playsWhenPrepared = false;
        if (!IsPlaying)
            return;
        IsPaused = true;
        speaker.Live?.Pause();
    }

    [Callable]
    public void Stop()
    {
        Halt();
        time = 0;
        PictureIndex = film is null ? -1 : 0;
    }

    void Halt()
    {
        plays = false;
        IsPaused = false;
        playsWhenPrepared = false;
        StopSound();
    }

    protected internal override void OnDisabled() => Halt();

    protected internal override void OnDestroyed()
    {
        turn++;
        RemovePlate();
        DestroyNow(Picture);
        Destroy(ownSpeaker);
    }

    protected internal override void OnFrame()
    {
        if (!plays || film is null)
            return;
        if (IsPaused)
        {
            ShowPictureOfNow(); // somebody may have gone elsewhere in the film
            return;
        }
        double before = time;
        if (Clock == FilmClock.Sound && IsSounding)
            time = Math.Max(time, speaker!.Time);
        else
            time += (Clock == FilmClock.Game ? Engine.Time.Delta : Engine.Time.UnscaledDelta) * speed;
        if (time - before > Leap)
            Tell(p => p.ClockLost?.Invoke(p.time));
        ShowPictureOfNow();
        if (time >= film.Length - Slack)
            EndPass();
    }

    void ShowPictureOfNow() => Show((int)Math.Min(time * film!.Rate + Slack, film.PictureCount - 1));

    /// <summary>One end for each pass, with or without a loop.</summary>
    void EndPass()
    {
        if (Loop)
        {
            time = Math.Max(0, time - film!.Length) % film.Length;
            PlaySound();
        }
        else
        {
            plays = false;
            time = film!.Length;
            StopSound();
        }
        Tell(p => p.Ended?.Invoke());
    }

    void Show(int index)
    {
        if (index == PictureIndex)
            return;
        long last = index < PictureIndex ? -1 : PictureIndex; // it began anew, or somebody went back
        if (SkipsPictures && (index = pictures!.Newest(index, last)) < 0)
            return;
        bool isWhole = pictures!.Show(index, Picture!);
        bool isAfterGap = SkipsPictures && last >= 0 && index > last + 1;
        PictureIndex = index;
        if (!isWhole || isAfterGap)
            Tell(p => p.PictureDropped?.Invoke());
        if (!isWhole)
            return;
        ShowPicture();
        if (ReportsPictures)
            Tell(p => p.PictureReady?.Invoke(index));
    }
}
