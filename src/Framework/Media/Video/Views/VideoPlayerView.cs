/*
 * Runs one film from loading to closing. OnViewLoaded takes callbacks and the film from the
 * parameters and calls Play, which has the player prepare the film and starts it when
 * PrepareCompleted comes. The player's completed and skipped events lead to Close, while an error
 * goes through Skip. Closing needs an opened view, so _isOver carries an early end over to
 * OnViewOpened. OnEnabled and OnDisabled tie and untie the handlers of the player, the controls
 * and the slider as matching pairs.
 */
using Corvel.Audio;
using Corvel.Cameras;
using Corvel.Flow;
using Corvel.Flow.LoadingScreens;
using Corvel.UI;

namespace Corvel.Video;

/// <summary>
/// A film on the whole screen, with its controls. It closes when the film is over, skipped, missing or broken, so that nobody is left
/// before a picture that does nothing.
/// </summary>
public class VideoPlayerView : View
{
    public CorvelVideoPlayer? Player;
    public VideoResource? Resource;
    public VideoPlayerControls? Controls;

    /// <summary>Its colour lies behind the film; without one it is the camera of the interface.</summary>
    [Authored]
    Camera? _camera;

    /// <summary>Takes the same colour: the camera of the interface clears nothing.</summary>
    [Authored]
    CUIImage? _background;

    /// <summary>
    /// When false, neither loading nor opening acts on the film by itself: other code has to call
    /// Play, and a missing Resource does not skip the view.
    /// </summary>
    [Authored]
    bool _playOnViewLoaded = true;

    bool _isDraggingSlider;
    float _playbackRatio;
    bool _wasPausedOnDragStart;
    /// <summary>
    /// Set by Close and not reset, so an end that comes before the view is opened is still acted on
    /// in OnViewOpened.
    /// </summary>
    bool _isOver;
    bool _pausedMusic;

    public override void OnViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnViewLoaded(parameters);
        // Callbacks are attached before Play below, so they also hear what the player raises while
        // preparing.
        if (GetParameter(CorvelVideoPlayer.CallbacksKey) is VideoPlayerCallbacks callbacks && Player != null)
            Add(callbacks, Player);
        // A present key replaces Resource even when its value is null or of another type, which
        // gives null; an absent key keeps the Resource already set.
        if (parameters?.ContainsKey(CorvelVideoPlayer.ResourceKey) == true)
            Resource = GetParameter(CorvelVideoPlayer.ResourceKey) as VideoResource;
        if (_playOnViewLoaded)
            Play(Resource);
    }

    /// <summary>
    /// A callback may be null: adding a null delegate to an event changes nothing. VideoView fills
    /// in just two of them.
    /// </summary>
    static void Add(VideoPlayerCallbacks callbacks, CorvelVideoPlayer player)
    {
        player.ErrorReceived += callbacks.ErrorReceived;
        player.FrameReady += callbacks.FrameReady;
        player.FrameDropped += callbacks.FrameDropped;
        player.PlaybackCompleted += callbacks.PlaybackCompleted;
        player.PlaybackLooped += callbacks.PlaybackLooped;
        player.PlaybackSkipped += callbacks.PlaybackSkipped;
        player.PlaybackStarted += callbacks.PlaybackStarted;
        player.PrepareCompleted += callbacks.PrepareCompleted;
        player.SeekCompleted += callbacks.SeekCompleted;
    }

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        // The |= keeps an earlier true if the view is opened twice without closing and the second
        // PauseMusic returns false.
        _pausedMusic |= AudioManager.Instance?.PauseMusic() ?? false;
        // An end that came too early to close the view is carried out now. Otherwise a view meant
        // to play by itself, but without a film, skips at once.
        if (_isOver)
            Close();
        else if (_playOnViewLoaded && Resource == null)
            Skip();
    }

    public override void OnViewClosed()
    {
        if (_pausedMusic)
            AudioManager.Instance?.PlayMusic();
        _pausedMusic = false;
        base.OnViewClosed();
    }

    // ---- the film ----

    public void Play(VideoResource? resource)
    {
        if (resource != null)
        {
            ConfigureControls(Controls, resource);
            SetBackgroundColor(resource.BackgroundColor);
        }
        if (Player == null)
            return;
        // Removing first leaves one subscription when Play is called again before preparation
        // ends; two would start the film twice.
        Player.PrepareCompleted -= OnPrepareCompleted;
        Player.PrepareCompleted += OnPrepareCompleted;
        Player.Prepare(resource);
    }

    void OnPrepareCompleted(VideoResource? resource)
    {
        // Listens once, so a later preparation that did not come through Play here does not start
        // the film.
        Player!.PrepareCompleted -= OnPrepareCompleted;
        Player.Play(resource);
    }

    public void Skip()
    {
        if (Player == null)
            Close();
        else
            Player.Skip();
    }

    public void Pause() => Player.Live?.Pause();

    public void Resume() => Player.Live?.Resume();

    /// <summary>Closes the screen, and its last picture melts into what comes next. One that is still opening closes as soon as it is open.</summary>
    public virtual void Close()
    {
        // Noted before the check, because a view that is not yet opened returns below and relies
        // on this flag.
        _isOver = true;
        if (State != ViewStateId.Opened || FlowManager.Present?.CurrentView is null)
            return;
        MeltingPicture.Hang();
        CloseView(null);
    }

    void OnPlaybackStarted(VideoResource? resource)
    {
        if (resource != null)
            VideoPlayerViewTelemetry.OnPlaybackStarted(resource.GetName());
    }

    void OnPlaybackCompleted(VideoResource? resource)
    {
        if (resource != null)
            VideoPlayerViewTelemetry.OnPlaybackCompleted(resource.GetName());
        Close();
    }

    void OnPlaybackSkipped(VideoResource? resource)
    {
        if (resource != null)
            VideoPlayerViewTelemetry.OnPlaybackSkipped(resource.GetName());
        Close();
    }

    void OnErrorReceived(VideoResource? resource, VideoPlayerErrorType error)
    {
        Log.Warning($"The film '{resource?.GetName()}' cannot be shown.", this);
        Skip();
    }

    // ---- the controls ----

    public static void ConfigureControls(VideoPlayerControls? controls, VideoResource? resource)
    {
        if (controls == null || resource == null)
            return;
        controls.AutoHideDelay = resource.UIControlsHideDelay;
        var mask = resource.UIControlsMask;
        // Skip and fullscreen need both IsSkippable and their flag: with IsSkippable false and all
        // flags set, pause and slider are still enabled.
        controls.IsFullscreenButtonEnabled = resource.IsSkippable && IsFlagSet(mask, VideoResourceControlFlags.FullscreenButton);
        controls.IsSkipButtonEnabled = resource.IsSkippable && IsFlagSet(mask, VideoResourceControlFlags.SkipButton);
        controls.IsPauseButtonEnabled = IsFlagSet(mask, VideoResourceControlFlags.PauseButton);
        controls.IsVideoSliderEnabled = IsFlagSet(mask, VideoResourceControlFlags.Slider);
        controls.SkipButtonIdleSprite = resource.SkipButtonSprite;
        controls.SkipButtonPressedSprite = resource.SkipButtonSpriteOnPress;
        controls.PauseButtonIdleSprite = resource.PauseButtonSprite;
        controls.PauseButtonPressedSprite = resource.PauseButtonSpriteOnPress;
        controls.PlayButtonIdleSprite = resource.PlayButtonSprite;
        controls.PlayButtonPressedSprite = resource.PlayButtonSpriteOnPress;
        controls.SliderHandledSprite = resource.SliderHandleSprite;
        controls.SliderBackgroundSprite = resource.SliderBackgroundSprite;
        controls.SliderFillSprite = resource.SliderFillSprite;
        if (resource.IsUIVisibleOnPlaybackStart)
            controls.Show(resource.UIControlsShowDelay);
    }

    /// <summary>
    /// Asks for each bit of the flag: mask 5 with flag 4 gives true, with flag 6 it gives 4, not 6,
    /// so false. A flag of 0 always counts as set.
    /// </summary>
    public static bool IsFlagSet(VideoResourceControlFlags mask, VideoResourceControlFlags flag) => (mask & flag) == flag;

    public static Camera? GetCamera(Camera? camera) => camera.Live ?? CameraManager.Present?.GUICamera;

    public void SetBackgroundColor(Color color)
    {
        GetCamera(_camera).Live?.Background = color;
        _background.Live?.Color = color;
    }

    public static void DisableScreenTimeout(bool disable) => App.KeepsAwake = disable;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        DisableScreenTimeout(true);
        if (Player != null)
        {
            Player.PlaybackStarted += OnPlaybackStarted;
            Player.PlaybackCompleted += OnPlaybackCompleted;
            Player.PlaybackSkipped += OnPlaybackSkipped;
            Player.ErrorReceived += OnErrorReceived;
        }
        if (Controls == null)
            return;
        Controls.SkipAction += Skip;
        Controls.PauseAction += Pause;
        Controls.ResumeAction += Resume;
        if (Controls.VideoSlider is not { } slider)
            return;
        slider.DragStarted += OnSliderDragStarted;
        slider.DragEnded += OnSliderDragEnded;
        slider.ValueUpdated += OnSliderValueUpdated;
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        DisableScreenTimeout(false);
        if (Player != null)
        {
            Player.PlaybackStarted -= OnPlaybackStarted;
            Player.PlaybackCompleted -= OnPlaybackCompleted;
            Player.PlaybackSkipped -= OnPlaybackSkipped;
            Player.ErrorReceived -= OnErrorReceived;
            // Play may still be waiting for the preparation; dropping its handler keeps the film
            // from starting on a disabled view.
            Player.PrepareCompleted -= OnPrepareCompleted;
        }
        if (Controls == null)
            return;
        Controls.SkipAction -= Skip;
        Controls.PauseAction -= Pause;
        Controls.ResumeAction -= Resume;
        if (Controls.VideoSlider is not { } slider)
            return;
        slider.DragStarted -= OnSliderDragStarted;
        slider.DragEnded -= OnSliderDragEnded;
        slider.ValueUpdated -= OnSliderValueUpdated;
    }

    protected override void OnFrame()
    {
        // Writing the playing position during a drag would pull the handle from under the finger.
        if (!_isDraggingSlider && Player != null && Controls != null)
            Controls.SliderRatio = Player.NormalizedTime;
    }

    void OnSliderDragStarted()
    {
        _isDraggingSlider = true;
        Controls!.PauseHideDelayTimer();
        if (Player == null)
            return;
        // Starts from the current place, so a drag that reports no value seeks back to where it
        // began.
        _playbackRatio = Player.NormalizedTime;
        _wasPausedOnDragStart = Player.IsPaused;
        if (!_wasPausedOnDragStart)
            Player.Pause();
    }

    void OnSliderValueUpdated(float value)
    {
        if (_isDraggingSlider)
            _playbackRatio = value;
    }

    void OnSliderDragEnded()
    {
        _isDraggingSlider = false;
        Controls!.ResumeHideDelayTimer();
        if (Player == null)
            return;
        // Seeks once, at the end: dragging from 0.2 to 0.7 leaves the player near 0.2 until
        // release, then sets 0.7. A film paused before the drag stays paused.
        Player.NormalizedTime = _playbackRatio;
        if (!_wasPausedOnDragStart)
            Player.Resume();
    }
}
