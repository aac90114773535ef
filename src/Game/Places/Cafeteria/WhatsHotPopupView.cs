/*
 * Shows the news pop-up with its film or still picture and closes it through the flow manager.
 * OnWake prepares the film and loads the configuration; Refresh turns both into the visible
 * picture and the delay of the cross, and runs again when the configuration changes or the film
 * fails. OnViewOpened pauses the other sound, starts the animations and gives input back, while
 * OnViewClosed undoes this and locks input again for the cafeteria state to release.
 */
using Corvel.Configurations;
using Corvel.QZB.Inputs;
using Corvel.Video;

namespace Corvel.QZB.WhatsHot;

/// <summary>
/// News with a short film, or with a picture when that cannot be shown. The large button always closes it; the cross comes when the
/// film may be left.
/// </summary>
public class WhatsHotPopupView : View
{
    const string LockID = "WhatsHotPopupLockID";
    const string CLOSE = "CLOSE";
    const float BounceScaleDuration = 0.5f;
    const float CloseButtonFadeDuration = 1;
    const float LetsGoBounceDelay = 3;
    const float LetsGoBounceCooldown = 3;
    const int BounceVibrato = 2;
    static readonly Vector3 BounceSize = new(0.2f, 0.2f, 0.2f);

    [Authored]
    CUIButton? _popupButton;

    [Authored]
    CorvelVideoPlayer? _videoPlayer;

    [Authored]
    VideoResource? _videoResource;

    /// <summary>Stands in for the film.</summary>
    [Authored]
    SceneObject? _still;

    [Authored]
    Transform? _foreground;

    [Authored]
    List<CUIButton> _closeButtons = [];

    [Authored]
    CUIImage? _closeButtonImage;

    WhatsHotPopupConfiguration? _config;
    /// <summary>
    /// Turns true when the fade of the cross starts and is not reset, so a later fade does not take
    /// the right to close away again.
    /// </summary>
    bool _canClosePopup;
    /// <summary>
    /// Needs both a player and a resource, and falls to false when the player reports an error.
    /// </summary>
    bool _hasFilm;
    float _closeButtonFadeDelay;
    Tween? _bounceScaleTween;
    Tween? _closeButtonFadeTween;
    Tween? _buttonBounce;
    AutoTimer? _bounceTimer;

    /// <summary>The cafeteria keeps fingers off until the news are there, and again from their end until it goes on.</summary>
    internal static void Lock(bool locked) => CoreServices.Get<IInputService>()?.SetInputEnabled(!locked, LockID);

    protected override void OnWake()
    {
        base.OnWake();
        _hasFilm = _videoPlayer != null && _videoResource != null;
        if (_videoPlayer != null)
        {
            // Both handlers are attached before Prepare, so an early answer is not lost.
            _videoPlayer.PrepareCompleted += OnPrepareCompleted;
            _videoPlayer.ErrorReceived += OnErrorReceived;
            _videoPlayer.Prepare(_videoResource);
        }
        SetCloseButtonAlpha(0);
        _config = DataAsset.Create<WhatsHotPopupConfiguration>();
        _config.Load();
        _config.Updated += OnConfigUpdated;
        // Called directly as well, because the handler was attached after Load and would miss an
        // update raised there.
        Refresh();
    }

    void OnPrepareCompleted(VideoResource? resource)
    {
        // Detached first, so a further preparation does not start the film again.
        _videoPlayer!.PrepareCompleted -= OnPrepareCompleted;
        _videoPlayer.Play(resource);
    }

    /// <summary>There is nothing to wait for, and no sound that the music would disturb.</summary>
    void OnErrorReceived(VideoResource? resource, VideoPlayerErrorType error)
    {
        Log.Warning($"The film '{resource?.GetName()}' cannot be shown.", this);
        _hasFilm = false;
        Refresh();
        // Sound is paused on opening, so there is something to resume only from then on. If the
        // film fails earlier, PauseAudio finds _hasFilm false and leaves the sound alone.
        if (State == ViewStateId.Opened)
            AudioManager.Instance?.ResumeAll();
    }

    void OnConfigUpdated(DynamicConfiguration configuration) => Refresh();

    void Refresh()
    {
        _still.Live?.Active = !_hasFilm;
        if (_config == null)
            return;
        // The cross waits for the whole film when the configuration asks for it: a film of 12
        // seconds gives a delay of 12. Without a film there is no wait.
        _closeButtonFadeDelay =
            _hasFilm && _config.HasCloseButtonDelayPaid ? (float)CorvelVideoPlayer.GetDuration(_videoResource!.GetVideoClip()) : 0;
        FadeCloseButtonIn();
        if (_popupButton == null)
            return;
        // Refresh can run several times, and removing the handler first keeps one tap from closing
        // twice.
        _popupButton.Released -= OnPopupButtonReleased;
        _popupButton.Released += OnPopupButtonReleased;
    }

    // ---- opening and closing ----

    public override void OnViewOpened()
    {
        foreach (var button in _closeButtons)
            button.Released += OnCloseButtonReleased;
        PauseAudio();
        if (_foreground != null)
        {
            // Starts from nothing, so the pop-up grows to full size as it opens.
            _foreground.LocalScale = Vector3.Zero;
            _bounceScaleTween = Tweens.Scale(_foreground, 1, BounceScaleDuration).Ease(Ease.OutBack);
        }
        // Starts the fade over, so that the delay counts from opening and not from waking.
        FadeCloseButtonIn();
        _bounceTimer = new AutoTimer(LetsGoBounceDelay);
        _bounceTimer.Completed += OnBounceTimerCompleted;
        _bounceTimer.Start();
        // Ends the lock that the cafeteria state set before it triggered the pop-up.
        Lock(false);
        base.OnViewOpened();
    }

    public override void OnViewClosed()
    {
        _popupButton.Live?.Released -= OnPopupButtonReleased;
        foreach (var button in _closeButtons)
            button.Released -= OnCloseButtonReleased;
        _bounceScaleTween?.Kill();
        _closeButtonFadeTween?.Kill();
        ForgetConfiguration();
        Lock(true);
        base.OnViewClosed();
        AudioManager.Instance?.ResumeAll();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The bounce timer restarts itself, so it has to be disposed here or it would go on after
        // the view is gone.
        _bounceTimer?.Dispose();
        _buttonBounce?.Kill();
        ForgetConfiguration();
    }

    /// <summary>
    /// Runs on closing and again on destruction; the null check makes the second call harmless.
    /// </summary>
    void ForgetConfiguration()
    {
        if (_config == null)
            return;
        _config.Updated -= OnConfigUpdated;
        Destroy(_config);
        _config = null;
    }

    static void OnPopupButtonReleased(ICUIButton button) => Close();

    /// <summary>
    /// A tap on the cross counts only once its fade has begun, whereas the large button closes
    /// without this test.
    /// </summary>
    void OnCloseButtonReleased(ICUIButton button)
    {
        if (_canClosePopup)
            Close();
    }

    static void Close() => FlowManager.Present?.TriggerAction(CLOSE);

    // ---- looks and sound ----

    void SetCloseButtonAlpha(float alpha)
    {
        if (_closeButtonImage != null)
            _closeButtonImage.Color = _closeButtonImage.Color.WithAlpha(alpha);
    }

    /// <summary>
    /// Continues from the current alpha, so a restart at 0.4 fades from 0.4 to 1 without a jump.
    /// The tween runs even without an image, because its start is also what allows closing.
    /// </summary>
    void FadeCloseButtonIn()
    {
        _closeButtonFadeTween?.Kill();
        _closeButtonFadeTween = Tweens
            .Value(_closeButtonImage == null ? 0 : _closeButtonImage.Color.A, 1, CloseButtonFadeDuration, SetCloseButtonAlpha, this)
            .Delay(_closeButtonFadeDelay)
            .OnStart(() => _canClosePopup = true);
    }

    void OnBounceTimerCompleted(Corvel.Timing.ITimer timer)
    {
        // Restarted before the button is checked, so the rhythm goes on even if there is no button
        // to bounce.
        timer.Duration = LetsGoBounceCooldown;
        timer.Start();
        if (_popupButton == null)
            return;
        // Ends the previous pair first, so that two sequences do not work on the same scale. Two
        // bounces of 0.5 take 1, which fits into the cooldown of 3.
        _buttonBounce?.Kill(true);
        _buttonBounce = Tweens.Sequence(_popupButton).Append(Bounce()).Append(Bounce());
    }

    Tween Bounce() => Tweens.PunchScale(_popupButton!.Transform, BounceSize, BounceScaleDuration, BounceVibrato);

    /// <summary>Only the film is heard.</summary>
    void PauseAudio()
    {
        // With the still picture the game's music and sounds play on.
        if (!_hasFilm || AudioManager.Instance is not { } audio)
            return;
        audio.PauseUIMusic();
        audio.PauseUISFX();
        audio.PauseVOSFX();
        audio.PauseMusic();
    }
}
