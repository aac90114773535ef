/*
 * Sets up the game's sound sources, keeps the one shared manager, and holds the volumes, switches,
 * pauses, fades and clip lookups that its other methods build on. Instance finds or creates the
 * manager, and OnWake registers it and makes the sources before it begins to follow the app's
 * focus. Fades are routines that move a volume a step per frame and pass it through Audible, so a
 * mute during a fade takes effect. A sound may be held by somebody's pause or by lost focus;
 * FollowFocus updates IsAway and then lets the Hold methods weigh both. Each frame OnFrame also
 * lowers or raises the share of music and effects, depending on whether a voice is heard. After
 * destruction or quitting, Instance answers null.
 */
using System.Collections;
using Corvel.Localization.Services;

namespace Corvel.Audio;

/// <summary>
/// Owns every sound source of the game but the film's: two for music that fade into each other, one for the interface's music, a
/// pool for effects, one for each looping effect, and the voice's.
/// </summary>
public sealed partial class AudioManager : Component
{
    public const string DefaultMusicPath = "Audio/Music/";
    public const string DefaultSFXPath = "Audio/SFX/";
    public const string DefaultVOPath = "Audio/VO/";
    public const float BackgroundMusicVolume = 1;
    public const float CurrentUISFXVolume = 1;
    public const float DefaultFadeTime = 1;
    public const float UIMusicVolume = 1;

    /// <summary>A fade. At the end of a fade-out `StopOnEnd` clears the source; at the start of a fade-in it plays once.</summary>
    public struct AudioFadeParams
    {
        /// <summary>
        /// Names the looping effect the fade belongs to. FadeIn and FadeOut report their end to
        /// Loops under it; without a tag nothing is reported.
        /// </summary>
        public string? Tag { get; set; }
        public SoundSource? Source { get; set; }
        /// <summary>
        /// Both volumes are 0 unless set, so a fade-in may leave out this one and a fade-out
        /// EndVolume.
        /// </summary>
        public float InitialVolume { get; set; }
        public float EndVolume { get; set; }
        public bool StopOnEnd { get; set; }
    }

    public delegate void VOSFXCompleteDelegate();

    static AudioManager? s_instance;
    /// <summary>
    /// Once set, Instance gives null instead of building a new manager while things are being torn
    /// down.
    /// </summary>
    static bool s_isDestroyed;

    public event Action<bool>? ApplicationFocusChanged;
    public event Action? PostAwake;
    public event Action? PostDestroy;
    public event Action? PreDestroy;
    Action<bool>? _musicStatusChanged;
    Action<bool>? _sfxStatusChanged;
    public event Action<bool> OnMusicStatusChanged
    {
        add => Once.Add(ref _musicStatusChanged, value);
        remove => _musicStatusChanged -= value;
    }
    public event Action<bool> OnSFXStatusChanged
    {
        add => Once.Add(ref _sfxStatusChanged, value);
        remove => _sfxStatusChanged -= value;
    }

    /// <summary>
    /// The two music sources and the interface's. The music mute and the voice's share go through
    /// this list, and Audible uses it to decide which mute applies to a source. It is empty until
    /// OnWake, so loops over it do nothing before.
    /// </summary>
    SoundSource[] _musicSources = [];
    SoundSource? _narratorAudioSource;
    SoundSource? _uisfxAudioSource;
    SoundSource? _vosfxAudioSource;
    float _fadeTime = DefaultFadeTime;
    float _musicVolume = 1;
    float _videoAudioVolume = 1;
    /// <summary>
    /// The volume of music that was started with its own. MuteMusic returns to it while
    /// _isPlayingCustomMusicVolume is set.
    /// </summary>
    float _customMusicVolume = 1;
    float _sfxVolume = 1;
    float _vosfxVolume = 1;
    bool _isPlayingCustomMusicVolume;
    bool _isPausedUISFX;
    SceneObject? _musicChild;

    /// <summary>Nothing is heard. Who pauses or resumes sounds meanwhile decides what goes on with the focus.</summary>
    public bool IsAway { get; private set; }

    public AudioManager() => Loops = new LoopingEffects(this);

    public static AudioManager? Instance
    {
        get
        {
            if (s_isDestroyed)
                return null;
            if (s_instance != null)
                return s_instance;
            // An object of that name that already exists is used, along with its component if it
            // has one, so a manager placed in the scene is not doubled.
            var holder = SceneObject.Find("AudioManager") ?? new SceneObject("AudioManager");
            s_instance = holder.Get<AudioManager>() ?? holder.Add<AudioManager>();
            holder.Keep();
            return s_instance;
        }
    }
    public static bool IsInstanceNull => s_instance == null;

    /// <summary>None before somebody has asked for the instance, and after its end.</summary>
    public static AudioManager? Present => s_instance.Live;

    public SoundSource? NarratorAudioSource => _narratorAudioSource;
    public SoundSource? MusicAudioSource1 { get; private set; }
    public SoundSource? MusicAudioSource2 { get; private set; }
    public SoundSource? UIMusicAudioSource { get; private set; }
    public SoundSource? VideoAudioSource { get; private set; }
    public float MusicVolume
    {
        get => _musicVolume;
        set
        {
            // A value outside 0 to 1 is ignored, not clamped: 1.2 leaves the old volume. Sources
            // that already play keep theirs until something such as ResetVolume applies the new
            // one.
            if (value is >= 0 and <= 1)
                _musicVolume = _videoAudioVolume = value;
        }
    }
    public float SFXVolume
    {
        get => _sfxVolume;
        set
        {
            if (value is >= 0 and <= 1)
                _sfxVolume = value;
        }
    }
    public float VOSFXVolume
    {
        get => _vosfxVolume;
        // Clamped, unlike the two volumes above: 1.2 becomes 1. The voice's source isn't changed
        // here.
        set => _vosfxVolume = Numbers.Clamp01(value);
    }
    public float FadeTime
    {
        get => _fadeTime;
        set
        {
            // Zero and negative times are ignored. Fades without a length of their own read the
            // field at each step, so a change also affects those under way.
            if (value > 0)
                _fadeTime = value;
        }
    }

    /// <summary>
    /// The share of its volume that a sound keeps while somebody speaks; the next two are the
    /// seconds for the full way down and back up.
    /// </summary>
    const float UnderVoice = 0.5f;
    const float SinkTime = 0.2f;
    const float RiseTime = 0.8f;
    /// <summary>
    /// The present factor, between UnderVoice and 1. It is separate from a source's Volume, so
    /// fades and mutes don't disturb it.
    /// </summary>
    float _share = 1;

    protected override void OnFrame()
    {
        Loops.EndAbandoned();
        MakeRoomForVoice();
    }

    bool IsSpeaking => _vosfxAudioSource is { IsPlaying: true } || _narratorAudioSource is { IsPlaying: true };

    /// <summary>Music and effects are softer while somebody speaks.</summary>
    void MakeRoomForVoice()
    {
        bool isSpeaking = IsSpeaking;
        // Comparing with exactly 1 works because the rise below is capped at 1. Once there, quiet
        // frames cost nothing more.
        if (!isSpeaking && _share == 1)
            return;
        // With a frame of 0.02 seconds, sinking takes steps of 0.02 * 0.5 / 0.2 = 0.05, about 10
        // frames from 1 to 0.5. Rising takes steps of 0.0125, about 40 frames.
        float step = Time.UnscaledDelta * (1 - UnderVoice) / (isSpeaking ? SinkTime : RiseTime);
        _share = isSpeaking ? MathF.Max(UnderVoice, _share - step) : MathF.Min(1, _share + step);
        foreach (var source in _musicSources)
            source.Share = _share;
        // During speech an effect may already be lower than the common share, because
        // BeginUnderVoice put it at 0.5. The smaller value wins, so it isn't lifted to 0.9 just to
        // sink again.
        foreach (var source in SFXAudioSourceList)
            source.Share = isSpeaking ? MathF.Min(source.Share, _share) : _share;
    }

    /// <summary>What begins with the first word need not sink first.</summary>
    internal void BeginUnderVoice()
    {
        // Time 0 marks effects that have only just begun. Those already being heard sink gradually
        // in MakeRoomForVoice, since a sudden drop would be noticeable.
        foreach (var source in SFXAudioSourceList)
            if (source is { IsPlaying: true, Time: 0 })
                source.Share = UnderVoice;
    }

    public void ResetFadeTime() => _fadeTime = DefaultFadeTime;

    /// <summary>
    /// Setting this changes the flag alone. MuteMusic also adjusts the sources and tells the
    /// listeners, and it does nothing if the flag already has the wanted value.
    /// </summary>
    public bool IsMusicMuted { get; set; }
    public bool IsSFXMuted { get; set; }
    public bool IsVOEnabled { get; set; } = true;
    public bool UseLocalizedVO { get; set; }
    public bool UseAddressableVO { get; set; }

    /// <summary>Somebody has paused it. Without the focus it is silent in any case.</summary>
    public bool MusicPaused { get; set; }
    bool IsMusicHeld => MusicPaused || IsAway;
    public bool ShouldHandleFocusChange
    {
        get;
        set
        {
            field = value;
            FollowFocus(); // it may have come or gone meanwhile
        }
    }

    public void Initialize() => UseLocalizedVO = true;

    protected override void OnWake()
    {
        // A second manager stops here, without sources. The later callbacks compare themselves
        // with s_instance, so such a manager leaves the shared state alone.
        if (s_instance != null)
        {
            Log.Warning("AudioManager has already been initialized.");
            return;
        }
        s_instance = this;
        _customMusicVolume = _musicVolume;
        _musicChild ??= new SceneObject("MusicSources", Owner);
        MusicAudioSource1 = AddMusicSource("Music1", false, _musicVolume);
        MusicAudioSource2 = AddMusicSource("Music2", false, _musicVolume);
        UIMusicAudioSource = AddMusicSource("UIMusic", true, UIMusicVolume);
        _musicSources = [MusicAudioSource1, MusicAudioSource2, UIMusicAudioSource];
        _vosfxAudioSource = AddSource(_vosfxVolume);
        _voice = new VoiceChannel(this, _vosfxAudioSource);
        _uisfxAudioSource = AddSource(_sfxVolume);
        _narratorAudioSource = AddSource(_sfxVolume);
        VideoAudioSource = AddSource(_videoAudioVolume);
        Owner.Keep();
        // Must come after the sources and the voice exist: the setter calls FollowFocus, which
        // touches them if the app has no focus at this moment.
        ShouldHandleFocusChange = true;
        PostAwake?.Invoke();
    }

    SoundSource AddMusicSource(string name, bool loop, float volume)
    {
        // Music sources get a child object each, while AddSource puts its sources on the manager's
        // own object.
        var source = new SceneObject(name, _musicChild).Add<SoundSource>();
        source.Loop = loop;
        source.Volume = volume;
        return source;
    }

    internal SoundSource AddSource(float volume)
    {
        var source = Owner.Add<SoundSource>();
        source.Volume = volume;
        return source;
    }

    protected override void OnDestroyed()
    {
        // A second manager must not end the routines or clear the static fields of the one in use.
        if (!ReferenceEquals(s_instance, this))
            return;
        // Listeners here can still reach the manager through Instance. By the time PostDestroy is
        // raised, it gives null.
        PreDestroy?.Invoke();
        StopVOSFX();
        StopAllRoutines();
        StopAllLoopingSFX();
        s_isDestroyed = true;
        s_instance = null;
        SFXAudioSourceList.Clear();
        _musicStatusChanged = null;
        _sfxStatusChanged = null;
        PostDestroy?.Invoke();
    }

    protected override void OnAppQuit()
    {
        if (!ReferenceEquals(s_instance, this))
            return;
        RemoveAllLoopingSFX();
        s_isDestroyed = true;
        // Because the instance is cleared here, an OnDestroyed that follows returns at its first
        // check and raises neither PreDestroy nor PostDestroy.
        s_instance = null;
    }

    // ---- switches ----

    public void MuteMusic(bool mute)
    {
        // No change means no event, so listeners hear about real switches only.
        if (IsMusicMuted == mute)
            return;
        IsMusicMuted = mute;
        float volume =
            mute ? 0
            : _isPlayingCustomMusicVolume ? _customMusicVolume
            : _musicVolume;
        // A fade that is running asks Audible at each step and so follows the new state, instead
        // of bringing a muted source back.
        foreach (var source in _musicSources)
            source.Volume = volume;
        _musicStatusChanged?.Invoke(mute);
    }

    public void MuteSFX(bool mute)
    {
        if (IsSFXMuted == mute)
            return;
        IsSFXMuted = mute;
        _vosfxAudioSource!.Volume = mute ? 0 : _vosfxVolume;
        _uisfxAudioSource!.Volume = mute ? 0 : CurrentUISFXVolume;
        foreach (var source in SFXAudioSourceList)
            source.Volume = mute ? 0 : _sfxVolume;
        foreach (var effect in LoopingSFXs.Values)
            if (mute)
                effect.Mute();
            else
                effect.RestoreVolume();
        _sfxStatusChanged?.Invoke(mute);
    }

    public void EnableVO(bool enable)
    {
        if (IsVOEnabled == enable)
            return;
        IsVOEnabled = enable;
        // Speech under way is ended, not just silenced, so switching voices on again doesn't bring
        // in the rest of a sentence.
        if (!enable && IsVOSFXPlaying())
            StopVOSFX();
        _vosfxAudioSource!.Volume = enable ? _vosfxVolume : 0;
    }

    public void ResetVolume()
    {
        // Muted kinds are skipped, as writing a volume would make them audible again. The narrator
        // below has no such check and is always set.
        if (!IsMusicMuted)
            (MusicAudioSource1!.Volume, MusicAudioSource2!.Volume, UIMusicAudioSource!.Volume) = (
                _musicVolume,
                _musicVolume,
                UIMusicVolume
            );
        if (!IsSFXMuted)
        {
            (_vosfxAudioSource!.Volume, _uisfxAudioSource!.Volume) = (_vosfxVolume, _sfxVolume);
            foreach (var source in SFXAudioSourceList)
                source.Volume = _sfxVolume;
        }
        _narratorAudioSource!.Volume = _sfxVolume;
        _videoAudioVolume = _musicVolume;
    }

    public void StopAllAudio()
    {
        StopAllLoopingSFX();
        StopSFX();
        // Without a fade, so that the music has stopped and its clips are gone when the method
        // returns.
        StopMusic(false);
        StopUIMusic(false);
    }

    /// <summary>Playing, or paused on the way.</summary>
    public static bool IsAudioSourcePlaying(SoundSource? audioSource) =>
        audioSource != null
        && (
            audioSource.IsPlaying
            || (
                audioSource.Time > float.Epsilon
                && audioSource.Clip is { } clip
                && MathF.Abs(audioSource.Time - clip.Length) > float.Epsilon
            )
        );

    // ---- pause and focus ----

    public void PauseAll()
    {
        PauseAllLoopingSFX();
        PauseMusic();
        PauseSFX();
        PauseUIMusic();
        PauseUISFX();
        PauseVOSFX();
    }

    /// <summary>
    /// This lifts the pauses somebody set. If the app is away at the time, music and interface
    /// music stay paused until the focus returns.
    /// </summary>
    public void ResumeAll()
    {
        ResumeAllLoopingSFX();
        PlayMusic();
        ResumeSFX();
        PlayUIMusic();
        ResumeUISFX();
        ResumeVOSFX();
    }

    public void PauseAllSFX(bool aIsPaused)
    {
        if (aIsPaused)
        {
            PauseSFX();
            PauseUISFX();
            PauseVOSFX();
        }
        else
        {
            ResumeSFX();
            ResumeVOSFX();
            ResumeUISFX();
        }
    }

    protected override void OnAppFocus(bool hasFocus)
    {
        if (!ReferenceEquals(s_instance, this))
            return;
        // Gaining focus is always followed. Losing it is not while the game is paused through
        // PauseManager, so IsAway then stays as it was.
        if (hasFocus || !PauseManager.Instance.IsPaused)
            FollowFocus();
        if (ShouldHandleFocusChange)
            ApplicationFocusChanged?.Invoke(hasFocus);
    }

    internal void FollowFocus()
    {
        // Without focus, the manager becomes away if it handles focus, and stays away if it
        // already was. Turning ShouldHandleFocusChange off in the background therefore doesn't
        // make the game sound before the focus is back.
        bool isAway = !App.HasFocus && (IsAway || ShouldHandleFocusChange); // who is back hears again in any case
        if (IsAway == isAway)
            return;
        // Set before the Hold calls, which read it to decide between pausing and going on.
        IsAway = isAway;
        Loops.Hold();
        HoldMusic();
        HoldSFX();
        HoldUIMusic();
        HoldUISFX();
        _voice!.Hold();
    }

    /// <summary>
    /// Takes the wanted state, not a change, so callers first combine their reasons for a pause.
    /// Ending one reason can't start a sound that another still holds.
    /// </summary>
    internal static void Hold(SoundSource source, bool isPaused)
    {
        if (isPaused)
            source.Pause();
        else
            source.Continue();
    }

    // ---- fades ----

    public IEnumerator SFXFadeIn(AudioFadeParams fade) => FadeIn(fade);

    public IEnumerator SFXFadeOut(AudioFadeParams fade) => FadeOut(fade);

    /// <summary>The volume at which a source is heard: 0 when its kind of sound was switched off while it fades.</summary>
    float Audible(SoundSource source, float volume) => (_musicSources.Contains(source) ? IsMusicMuted : IsSFXMuted) ? 0 : volume;

    IEnumerator FadeIn(AudioFadeParams fade)
    {
        // Without a source or clip nothing is played, and Loops gets no report either.
        if (fade.Source is not { Clip: { } clip } source)
            yield break;
        source.Volume = Audible(source, fade.InitialVolume); // not a frame at the old loudness
        if (fade.StopOnEnd)
            source.PlayOnce(clip);
        else
            source.Play();
        for (var steps = Lead(fade); steps.MoveNext(); )
            yield return null;
        if (fade.Tag is { } tag)
            Loops.EndFade(tag, false);
    }

    IEnumerator FadeOut(AudioFadeParams fade)
    {
        if (fade.Source is not { Clip: not null } source)
            yield break;
        for (var steps = Lead(fade); steps.MoveNext(); )
            yield return null;
        // Stopping also clears the clip, which marks the source as free. Pausing keeps clip and
        // position, so the sound can go on later.
        if (fade.StopOnEnd)
        {
            source.Stop();
            source.Clip = null;
        }
        else
            source.Pause();
        // The second argument tells Loops whether the sound has ended for good or is merely
        // paused.
        if (fade.Tag is { } tag)
            Loops.EndFade(tag, fade.StopOnEnd);
    }

    /// <summary>Taken step by step, since a routine that stands still in a pause does not see into another one's steps.</summary>
    IEnumerator Lead(AudioFadeParams fade) =>
        Lead(fade.InitialVolume, fade.EndVolume, volume => fade.Source!.Volume = Audible(fade.Source, volume));

    /// <summary>Leads a volume to another value, a step in each frame.</summary>
    IEnumerator Lead(float from, float to, Action<float> set, float? seconds = null)
    {
        // Time starts at one frame's length, so the first step already moves. From 0 to 1 in 1
        // second with frames of 0.25, the steps are 0.25, 0.5 and 0.75, and the line after the
        // loop sets exactly 1. A length of 0 or less goes straight to the end value.
        for (float time = Time.Delta; time < (seconds ?? _fadeTime); time += Time.Delta)
        {
            set(Numbers.Lerp(from, to, time / (seconds ?? _fadeTime)));
            yield return null;
        }
        set(to);
    }

    /// <summary>
    /// Keeps a fade's routine with its parameters, so that others can stop it or, as IsFadingOut
    /// does, ask which source it is working on.
    /// </summary>
    sealed class FadeSlot
    {
        public Routine? Routine;
        public AudioFadeParams Parameters;
    }

    void FadeMusic(FadeSlot slot, AudioFadeParams parameters, bool isIn)
    {
        // The old fade is cut off where it stands and its closing steps don't run. A source it was
        // to stop and clear keeps its clip, and the caller has to deal with that.
        StopRoutine(slot.Routine);
        slot.Parameters = parameters;
        slot.Routine = StartRoutine(isIn ? FadeIn(parameters) : FadeOut(parameters));
    }

    // ---- finding clips ----

    static SoundClip? Find(string folder, string path)
    {
        // The path is tried inside the folder first and then as a full path, so callers may pass
        // either. An empty path gives no warning when nothing is found.
        var clip = Assets.ByPath<SoundClip>(folder + path) ?? Assets.ByPath<SoundClip>(path);
        if (clip is null && path.Length > 0)
            Log.Warning($"There is no sound '{folder}{path}'.");
        return clip;
    }

    public SoundClip? FindMusic(string path) => Find(DefaultMusicPath, path);

    public SoundClip? FindSFX(string path) => Find(DefaultSFXPath, path);

    /// <summary>
    /// A localized clip is preferred; if no language has one, the ordinary lookup follows, which
    /// also gives the warning.
    /// </summary>
    public SoundClip? LoadSFXClip(string path, bool isLocalized) =>
        (isLocalized ? LoadLocalizedResource<SoundClip>(DefaultSFXPath + "{0}/" + path) : null) ?? FindSFX(path);

    public SoundClip? FindVO(string path, bool isLocalized) =>
        (isLocalized ? LoadLocalizedResource<SoundClip>(DefaultVOPath + "{0}/" + path) : null) ?? Find(DefaultVOPath, path);

    public AddressableAudioClip FindAddressableVO(string path, bool isLocalized)
    {
        // The result is an object even when nothing loads; its Audio is then null. The bare path
        // is the last attempt.
        var clip = isLocalized ? LoadLocalizedAddressableVO(DefaultVOPath + "{0}/" + path) : new AddressableAudioClip();
        if (!isLocalized)
            clip.Load(DefaultVOPath + path);
        if (clip.Audio is null)
            clip.Load(path);
        return clip;
    }

    /// <summary>
    /// Without a service or a locale the list is empty, so localized lookups find nothing and their
    /// callers go on to the unlocalized clip.
    /// </summary>
    static List<string> GetFallbackLocaleIdentifiers() =>
        CoreServices.Get<ILocalizationService>() is { Locale: { } locale } service
            ? [.. service.GetFallbacks(locale).Where(l => l is not null).Select(l => l.ID)]
            : [];

    static T? LoadLocalizedResource<T>(string pathFormat)
        where T : class
    {
        // The service's order decides, and the first hit wins. With the ID "fr",
        // "Audio/VO/{0}/intro" becomes "Audio/VO/fr/intro". Empty IDs are skipped, as they would
        // leave a gap in the path.
        foreach (string id in GetFallbackLocaleIdentifiers())
            if (id.Length > 0 && Assets.ByPath<T>(pathFormat.Replace("{0}", id)) is { } found)
                return found;
        return null;
    }

    static AddressableAudioClip LoadLocalizedAddressableVO(string pathFormat)
    {
        var clip = new AddressableAudioClip();
        // Stops at the first ID whose clip loads, so a later fallback can't replace a better
        // match.
        foreach (string id in GetFallbackLocaleIdentifiers())
            if (id.Length > 0 && clip.Load(pathFormat.Replace("{0}", id)))
                break;
        return clip;
    }
}
