/*
 * Stores the authored settings for playing one film, and keeps its sound track data in step with
 * the film. SetClip is the centre of it: the Clip setter and the step after reading both go
 * through it, and it fills the track entries that GetAudioLanguageIndex later searches. The number
 * of viewings is not held in the asset but in Preferences, under a key made from the film's name,
 * and IsSkippable compares it with the authored threshold.
 */
namespace Corvel.Video;

/// <summary>
/// Each control has a bit of its own, so values combine: the default mask, FullscreenButton with
/// SkipButton, is 1 + 2 = 3.
/// </summary>
[Flags]
public enum VideoResourceControlFlags
{
    None = 0,
    FullscreenButton = 1,
    SkipButton = 2,
    PauseButton = 4,
    Slider = 8,
}

/// <summary>A film and how it is shown: its sounds by language, its place on the screen, its controls, and how often it was seen.</summary>
public class VideoResource : DataAsset, IAfterRead
{
    public static class ErrorCodes
    {
        /// <summary>
        /// 65535 stands for no track, because the lookup returns an unsigned number and cannot
        /// answer with -1.
        /// </summary>
        public const ushort IndexNotFound = ushort.MaxValue;
    }

    [Authored]
    SoundClip? _audioClip;

    /// <summary>
    /// Paired with the film's tracks by index. The two lists may differ in length, so the loops
    /// over them stop at the shorter one.
    /// </summary>
    [Authored]
    VideoAudioTrackData[] _audioTracks = [];

    /// <summary>
    /// SetClip overwrites this with the film's number of tracks, or with 0 when the film is taken
    /// away. The authored value lasts only while no clip has been set.
    /// </summary>
    [Authored]
    ushort _controlledAudioTrackCount = 1;

    [Authored]
    FilmFit _aspectRatio = FilmFit.Inside;

    [Authored]
    bool _glClearOnLoad = true;

    [Authored]
    bool _glClearOnClose = true;

    [Authored]
    Color _clearOnLoadColor = Color.White;

    [Authored]
    Color _clearOnCloseColor;

    [Authored]
    Color _backgroundColor;

    [Authored]
    bool _isLooping;

    [Authored]
    bool _sendFrameReadyEvents;

    [Authored]
    bool _skipOnDrop;

    [Authored]
    bool _waitForFirstFrame = true;

    [Authored]
    FilmSource _source;

    [Authored]
    string _url = "";

    [Authored]
    FilmClip? _clip;

    [Authored]
    float _playbackSpeed = 1;

    [Authored]
    double _startTime;

    [Authored]
    FilmClock _timeUpdateMode;

    [Authored]
    bool _isUIVisibleOnPlaybackStart;

    [Authored]
    Sprite? _skipButtonSprite;

    [Authored]
    Sprite? _skipButtonSpriteOnPress;

    [Authored]
    Sprite? _pauseButtonSprite;

    [Authored]
    Sprite? _pauseButtonSpriteOnPress;

    [Authored]
    Sprite? _playButtonSprite;

    [Authored]
    Sprite? _playButtonSpriteOnPress;

    [Authored]
    Sprite? _sliderHandleSprite;

    [Authored]
    Sprite? _sliderBackgroundSprite;

    [Authored]
    Sprite? _sliderFillSprite;

    [Authored]
    VideoResourceControlFlags _uiControlsMask = VideoResourceControlFlags.FullscreenButton | VideoResourceControlFlags.SkipButton;

    [Authored]
    float _uiControlsHideDelay = 3;

    [Authored]
    float _uiControlsShowDelay = 3;

    /// <summary>
    /// With 0, a film that has no stored count can be skipped on its first viewing.
    /// </summary>
    [Authored]
    int _viewsBeforeSkipEnabled = 1;

    public SoundClip? AudioClip
    {
        get => _audioClip;
        set => _audioClip = value;
    }
    /// <summary>
    /// Hands out the array itself, so a change to an entry changes this resource.
    /// </summary>
    public VideoAudioTrackData[] AudioTracks => _audioTracks;

    /// <summary>
    /// Keeps the given array without copying it and without reading the film. Call SetClip
    /// afterwards to fill the entries from the film's tracks.
    /// </summary>
    public void SetAudioTracks(VideoAudioTrackData[] tracks) => _audioTracks = tracks;

    public ushort ControlledAudioTrackCount => _controlledAudioTrackCount;
    public FilmFit AspectRatio
    {
        get => _aspectRatio;
        set => _aspectRatio = value;
    }
    public bool GLClearOnLoad
    {
        get => _glClearOnLoad;
        set => _glClearOnLoad = value;
    }
    public Color ClearOnLoadColor
    {
        get => _clearOnLoadColor;
        set => _clearOnLoadColor = value;
    }
    public bool GLClearOnClose
    {
        get => _glClearOnClose;
        set => _glClearOnClose = value;
    }
    public Color ClearOnCloseColor
    {
        get => _clearOnCloseColor;
        set => _clearOnCloseColor = value;
    }
    public bool IsLooping
    {
        get => _isLooping;
        set => _isLooping = value;
    }
    public bool SendFrameReadyEvents => _sendFrameReadyEvents;
    public bool SkipOnDrop
    {
        get => _skipOnDrop;
        set => _skipOnDrop = value;
    }
    public bool WaitForFirstFrame => _waitForFirstFrame;
    public FilmSource Source
    {
        get => _source;
        set => _source = value;
    }
    public string Url
    {
        get => _url;
        set => _url = value;
    }
    public FilmClip? Clip
    {
        // Reading goes through the virtual GetVideoClip, and writing through SetClip, which also
        // updates the track data.
        get => GetVideoClip();
        set => SetClip(value);
    }
    public float PlaybackSpeed => _playbackSpeed;
    public double StartTime => _startTime;
    public FilmClock TimeUpdateMode => _timeUpdateMode;
    public Color BackgroundColor
    {
        get => _backgroundColor;
        set => _backgroundColor = value;
    }
    public bool IsUIVisibleOnPlaybackStart
    {
        get => _isUIVisibleOnPlaybackStart;
        set => _isUIVisibleOnPlaybackStart = value;
    }
    public Sprite? SkipButtonSprite
    {
        get => _skipButtonSprite;
        set => _skipButtonSprite = value;
    }
    public Sprite? SkipButtonSpriteOnPress
    {
        get => _skipButtonSpriteOnPress;
        set => _skipButtonSpriteOnPress = value;
    }
    public Sprite? PauseButtonSprite
    {
        get => _pauseButtonSprite;
        set => _pauseButtonSprite = value;
    }
    public Sprite? PauseButtonSpriteOnPress
    {
        get => _pauseButtonSpriteOnPress;
        set => _pauseButtonSpriteOnPress = value;
    }
    public Sprite? PlayButtonSprite
    {
        get => _playButtonSprite;
        set => _playButtonSprite = value;
    }
    public Sprite? PlayButtonSpriteOnPress
    {
        get => _playButtonSpriteOnPress;
        set => _playButtonSpriteOnPress = value;
    }
    public Sprite? SliderHandleSprite
    {
        get => _sliderHandleSprite;
        set => _sliderHandleSprite = value;
    }
    public Sprite? SliderBackgroundSprite
    {
        get => _sliderBackgroundSprite;
        set => _sliderBackgroundSprite = value;
    }
    public Sprite? SliderFillSprite
    {
        get => _sliderFillSprite;
        set => _sliderFillSprite = value;
    }
    public VideoResourceControlFlags UIControlsMask
    {
        get => _uiControlsMask;
        set => _uiControlsMask = value;
    }
    public float UIControlsHideDelay => _uiControlsHideDelay;
    public float UIControlsShowDelay => _uiControlsShowDelay;
    public int ViewsBeforeSkipEnabled
    {
        get => _viewsBeforeSkipEnabled;
        set => _viewsBeforeSkipEnabled = value;
    }

    /// <summary>The film's name, if there is a film: resources that share one also share the count of viewings.</summary>
    public string GetName() => _clip == null ? Name : _clip.Name;

    /// <summary>
    /// Renames the film as well. The view count key is built from the film's name, so a count saved
    /// under the old name is not carried over to the new one.
    /// </summary>
    public void SetName(string value)
    {
        Name = value;
        _clip.Live?.Name = value;
    }

    /// <summary>
    /// A film named Intro gives the key Intro_ViewCount.
    /// </summary>
    public string ViewCountKey => GetName() + "_ViewCount";
    public int ViewCount
    {
        get => GetViewCount();
        set => SetViewCount(value);
    }
    /// <summary>
    /// With the default threshold of 1, a count of 0 gives false and the film must be watched. Once
    /// the count is 1 this turns true. Each call reads the count from Preferences.
    /// </summary>
    public bool IsSkippable => ViewCount >= _viewsBeforeSkipEnabled;

    public int GetViewCount(int defaultValue = 0) => Preferences.GetInt(ViewCountKey, defaultValue);

    /// <summary>
    /// Saves at once, so the count does not wait for some later save of the preferences.
    /// </summary>
    public void SetViewCount(int value)
    {
        Preferences.Set(ViewCountKey, value);
        Preferences.Save();
    }

    /// <summary>
    /// A subclass can supply another film here, but only to those who read Clip or call this
    /// method: GetName, SetName and the language lookup without a clip argument use the field
    /// directly.
    /// </summary>
    public virtual FilmClip? GetVideoClip() => _clip.Live;

    /// <summary>
    /// Runs SetClip again on the clip that was read, so that format and names follow the film's
    /// present tracks. Without a clip it is not called, since that would set the authored track
    /// count to 0.
    /// </summary>
    void IAfterRead.AfterRead()
    {
        if (_clip != null)
            SetClip(_clip);
    }

    /// <summary>A language that an author wrote stays; the rest comes from the film.</summary>
    public void SetClip(FilmClip? clip)
    {
        _clip = clip;
        _controlledAudioTrackCount = (ushort)(clip == null ? 0 : clip.Tracks.Count);
        // Taking the film away resets the count above but leaves the track entries as they were.
        if (clip == null)
            return;
        // Entries are made only when there are none. An array that already has some keeps its
        // length, even if the film has more tracks.
        if (_audioTracks.Length == 0)
            _audioTracks = [.. clip.Tracks.Select(_ => new VideoAudioTrackData())];
        for (int i = 0; i < Math.Min(_audioTracks.Length, clip.Tracks.Count); i++)
        {
            // An empty slot in the authored array gets a new entry here, so the lines below can
            // rely on one.
            var (track, own) = (clip.Tracks[i], _audioTracks[i] ??= new VideoAudioTrackData());
            if (own.Language.Length == 0)
                own.Language = track.Language;
            (own.ChannelCount, own.SampleRate) = ((ushort)track.Channels, (uint)track.Frequency);
            // Built last, as it needs the language and format just set. Track 0 with 2 channels at
            // 48000 Hz in en becomes "Track 0 (2 ch, 48000 Hz) [en]". A name written by hand is
            // replaced.
            own.Name = $"Track {i} ({own.ChannelCount} ch, {own.SampleRate} Hz) [{own.Language}]";
        }
    }

    /// <summary>
    /// Searches with the film of this resource; without one the answer is IndexNotFound.
    /// </summary>
    public ushort GetAudioLanguageIndex(string? language) => GetAudioLanguageIndex(_clip, language);

    /// <summary>The last track of that language.</summary>
    public ushort GetAudioLanguageIndex(FilmClip? clip, string? language)
    {
        if (clip == null || string.IsNullOrEmpty(language))
            return ErrorCodes.IndexNotFound;
        // Goes from the end, so with tracks en, de, en a search for "EN" gives 2. Entries beyond
        // the film's own tracks are passed over, so the index fits both lists.
        for (int i = Math.Min(_audioTracks.Length, clip.Tracks.Count) - 1; i >= 0; i--)
            if (string.Equals(_audioTracks[i].Language, language, StringComparison.OrdinalIgnoreCase))
                return (ushort)i;
        return ErrorCodes.IndexNotFound;
    }
}
