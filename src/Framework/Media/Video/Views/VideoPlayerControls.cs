/*
 * Fades a film's skip button, pause button and slider in and out, and turns presses into events
 * for others to act on. OnEnabled subscribes to the controls and the back button, and OnDisabled
 * undoes it. Show brings in the controls whose flags are set and starts a timer that ends in Hide.
 * Both set _areControlsVisible at once, without waiting for the fade, and that flag decides
 * whether a press counts as a button or as a tap on the picture.
 */
using Corvel.Flow;
using Corvel.Platforms;

namespace Corvel.Video;

/// <summary>
/// The buttons over a film: a tap on the picture brings them, and they leave by themselves. They only tell what was pressed.
/// </summary>
public class VideoPlayerControls : Component
{
    public event Action? SkipAction;
    public event Action? PauseAction;
    public event Action? ResumeAction;

    /// <summary>Covers the picture and never fades: it takes the taps.</summary>
    [Authored]
    VideoPlayerButton? _fullscreenButton;

    [Authored]
    VideoPlayerButton? _skipButton;

    [Authored]
    VideoPlayerButton? _pauseButton;

    [Authored]
    VideoPlayerSlider? _videoSlider;

    /// <summary>
    /// Lets a tap on the picture skip the film, once the controls are up or when there are none to
    /// show. Taps bring the controls whatever its value.
    /// </summary>
    [Authored]
    bool _isFullscreenButtonEnabled;

    [Authored]
    bool _isSkipButtonEnabled;

    [Authored]
    bool _isPauseButtonEnabled;

    [Authored]
    bool _isVideoSliderEnabled;

    [Authored]
    float _autoHideDelay = 3;

    /// <summary>
    /// Both timers are made when first needed, used again after that, and disposed in OnDestroyed.
    /// </summary>
    AutoTimer? _hideDelayTimer;
    AutoTimer? _showDelayTimer;
    bool _areControlsVisible;
    /// <summary>
    /// Decides whether the next press of the pause button asks for a pause or a resume. Only that
    /// press changes it.
    /// </summary>
    bool _isPaused;
    /// <summary>
    /// One button wears both looks, so the pause sprites are kept here to be put back when the film
    /// resumes.
    /// </summary>
    Sprite? _pauseButtonIdleSprite;
    Sprite? _pauseButtonPressedSprite;
    Sprite? _playButtonIdleSprite;
    Sprite? _playButtonPressedSprite;
    /// <summary>
    /// Kept so that OnDisabled unsubscribes from the very button OnEnabled used, even if the flow
    /// manager is gone or has another by then.
    /// </summary>
    IButton? _backButton;

    public bool IsFullscreenButtonEnabled
    {
        get => _isFullscreenButtonEnabled;
        set => _isFullscreenButtonEnabled = value;
    }
    public bool IsSkipButtonEnabled
    {
        get => _isSkipButtonEnabled;
        set => _isSkipButtonEnabled = value;
    }
    public bool IsPauseButtonEnabled
    {
        get => _isPauseButtonEnabled;
        set => _isPauseButtonEnabled = value;
    }
    public bool IsVideoSliderEnabled
    {
        get => _isVideoSliderEnabled;
        set => _isVideoSliderEnabled = value;
    }

    /// <summary>Seconds; 0 leaves them there. Counts until they are shown for the first time.</summary>
    public float AutoHideDelay
    {
        get => _autoHideDelay;
        set => _autoHideDelay = value;
    }
    public VideoPlayerSlider? VideoSlider => _videoSlider.Live;

    // ---- looks ----

    public Sprite? SkipButtonIdleSprite
    {
        set => SetSkipButtonIdleSprite(value);
    }
    public Sprite? SkipButtonPressedSprite
    {
        set => SetSkipButtonPressedSprite(value);
    }
    public Sprite? PauseButtonIdleSprite
    {
        set => SetPauseButtonIdleSprite(value);
    }
    public Sprite? PauseButtonPressedSprite
    {
        set => SetPauseButtonPressedSprite(value);
    }

    /// <summary>The pause button wears them while the film stands.</summary>
    public Sprite? PlayButtonIdleSprite
    {
        // Only stored: the button takes it when a press pauses the film.
        set => _playButtonIdleSprite = value;
    }
    public Sprite? PlayButtonPressedSprite
    {
        set => _playButtonPressedSprite = value;
    }
    public Sprite? SliderHandledSprite
    {
        set => SetSliderHandleSprite(value);
    }
    public Sprite? SliderBackgroundSprite
    {
        set => SetSliderBackgroundSprite(value);
    }
    public Sprite? SliderFillSprite
    {
        set => SetSliderFillSprite(value);
    }
    public float SliderRatio
    {
        set => SetSliderRatio(value);
    }

    public void SetSkipButtonIdleSprite(Sprite? sprite) => _skipButton.Live?.SetIdleSprite(sprite);

    public void SetSkipButtonPressedSprite(Sprite? sprite) => _skipButton.Live?.SetPressedSprite(sprite);

    public void SetPauseButtonIdleSprite(Sprite? sprite)
    {
        _pauseButtonIdleSprite = sprite;
        _pauseButton.Live?.SetIdleSprite(sprite);
    }

    public void SetPauseButtonPressedSprite(Sprite? sprite)
    {
        _pauseButtonPressedSprite = sprite;
        _pauseButton.Live?.SetPressedSprite(sprite);
    }

    public void SetSliderHandleSprite(Sprite? sprite) => _videoSlider.Live?.SetHandleSprite(sprite);

    public void SetSliderBackgroundSprite(Sprite? sprite) => _videoSlider.Live?.SetBackgroundSprite(sprite);

    public void SetSliderFillSprite(Sprite? sprite) => _videoSlider.Live?.SetFillSprite(sprite);

    public void SetSliderRatio(float ratio) => _videoSlider.Live?.Value = ratio;

    // ---- coming and going ----

    public void SetSkipButtonVisible(bool isEnabled) => _skipButton.Live?.SetEnabled(isEnabled);

    public void SetPauseButtonVisible(bool isEnabled) => _pauseButton.Live?.SetEnabled(isEnabled);

    public void SetVideoSliderVisible(bool isEnabled) => _videoSlider.Live?.SetEnabled(isEnabled);

    public void SetFullscreenButtonActive(bool isActive) => SetButtonActive(_fullscreenButton, isActive);

    /// <summary>
    /// Switches the whole object on or off instead of fading it.
    /// </summary>
    public static void SetButtonActive(VideoPlayerButton? button, bool isActive) => button.Live?.Owner.Active = isActive;

    /// <summary>
    /// The fullscreen button does not count, as it has no look to bring in. With all three flags
    /// off, a tap goes straight to the question of skipping.
    /// </summary>
    public bool ShouldShowControls() => _isSkipButtonEnabled || _isPauseButtonEnabled || _isVideoSliderEnabled;

    /// <summary>
    /// Zero or less shows the controls at once.
    /// </summary>
    public void Show(float delay)
    {
        if (delay <= 0)
        {
            Show();
            return;
        }
        // The 0 is only a filler, because the duration is set before each start and may differ
        // from call to call.
        _showDelayTimer ??= MakeTimer(0, Show);
        _showDelayTimer.Duration = delay;
        _showDelayTimer.Start();
    }

    public void Show()
    {
        _areControlsVisible = true;
        // The flags are passed on as they are, so a control that is switched off is faded out here
        // rather than left alone.
        SetSkipButtonVisible(_isSkipButtonEnabled);
        SetPauseButtonVisible(_isPauseButtonEnabled);
        SetVideoSliderVisible(_isVideoSliderEnabled);
        // No timer is started, so the controls stay until something calls Hide.
        if (_autoHideDelay <= 0)
            return;
        _hideDelayTimer ??= MakeTimer(_autoHideDelay, Hide);
        _hideDelayTimer.Start();
    }

    public void Hide()
    {
        // Set before the fades are over, so a press on a button that is still fading already
        // counts as a tap on the picture.
        _areControlsVisible = false;
        SetSkipButtonVisible(false);
        SetPauseButtonVisible(false);
        SetVideoSliderVisible(false);
    }

    static AutoTimer MakeTimer(float seconds, Action done)
    {
        var timer = new AutoTimer(seconds);
        // The event's argument is dropped, so that Show and Hide fit as plain actions.
        timer.Completed += _ => done();
        return timer;
    }

    /// <summary>While a finger holds the slider. One that catches it as it fades brings all of them back.</summary>
    public void PauseHideDelayTimer()
    {
        // Show has to come before the pause, because it makes and starts the hide timer. In the
        // other order the timer would run while the finger still holds the slider.
        if (!_areControlsVisible)
            Show();
        _hideDelayTimer?.Pause();
    }

    /// <summary>
    /// Does nothing if no hide timer was ever made, as when the delay is 0.
    /// </summary>
    public void ResumeHideDelayTimer() => _hideDelayTimer?.Resume();

    // ---- presses ----

    protected override void OnEnabled()
    {
        _fullscreenButton.Live?.Released += OnFullscreenButtonReleased;
        _skipButton.Live?.Released += OnSkipButtonTouched;
        _pauseButton.Live?.Released += OnPauseButtonTouched;
        _videoSlider.Live?.Pressed += PauseHideDelayTimer;
        _videoSlider.Live?.Released += ResumeHideDelayTimer;
        _backButton = FlowManager.Present?.BackButton;
        // The back button skips Touch, since it is not on the picture: it works whether or not the
        // controls are visible, but still obeys the skip flag.
        _backButton?.Pressed += OnSkipButtonReleased;
    }

    protected override void OnDisabled()
    {
        _fullscreenButton.Live?.Released -= OnFullscreenButtonReleased;
        _skipButton.Live?.Released -= OnSkipButtonTouched;
        _pauseButton.Live?.Released -= OnPauseButtonTouched;
        _videoSlider.Live?.Pressed -= PauseHideDelayTimer;
        _videoSlider.Live?.Released -= ResumeHideDelayTimer;
        _backButton?.Pressed -= OnSkipButtonReleased;
        _backButton = null;
    }

    protected override void OnDestroyed()
    {
        _showDelayTimer?.Dispose();
        _hideDelayTimer?.Dispose();
    }

    void OnFullscreenButtonReleased()
    {
        // With the skip button enabled and the controls hidden, the first tap only shows them. A
        // second tap while they are up skips the film, if the fullscreen flag is set.
        if (!_areControlsVisible && ShouldShowControls())
        {
            // A delayed Show may still be waiting; left running, it would call Show a second time
            // later.
            _showDelayTimer?.Stop();
            Show();
        }
        else if (_isFullscreenButtonEnabled)
            SkipVideo();
    }

    /// <summary>A button that has faded is a part of the picture.</summary>
    void Touch(Action button) => (_areControlsVisible ? button : OnFullscreenButtonReleased)();

    /// <summary>
    /// Subscribed in place of OnSkipButtonReleased, so that a press on the faded button cannot skip
    /// the film by surprise.
    /// </summary>
    void OnSkipButtonTouched() => Touch(OnSkipButtonReleased);

    void OnPauseButtonTouched() => Touch(OnPauseButtonReleased);

    /// <summary>
    /// Reached from the visible skip button and from the back button; with the flag off, neither
    /// skips.
    /// </summary>
    void OnSkipButtonReleased()
    {
        if (_isSkipButtonEnabled)
            SkipVideo();
    }

    /// <summary>
    /// Asks for the skip without looking at any flag, so callers check first.
    /// </summary>
    public void SkipVideo() => SkipAction?.Invoke();

    void OnPauseButtonReleased()
    {
        // While the film runs this is false: the button gets the play sprites, PauseAction is
        // raised and _isPaused becomes true. The next press puts the pause sprites back and raises
        // ResumeAction. If no play sprite was given, the button keeps the look it has.
        bool wasPaused = _isPaused;
        _pauseButton.Live?.SetIdleSprite(wasPaused ? _pauseButtonIdleSprite : _playButtonIdleSprite);
        _pauseButton.Live?.SetPressedSprite(wasPaused ? _pauseButtonPressedSprite : _playButtonPressedSprite);
        (wasPaused ? ResumeAction : PauseAction)?.Invoke();
        // Changed only after the listeners have returned, and from the value read at the start.
        _isPaused = !wasPaused;
    }
}
