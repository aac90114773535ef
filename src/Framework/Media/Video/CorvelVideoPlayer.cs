/*
 * Drives a FilmPlayer from a VideoResource. Prepare and Play note the wish in _state and call
 * Setup, which copies the settings of the film, the sound output and the picture output to the
 * player, and then carries out the wish. While the component is enabled, the player's events come
 * back to the private handlers, which move the sound target along where needed and tell the public
 * listeners, passing the current resource. A target that reports a change is configured again on
 * its own, without a new Setup.
 */
using Corvel.Audio;
using Corvel.Flow;

namespace Corvel.Video;

/// <summary>
/// What the next Setup has to do, not what the player is doing; VideoPlaying, IsPrepared and
/// IsPaused ask the player for that.
/// </summary>
public enum VideoPlayerState
{
    Idle,
    Prepare,
    Play,
}

public enum VideoPlayerErrorType
{
    None,
    Unknown,
}

/// <summary>Listeners that travel to the screen that shows a film.</summary>
public sealed class VideoPlayerCallbacks
{
    /// <summary>
    /// These mirror the listeners of CorvelVideoPlayer in name and arguments. The object only
    /// carries them, so whoever receives it has to attach them to a player.
    /// </summary>
    public Action<VideoResource?, VideoPlayerErrorType>? ErrorReceived { get; set; }
    public Action<VideoResource?, long>? FrameReady { get; set; }
    public Action<VideoResource?>? FrameDropped { get; set; }
    public Action<VideoResource?>? PlaybackCompleted { get; set; }
    public Action<VideoResource?>? PlaybackLooped { get; set; }
    public Action<VideoResource?>? PlaybackSkipped { get; set; }
    public Action<VideoResource?>? PlaybackStarted { get; set; }
    public Action<VideoResource?>? PrepareCompleted { get; set; }
    public Action<VideoResource?>? SeekCompleted { get; set; }
}

/// <summary>Plays the films of the app: takes what their resources say, sends sound and picture to their targets and counts the viewings.</summary>
public sealed class CorvelVideoPlayer : Component
{
    /// <summary>
    /// TriggerVideoView sends this action with the two keys below, and whoever handles it has to
    /// read the same ones. The entry for the callbacks is there even when its value is null.
    /// </summary>
    public const string PlayVideoAction = "PLAY_VIDEO";
    public const string CallbacksKey = "CALLBACKS";
    public const string ResourceKey = "RESOURCE";

    public Action<VideoResource?, VideoPlayerErrorType>? ErrorReceived;
    public Action<VideoResource?, long>? FrameReady;
    public Action<VideoResource?>? FrameDropped;
    public Action<VideoResource?>? PlaybackCompleted;
    public Action<VideoResource?>? PlaybackLooped;
    public Action<VideoResource?>? PlaybackSkipped;
    public Action<VideoResource?>? PlaybackStarted;
    public Action<VideoResource?>? PrepareCompleted;
    public Action<VideoResource?>? SeekCompleted;

    [Authored]
    AudioTarget? _audioTarget;

    [Authored]
    VideoTarget? _videoTarget;

    [Authored]
    FilmPlayer? _player;

    public bool m_ReleaseVideoTextureOnDestroy;
    VideoResource? _resource;
    VideoPlayerState _state;
    bool _isPausedByFocus;

    FilmPlayer? Player => _player.Live;
    AudioTarget? Sound => _audioTarget.Live;

    public bool VideoPlaying => Player is { IsPlaying: true };
    public bool IsPrepared => Player is { IsPrepared: true };
    public bool IsPaused => Player is { IsPaused: true };
    public long Frame => Player?.PictureIndex ?? -1;

    /// <summary>0 to 1. A film from an address has no clip to measure by: it stands at 0.</summary>
    public float NormalizedTime
    {
        // At 15 seconds of a 60-second clip this is 0.25. The test for a length above 0 also keeps
        // the division from having a zero below it.
        get =>
            Player is { } player && GetDuration(player.Clip) is > 0 and var duration ? (float)Math.Clamp(player.Time / duration, 0, 1) : 0;
        set
        {
            // Without a clip the length is 0, so whatever value is set moves the film to its
            // start.
            if (Player is { } player)
                player.Time = GetDuration(player.Clip) * Numbers.Clamp01(value);
        }
    }

    public static double GetDuration(FilmClip? clip) => clip == null ? 0 : clip.Length;

    /// <summary>
    /// Tells only whether there was a message; its text is not interpreted.
    /// </summary>
    public static VideoPlayerErrorType ErrorMessageToType(string? message) =>
        string.IsNullOrEmpty(message) ? VideoPlayerErrorType.None : VideoPlayerErrorType.Unknown;

    /// <summary>Shows a film on the whole screen.</summary>
    public static void TriggerVideoView(VideoResource? resource, VideoPlayerCallbacks? callbacks = null) =>
        FlowManager.Present?.TriggerAction(PlayVideoAction, new() { [CallbacksKey] = callbacks, [ResourceKey] = resource });

    public static ushort GetLocalizedAudioTrackIndex(VideoResource? resource, ushort defaultValue = 0)
    {
        if (resource == null)
            return defaultValue;
        // The order of the languages is the order of preference: the first for which the film has
        // a track wins, and the default is used only when none has one.
        foreach (string language in LocalizationUtility.GetFallbackLanguageIdentifiers())
            if (resource.GetAudioLanguageIndex(language) is not VideoResource.ErrorCodes.IndexNotFound and var index)
                return index;
        return defaultValue;
    }

    // ---- what users ask for ----

    public void Prepare(VideoResource? resource) => Ask(VideoPlayerState.Prepare, resource);

    public void Play(VideoResource? resource) => Ask(VideoPlayerState.Play, resource);

    void Ask(VideoPlayerState state, VideoResource? resource)
    {
        // Set before Setup, which reads it at its end.
        _state = state;
        Setup(resource);
    }

    public void Setup(VideoResource? resource)
    {
        // Remembered even without a player, for the listeners. When this returns early the wish
        // stays in _state, so a later Setup with a film still carries it out.
        _resource = resource;
        if (resource == null || Player is not { } player)
            return;
        // The order matters: the sound output reads the loop setting that this call gives the
        // player, and the start comes last so that it finds everything in place.
        ConfigurePlayer(player, resource);
        ConfigureAudioOutput(player, Sound, resource);
        if (_videoTarget != null)
            ConfigureVideoOutput(player, _videoTarget);
        if (_state == VideoPlayerState.Prepare)
            player.Prepare();
        else if (_state == VideoPlayerState.Play)
            player.Play();
        // The wish is used up, so a direct call of Setup afterwards changes settings without
        // starting anything.
        _state = VideoPlayerState.Idle;
    }

    public void Pause()
    {
        Player?.Pause();
        Sound?.OnPlaybackPaused();
    }

    public void Resume()
    {
        Player?.Play();
        Sound?.OnPlaybackResumed();
    }

    public void Stop()
    {
        Player?.Stop();
        Sound?.OnPlaybackStopped();
    }

    public void Skip()
    {
        // Stopped first, so listeners find the film at rest; they still get its resource, which
        // stays set.
        Stop();
        PlaybackSkipped?.Invoke(_resource);
    }

    // ---- settings ----

    static void ConfigurePlayer(FilmPlayer player, VideoResource resource)
    {
        (player.Source, player.Clip, player.Url) = (
            resource.Source,
            resource.Source == FilmSource.Clip ? resource.GetVideoClip() : null,
            resource.Url
        );
        (player.Fit, player.Loop, player.Speed, player.SkipsPictures) = (
            resource.AspectRatio,
            resource.IsLooping,
            resource.PlaybackSpeed,
            resource.SkipOnDrop
        );
        player.ReportsPictures = true; // the first one gives the target its shape
        (player.Time, player.Clock, player.WaitsForFirstPicture) = (
            resource.StartTime,
            resource.TimeUpdateMode,
            resource.WaitForFirstFrame
        );
    }

    static void ConfigureAudioOutput(FilmPlayer player, AudioTarget? target, VideoResource? resource)
    {
        if (target is null)
            return;
        player.Sound = target.OutputMode;
        // Chosen before the volume, which depends on the track.
        player.Track = GetLocalizedAudioTrackIndex(resource);
        // The two volumes multiply: a target at 0.5 and a track at 0.8 give 0.4. A track that the
        // resource does not list counts as 1.
        float volume =
            target.Volume
            * (resource is not null && player.Track < resource.AudioTracks.Length ? resource.AudioTracks[player.Track].Volume : 1);
        // With a source, loop, volume and mute belong to the source; with other outputs the player
        // takes the volume itself.
        if (target is AudioSourceTarget { AudioSource: var source })
        {
            player.Speaker = source;
            if (source is null)
                return;
            if (!player.IsPlaying)
                source.Clip = resource?.AudioClip; // else it may carry the film's own sound
            source.Loop = player.Loop;
            source.Volume = volume;
            // Read only when the output is configured, so a later change of the mute reaches the
            // source with the next Setup or NotifyModified.
            source.Mute = AudioManager.Present is { IsMusicMuted: true };
        }
        else
            player.Volume = volume;
    }

    static void ConfigureVideoOutput(FilmPlayer player, VideoTarget target)
    {
        player.Output = target.RenderMode;
        // Each kind of target brings settings of its own; one of a kind not listed here sets only
        // the output mode.
        if (target is CameraVideoTarget camera)
        {
            player.Camera = camera.TargetCamera;
            player.CameraAlpha = camera.TargetCameraAlpha;
        }
        else if (target is RenderTextureVideoTarget texture)
            player.Target = texture.TargetTexture;
        else if (target is RendererVideoTarget renderer)
        {
            player.Renderer = renderer.TargetMaterialRenderer;
            player.TextureProperty = renderer.TargetMaterialProperty;
        }
    }

    // ---- what the player tells ----

    protected override void OnEnabled()
    {
        if (Player is { } player)
        {
            player.Prepared += OnPrepared;
            player.Begun += OnBegun;
            player.Ended += OnEnded;
            player.Sought += OnSought;
            player.ClockLost += OnClockLost;
            player.PictureReady += OnPictureReady;
            player.PictureDropped += OnPictureDropped;
            player.Failed += OnFailed;
        }
        _audioTarget.Live?.Modified += OnAudioTargetModified;
        _videoTarget.Live?.Modified += OnVideoTargetModified;
    }

    protected override void OnDisabled()
    {
        // Takes off exactly what OnEnabled put on. A handler forgotten here would run twice after
        // the next enabling.
        if (Player is { } player)
        {
            player.Prepared -= OnPrepared;
            player.Begun -= OnBegun;
            player.Ended -= OnEnded;
            player.Sought -= OnSought;
            player.ClockLost -= OnClockLost;
            player.PictureReady -= OnPictureReady;
            player.PictureDropped -= OnPictureDropped;
            player.Failed -= OnFailed;
        }
        _audioTarget.Live?.Modified -= OnAudioTargetModified;
        _videoTarget.Live?.Modified -= OnVideoTargetModified;
    }

    protected override void OnDestroyed()
    {
        // Unloads the texture the player draws into at that moment, and only when the flag asks
        // for it, because others may still use the texture.
        if (m_ReleaseVideoTextureOnDestroy && Player?.Target is { } target)
            target.Unload();
    }

    void OnAudioTargetModified(AudioTarget target)
    {
        // The resource can still be null here; the track is then 0 and its volume counts as 1.
        if (Player is { } player)
            ConfigureAudioOutput(player, target, _resource);
    }

    void OnVideoTargetModified(VideoTarget target)
    {
        if (Player is { } player)
            ConfigureVideoOutput(player, target);
    }

    void OnPrepared() => PrepareCompleted?.Invoke(_resource);

    void OnPictureDropped() => FrameDropped?.Invoke(_resource);

    void OnFailed(string message) => ErrorReceived?.Invoke(_resource, ErrorMessageToType(message));

    /// <summary>
    /// Handled like a seek: the reported time is not used, the sound is placed by NormalizedTime
    /// and SeekCompleted is raised.
    /// </summary>
    void OnClockLost(double time) => OnSought();

    void OnBegun()
    {
        OnAppFocus(App.HasFocus); // it may have been lost while the film was prepared
        Sound?.OnPlaybackStarted();
        PlaybackStarted?.Invoke(_resource);
    }

    void OnSought()
    {
        // Without tracks, sound can come only from the source's separate clip, which is moved to
        // the same share of its own length: half of the film puts a 20-second clip at 10.
        if (Player is { TrackCount: 0 })
            Sound?.OnPlaybackPositionModified(NormalizedTime); // the film moves its own sound itself
        SeekCompleted?.Invoke(_resource);
    }

    void OnPictureReady(long frame)
    {
        if (Player is { Picture: { } picture } player)
        {
            // ConfigurePlayer turned the reports on to learn the size of the first picture. From
            // here they go on only if the resource wants them, and then each picture resizes the
            // target again.
            player.ReportsPictures = _resource is { SendFrameReadyEvents: true };
            if (_resource != null && _videoTarget != null)
                _videoTarget.Resize(new Vector2(picture.Width, picture.Height), _resource.AspectRatio);
        }
        FrameReady?.Invoke(_resource, frame);
    }

    void OnEnded()
    {
        // Every lap of a looping film counts, so three laps add three viewings.
        if (_resource != null)
            _resource.ViewCount++;
        // The sound target is not told of the end of a lap, since its source was given the same
        // loop setting and must not be stopped.
        if (Player is { Loop: true })
        {
            PlaybackLooped?.Invoke(_resource);
            return;
        }
        Sound?.OnPlaybackEnded();
        PlaybackCompleted?.Invoke(_resource);
    }

    /// <summary>Goes on only with what the loss of the focus has stopped.</summary>
    protected override void OnAppFocus(bool hasFocus)
    {
        if (!hasFocus && VideoPlaying)
        {
            _isPausedByFocus = true;
            Pause();
        }
        else if (hasFocus && _isPausedByFocus)
        {
            _isPausedByFocus = false;
            // The film may have been stopped or started anew while the app was away; only one that
            // is still paused goes on.
            if (IsPaused)
                Resume();
        }
    }
}
