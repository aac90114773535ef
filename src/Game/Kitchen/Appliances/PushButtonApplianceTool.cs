/*
 * Runs a try at a tool worked by one held button, as a state machine driven by OnFrame. Init takes
 * the dish and registers with the button, and OnNotify turns the button's messages into presses
 * and releases. Each frame then raises or lowers CompletionRatio, from which
 * OnCompletionRatioUpdated picks Normal, Ok, Failing or Fail through SetState. Success leads by
 * way of Finished and ChangeStep to End(true); Fail waits for its animation, then End(false)
 * leaves the tool in WaitingForReset until Reset. Observers are sent State values, ActionEvent.Tap
 * and a bool for the result.
 */
using Corvel.QZB.Hints;

namespace Corvel.QZB;

/// <summary>
/// One big button. Held, it heats; let go in the green the dish is done, too late it is spoiled. Ovens, freezers, grills
/// and the boiler only add how that looks and sounds.
/// </summary>
public class PushButtonApplianceTool : ApplianceTool, IChecked
{
    public enum State
    {
        Normal,
        Success,
        Failing,
        /// <summary>
        /// Spoiled: the button is off, and the fail animation runs out before End(false).
        /// </summary>
        Fail,
        /// <summary>
        /// OnFrame has no case for it, so the try stands still here until Reset.
        /// </summary>
        WaitingForReset,
        /// <summary>
        /// Waits for the spoken reaction, if voices are on, before the step may end.
        /// </summary>
        Finished,
        /// <summary>
        /// End(true) comes once in this state; the next Init finds it and resets the tool first.
        /// </summary>
        ChangeStep,
        Ok,
    }

    public enum ActionEvent
    {
        Tap,
    }

    public const float CupcakeRisingLengthInOkState = 0.7f;
    /// <summary>
    /// Held from empty, Ok begins after 0.6 / 0.25 = 2.4 s and Failing 1 s later at 0.85, so there
    /// is one second in which to let go.
    /// </summary>
    public const float CompletionRatioPerSecond = 0.25f;
    /// <summary>
    /// What a whole tap adds, including what was filled while the finger was down.
    /// </summary>
    public const float FillRatioOnTap = 0.2f;
    const float FillRatioOnTapInOk = 0.06f;
    /// <summary>
    /// Factor on the cooling in Ok: 0.25 * 0.35 = 0.0875 a second, so sinking from 0.85 to 0.6
    /// takes nearly 2.9 s instead of 1 s.
    /// </summary>
    const float CoolingInOk = 0.35f;

    /// <summary>
    /// Seconds without a new press after which a tap in Ok counts as letting go for good.
    /// </summary>
    [Authored]
    float _lastTapConfirmationDelay = 0.5f;

    /// <summary>
    /// Seconds; a press held no longer than this is a tap.
    /// </summary>
    [Authored]
    float _tapReleaseTimeThreshold = 0.2f;

    public ClipPlayer? m_FailAnimation;
    public ClipPlayer? m_InteriorAnimation;
    public ClipPlayer? m_OnButtonTappedAnimation;
    public MeshPainter? m_MiniCheckmark_On;
    public PushButtonApplianceToolMeter? m_Meter;
    public UIButton? m_ActivationButton;
    public Collider? m_DessertSpace;
    public Transform? m_DessertAnchor;
    public float m_OnButtonTappedAnimationSpeed = 4;

    [Authored]
    Hint? _touchHint;

    public SoundClip? m_CheckmarkSFX;
    public SoundClip? m_CompletionDecreaseSFX;
    public SoundClip? m_CompletionIncreaseSFX;
    public SoundClip? m_TimerLoopSFX;
    public SoundClip? m_FailSFX;
    public SoundClip[] m_CompletionIncrementalSFX = [];
    public string m_SuccessReactionVOPath = "";
    public string m_FailReactionVOPath = "";
    /// <summary>
    /// The state observers were last told, which OnFrame compares with the present one.
    /// </summary>
    protected State _lastProcessedState;
    protected bool _endCalled;
    bool _isButtonEnabled;
    protected bool _failSFXPlayed;
    protected bool _failVOPlayed;
    protected bool _isReactionVOCompleted;
    protected bool _checkmarkSFXPlayed;
    protected bool _wasTapped;
    /// <summary>
    /// The band the ratio was last in, which need not be the one whose clip sounds.
    /// </summary>
    protected int _sfxCurrentIndex;
    /// <summary>
    /// Seconds of the present press; UpdateCompletion adds to it, so time spent in Failing is not
    /// counted.
    /// </summary>
    protected float _consecutiveButtonDownLength;
    protected float _timeSinceLastTap;

    public State CurrentState { get; protected set; }
    public float CompletionRatio { get; protected set; }
    public RecipeItem? Dessert { get; protected set; }
    public bool IsButtonDown { get; protected set; }
    public float CupcakeRisingTime { get; protected set; }
    public Collider? DessertSpace => m_DessertSpace;
    public DishRack? Rack => m_DessertAnchor.Live?.Get<DishRack>();
    /// <summary>
    /// A derived tool must keep Ok below Failing and Failing below 1: the states are tested from
    /// the top down, and one without a range of its own would never be chosen.
    /// </summary>
    public virtual float FailStateStartThreshold => 0.85f;
    public virtual float OkStateStartThreshold => 0.6f;

    static AudioManager? Audio => AudioManager.Instance;

    protected static void Play(SoundClip? clip) => Audio?.PlaySFX(clip);

    protected static void Stop(SoundClip? clip)
    {
        if (clip != null)
            Audio?.StopSFX(clip);
    }

    protected static bool IsPlaying(SoundClip? clip) => clip != null && Audio is { } audio && audio.IsSFXPlaying(clip);

    static ClipState? First(ClipPlayer? player) => player.Live?.DefaultState;

    protected override void OnStart()
    {
        base.OnStart();
        SetRatio(0);
        _touchHint.Live?.ShowWhile(() => _isButtonEnabled && !IsButtonDown);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_ActivationButton = null;
    }

    /// <summary>
    /// Sets the ratio without sounds or a change of state, unlike ChangeCompletion, so the caller
    /// sees to the state itself.
    /// </summary>
    void SetRatio(float ratio)
    {
        CompletionRatio = ratio;
        UpdateMeter();
    }

    // ---- a try ----

    public virtual void Init(RecipeItem? dessert)
    {
        // In any other state the ratio and the state stay as they are.
        if (CurrentState == State.ChangeStep)
            Reset(); // an earlier step has ended with it
        Dessert = dessert;
        // End takes this off the button again and Reset has no such call, so a new try after a
        // spoiled one needs Init as well.
        m_ActivationButton.Live?.RegisterObserver(this);
        m_ActivationButton.Live?.TouchHandler?.AwaitsFinger = true;
        IsButtonDown = false;
        CupcakeRisingTime = 0;
        PreparePress();
        InitializeInteriorAnimation();
        EnableButton(true);
        ShowCheckmark(false);
    }

    /// <summary>The child goes back with the dish: what was seen of it in here goes too.</summary>
    public virtual void GiveDishBack() { }

    public override void Reset()
    {
        base.Reset();
        _consecutiveButtonDownLength = 0;
        _timeSinceLastTap = 0;
        _sfxCurrentIndex = 0;
        // Each of these lets something happen only once in a try, or tells of a tap that still
        // waits; left set, they would silence or end the next try.
        _wasTapped = _endCalled = _failSFXPlayed = _failVOPlayed = _isReactionVOCompleted = _checkmarkSFXPlayed = false;
        SetState(State.Normal);
        PreparePress();
        SetRatio(0);
        EnableButton(true);
        ShowCheckmark(false);
        // Below this only the fail animation is dealt with; what every tool needs belongs above
        // the return.
        if (m_FailAnimation == null)
            return;
        m_FailAnimation.Stop();
        m_FailAnimation.Owner.Active = false;
    }

    /// <summary>
    /// Rewinds the press animation, so that the next press plays it from its start at the authored
    /// speed.
    /// </summary>
    void PreparePress()
    {
        if (First(m_OnButtonTappedAnimation) is not { } press)
            return;
        m_OnButtonTappedAnimation!.Stop();
        press.Speed = m_OnButtonTappedAnimationSpeed;
        press.Time = 0;
    }

    void EnableButton(bool enabled)
    {
        _isButtonEnabled = enabled;
        m_ActivationButton.Live?.SetEnabled(enabled);
    }

    void ShowCheckmark(bool visible) => m_MiniCheckmark_On.Live?.Enabled = visible;

    /// <summary>
    /// World values are not kept: the child takes its place, turn and size from the anchor. Without
    /// an anchor it is left as it was.
    /// </summary>
    public void Anchor(Transform child)
    {
        if (m_DessertAnchor == null)
            return;
        child.Owner.MoveUnder(m_DessertAnchor.Owner, keepWorld: false);
        child.PlaceLocally(default, Quaternion.Identity);
        child.LocalScale = Vector3.One;
        child.Owner.Active = true;
    }

    // ---- the button ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (CurrentState == State.Success || !ReferenceEquals(subject, m_ActivationButton) || argument is not ButtonComponentState button)
            return;
        if (button == ButtonComponentState.ButtonDown)
            OnButtonDown();
        else if (
            IsButtonDown && button is ButtonComponentState.ButtonUp or ButtonComponentState.ButtonCancel or ButtonComponentState.ButtonFire
        )
        {
            // The release comes first and clears IsButtonDown, so a cancel that the next line may
            // report is not taken for a second release.
            OnButtonReleased();
            m_ActivationButton?.TouchHandler?.CancelAllTouches();
        }
    }

    public void OnButtonJustPressed() => m_OnButtonTappedAnimation?.Play();

    protected virtual void OnButtonDown()
    {
        // A new press calls off the wait that would have turned the last tap into a success.
        _wasTapped = false;
        if (IsButtonDown)
            return;
        OnButtonJustPressed();
        IsButtonDown = true;
    }

    /// <summary>
    /// Letting go in Failing spoils the dish, however short the press was. Otherwise a tap adds its
    /// share and waits to be confirmed, and the end of a longer press succeeds in Ok and only
    /// starts the cooling in Normal.
    /// </summary>
    protected virtual void OnButtonReleased()
    {
        float held = _consecutiveButtonDownLength;
        IsButtonDown = false;
        _consecutiveButtonDownLength = 0;
        _wasTapped = held <= _tapReleaseTimeThreshold;
        _timeSinceLastTap = 0;
        if (CurrentState == State.Failing)
            SetState(State.Fail);
        else if (_wasTapped)
        {
            // The held time has filled its part already, so only the rest is added: a tap of 0.1 s
            // in Normal got 0.025 and now gets 0.175, in all 0.2.
            IncreaseCompletion((CurrentState == State.Ok ? FillRatioOnTapInOk : FillRatioOnTap) - CompletionRatioPerSecond * held);
            NotifyObservers(ActionEvent.Tap);
        }
        else if (CurrentState == State.Ok)
            SetState(State.Success);
    }

    // ---- each frame ----

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        switch (CurrentState)
        {
            case State.Normal:
                NormalStateBehaviour();
                break;
            case State.Ok:
                UpdateCompletion();
                CupcakeRisingTime += Time.Delta;
                break;
            case State.Failing:
                CupcakeRisingTime -= Time.Delta;
                // It fills here with or without a finger on the button, so Failing does not cool
                // back to Ok. From 0.85 it is full after 0.6 s.
                IncreaseCompletion(Time.Delta * CompletionRatioPerSecond);
                break;
            case State.Fail:
                FailStateBehaviour();
                break;
            case State.Success:
                Succeed();
                break;
            case State.Finished:
                FinishedStateBehaviour();
                break;
            case State.ChangeStep:
                if (!_endCalled)
                    End(true);
                _endCalled = true;
                break;
        }
        // Told after the state has done its work, once for each change. A state that is entered
        // and left before this line is not told.
        if (CurrentState != _lastProcessedState)
            NotifyObservers(_lastProcessedState = CurrentState);
        UpdateInteriorAnimation();
        UpdateMeter();
    }

    protected virtual void NormalStateBehaviour()
    {
        UpdateCompletion();
        CupcakeRisingTime -= Time.Delta;
    }

    void UpdateCompletion()
    {
        if (!IsButtonDown)
        {
            DecreaseCompletion();
            StopTimerLoop();
            return;
        }
        _consecutiveButtonDownLength += Time.Delta;
        IncreaseCompletion(Time.Delta * CompletionRatioPerSecond);
        // Asked again because the increase may just have led to Fail, which stops the loop and
        // clears IsButtonDown; the loop would otherwise start anew after that.
        if (m_TimerLoopSFX != null && IsButtonDown)
            this.StartLoop(m_TimerLoopSFX.Name, m_TimerLoopSFX);
    }

    void StopTimerLoop()
    {
        if (m_TimerLoopSFX != null)
            this.StopLoop(m_TimerLoopSFX.Name);
    }

    protected virtual void IncreaseCompletion(float increase) => ChangeCompletion(increase);

    protected virtual void DecreaseCompletion() =>
        ChangeCompletion(-Time.Delta * CompletionRatioPerSecond * (CurrentState == State.Ok ? CoolingInOk : 1));

    void ChangeCompletion(float change)
    {
        CompletionRatio = Numbers.Clamp01(CompletionRatio + change);
        if (m_CompletionIncrementalSFX.Length > 0)
        {
            // With 4 clips a ratio of 0.6 gives band 2; a ratio of 1 would give 4 and is held at
            // 3.
            int band = Math.Clamp((int)(CompletionRatio * m_CompletionIncrementalSFX.Length), 0, m_CompletionIncrementalSFX.Length - 1);
            // If the old band's clip still sounds, the new one is left out. The index moves on all
            // the same, so it is not made up for later.
            if (band != _sfxCurrentIndex && !IsPlaying(m_CompletionIncrementalSFX[_sfxCurrentIndex]))
                Play(m_CompletionIncrementalSFX[band]);
            _sfxCurrentIndex = band;
        }
        else if (change > 0 && !IsPlaying(m_CompletionIncreaseSFX))
        {
            Stop(m_CompletionDecreaseSFX);
            Play(m_CompletionIncreaseSFX);
        }
        else if (change <= 0)
        {
            // The sound of sinking only takes over from that of rising, so a tool that lies idle
            // at 0 stays silent.
            if (IsPlaying(m_CompletionIncreaseSFX))
            {
                Stop(m_CompletionIncreaseSFX);
                Play(m_CompletionDecreaseSFX);
            }
            if (CompletionRatio == 0)
                Stop(m_CompletionDecreaseSFX);
        }
        OnCompletionRatioUpdated();
    }

    /// <summary>
    /// Runs on each change of the ratio, cooling included, and so also serves as the clock for a
    /// tap that waits to be confirmed.
    /// </summary>
    protected virtual void OnCompletionRatioUpdated()
    {
        SetState(
            CompletionRatio >= 1 ? State.Fail
            : CompletionRatio >= FailStateStartThreshold ? State.Failing
            : CompletionRatio >= OkStateStartThreshold ? State.Ok
            : State.Normal
        );
        if (!_wasTapped)
            return;
        CupcakeRisingTime = Numbers.Clamp01(CupcakeRisingTime);
        _timeSinceLastTap += Time.Delta;
        // A tap from 0.45 reaches 0.65 and cools by about 0.044 in the 0.5 s, which is still Ok,
        // so it succeeds. One that ends at 0.62 sinks below 0.6 first and does not.
        if (_timeSinceLastTap < _lastTapConfirmationDelay || CurrentState != State.Ok)
            return;
        _wasTapped = false;
        SetState(State.Success);
    }

    // ---- states ----

    protected virtual void SetState(State state)
    {
        CurrentState = state;
        switch (state)
        {
            case State.Normal:
                ShowCheckmark(false);
                break;
            case State.Failing:
                OnFailingState();
                break;
            case State.Success:
            case State.Fail:
                Stop(m_CompletionIncreaseSFX);
                Stop(m_CompletionDecreaseSFX);
                StopTimerLoop();
                EnableButton(false);
                if (state == State.Success)
                    break;
                // Cleared before the touches are cancelled, so that OnNotify does not treat a
                // reported cancel as a release.
                IsButtonDown = false;
                m_ActivationButton.Live?.TouchHandler?.CancelAllTouches(); // who still holds it would spoil the next dish as well
                PlayFailAnimation();
                PreparePress();
                break;
            case State.Ok:
                ShowCheckmark(true);
                if (!_checkmarkSFXPlayed)
                    Play(m_CheckmarkSFX);
                _checkmarkSFXPlayed = true;
                break;
        }
    }

    /// <summary>Food hears how hot it gets, also from the last tap, but not that it cools.</summary>
    protected void TellFood()
    {
        // The && binds first: while held it sends even at 0, after a tap only above 0.
        if (IsButtonDown || _wasTapped && CompletionRatio > 0)
            CookableRatioUpdate.Send(
                CompletionRatio,
                CompletionRatio >= OkStateStartThreshold,
                CompletionRatio >= FailStateStartThreshold,
                OkStateStartThreshold
            );
    }

    protected virtual void OnFailingState() => ShowCheckmark(false);

    protected virtual void PlayFailAnimation()
    {
        if (m_FailAnimation == null)
            return;
        m_FailAnimation.Owner.Active = true;
        m_FailAnimation.Play();
    }

    protected virtual void FailStateBehaviour()
    {
        if (m_FailAnimation == null || !m_FailAnimation.IsPlaying())
            End(false);
    }

    void Succeed()
    {
        // Leaves Success at once, so the voice is started a single time.
        SetState(State.Finished);
        StopTimerLoop();
        BakingAudioManager.Instance.PlayBakingVOSFX(m_SuccessReactionVOPath, () => _isReactionVOCompleted = true);
    }

    protected virtual void FinishedStateBehaviour()
    {
        _isReactionVOCompleted |= BakingVOController.Instance.CanPlayVO; // a sentence that another one replaces never tells of its end
        // Without an audio manager or with voices off there is nothing to wait for, and the step
        // changes at once.
        if (Audio is { IsVOEnabled: true } && !_isReactionVOCompleted)
            return;
        SetState(State.ChangeStep);
        // Lets OnFrame call End(true) in the next frame, after observers have been told of
        // ChangeStep.
        _endCalled = false;
    }

    /// <summary>
    /// Observers get the result before a failed try is set to WaitingForReset. Reset must therefore
    /// come after this has returned, or the last line would overwrite its Normal.
    /// </summary>
    protected void End(bool hasSucceeded)
    {
        m_InteriorAnimation.Live?.Stop();
        m_ActivationButton.Live?.UnregisterObserver(this);
        NotifyObservers(hasSucceeded);
        Stop(m_CompletionIncreaseSFX);
        if (hasSucceeded)
            return;
        // The flags are open to derived tools, so one that plays the sound or the voice earlier
        // can keep it from coming twice.
        if (!_failSFXPlayed)
            Play(m_FailSFX);
        if (!_failVOPlayed)
            BakingAudioManager.Instance.PlayBakingVOSFX(m_FailReactionVOPath);
        _failSFXPlayed = _failVOPlayed = true;
        SetState(State.WaitingForReset);
    }

    // ---- how it looks ----

    protected virtual void InitializeInteriorAnimation()
    {
        if (m_InteriorAnimation == null)
            return;
        m_InteriorAnimation.Owner.Active = true;
        m_InteriorAnimation.Play();
        // At speed 0 the clip does not run by itself; UpdateInteriorAnimation moves it, so a ratio
        // of 0.5 shows the middle of the clip, and cooling runs it backwards.
        First(m_InteriorAnimation)?.Speed = 0;
    }

    protected virtual void UpdateInteriorAnimation()
    {
        if (First(m_InteriorAnimation) is { } clip)
            clip.Time = clip.Length * CompletionRatio;
    }

    protected virtual void UpdateMeter() => m_Meter.Live?.CompletionRatio = CompletionRatio;

    IEnumerable<string> IChecked.FindFaults() =>
        ((string[])[m_SuccessReactionVOPath, m_FailReactionVOPath]).SelectMany(VoiceFiles.FindFaults);
}
