/*
 * Holds the rules of blending as a state machine that subclasses drive through OnBlend,
 * OnStopBlend and Accelerate. OnFrame adds up the time and moves BLENDING on to BLENDING_ENOUGH,
 * where letting go means SUCCESS and going on means FAILED. After a failure it waits for the
 * explosion clip, then for a short timer and the flash, and returns to IDLE. Observers hear of
 * displaying, blending, success, failure and recovery. EnableAppliance(true) must come before the
 * child may blend, since it finds the jar and loads the durations.
 */
using Corvel.Colors;
using Corvel.Configurations;

namespace Corvel.QZB;

/// <summary>Blend long enough and stop: done. Go on: the lid flies off, and the child tries again.</summary>
public abstract class BlenderBase : ApplianceTool
{
    public enum eState
    {
        IDLE,
        BLENDING,
        BLENDING_ENOUGH,
        SUCCESS,
        WAITING_FOR_RESET,
        FAILED,
    }

    public const string SHAKING_SFX_TAG = "shaking";
    public const string EXPLOSION_ANIMATION_NAME = "explosion";
    const string BlendingTag = "Blender";
    public const float BLENDER_MAX_SPEED = 1;
    /// <summary>
    /// The share of the remaining gap closed per frame: from 0 towards 1 the speed goes to 0.025,
    /// then to about 0.049.
    /// </summary>
    public const float ACCERATING_LOW_PASS_FILTER_FACTOR = 0.025f;
    public const float DECCERATING_LOW_PASS_FILTER_FACTOR = 1f / 30;
    public const float BLENDER_CAP_POP_DURATION = 0.5f;
    public const float SHAKE_AMPLITUDE_MODIFIER = 5;
    public const float SHAKE_SPEED_MODIFIER = 50;
    const float LidHop = 26;
    const float LidSpeed = 23;
    public const float TIME_BETWEEN_FAIL_AND_RESET = 0.5f;

    public Transform? m_BlenderAnchor;
    public Transform? m_CapAnchor;
    public SceneObject? m_BlenderCap;
    public ClipPlayer? m_ExplosionAnimation;
    public string m_ExplosionAnimationName = EXPLOSION_ANIMATION_NAME;
    public SoundClip? m_ExplosionSFX;
    public SoundClip? m_ShakingSFX;
    public SoundClip? m_LoopSFXBlendStart;
    public SoundClip? m_LoopSFXBlendLoop;
    public SoundClip? m_LoopSFXBlendEnd;
    /// <summary>
    /// Must be above 0, because OnFrame counts down a positive timer only and the recovery hangs on
    /// it.
    /// </summary>
    public float m_TimeBetweenFailAndReset = TIME_BETWEEN_FAIL_AND_RESET;
    public BakingFlash? m_FlashAnimation;
    public HintAnimation? m_InactivityHint;

    /// <summary>Where the lid lies when the jar is gone.</summary>
    [Authored]
    Transform? _lidRest;

    /// <summary>Shines as long as it is just right.</summary>
    [Authored]
    SceneObject? _enoughMark;

    [Authored]
    SoundClip? _enoughSFX;

    /// <summary>
    /// Adds up over several presses until Reset; the view overwrites it to carry time over from
    /// another blender.
    /// </summary>
    [NotAuthored]
    public float m_BlendTimer;

    protected float m_BlendDuration;
    protected float m_BlendTimeOut;
    protected float m_BlendingSpeed;
    protected float m_ResetTimer;
    protected eState m_CurrentState;
    /// <summary>
    /// The place Reset returns to after the shaking.
    /// </summary>
    protected Vector3 m_InitialPosition;
    protected BlenderContentController? m_BlenderController;
    bool _isEnabled;

    public eState CurrentState => m_CurrentState;
    protected bool IsBlending => m_CurrentState is eState.BLENDING or eState.BLENDING_ENOUGH;

    /// <summary>Whether the child could run it now.</summary>
    protected bool IsHandAwaited() => _isEnabled && m_CurrentState == eState.IDLE;

    protected override void OnWake() => m_InitialPosition = Transform.Position;

    protected override void OnStart()
    {
        base.OnStart();
        m_InactivityHint.Live?.ShowWhile(IsHandAwaited);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_BlenderController = null;
        m_ExplosionAnimation = null;
        m_BlenderCap = null;
        m_FlashAnimation = null;
        m_InactivityHint = null;
    }

    public override void OnItemDisplayed()
    {
        base.OnItemDisplayed();
        // Being displayed may have moved the blender, so its resting place is taken again.
        m_InitialPosition = Transform.Position;
        NotifyObservers(m_CurrentState);
    }

    public override void EnableAppliance(bool enable)
    {
        base.EnableAppliance(enable);
        _isEnabled = enable;
        // The jar is looked up before Reset, because Durations may ask it for a shorter blending
        // time.
        string id = RecipeManager.Instance.GetCurrentRecipeStep()?.RecipeStepBowl() ?? "";
        if (id.Length == 0)
            Log.Error("Bowl ID is invalid.", this);
        else if (
            RecipeManager.Instance.BowlsInRecipe?.GetValueOrDefault(id) is GenericBowl
            {
                BowlContentController: BlenderContentController jar
            }
        )
            m_BlenderController = jar;
        // Disabling keeps state and timer as they are; OnBlendFailed therefore calls Reset itself.
        if (enable)
            Reset();
    }

    public override void Reset()
    {
        base.Reset();
        // Set without notifying, and before OnResetAppliance, so an OnStopBlend called from there
        // finds no blending to finish.
        m_CurrentState = eState.IDLE;
        m_BlendingSpeed = 0;
        m_BlendTimer = 0;
        m_ResetTimer = 0;
        Transform.Position = m_InitialPosition;
        _enoughMark.Live?.Active = false;
        if (m_ExplosionAnimation != null)
        {
            m_ExplosionAnimation.Stop();
            m_ExplosionAnimation.Owner.Active = false;
        }
        OnResetAppliance();
        (m_BlendDuration, m_BlendTimeOut) = Durations();
    }

    protected virtual void OnResetAppliance() { }

    /// <summary>Seconds until it is enough, and until it is too much.</summary>
    protected abstract (float Enough, float TooMuch) Durations();

    /// <summary>
    /// The fallback also serves when there is no configuration manager.
    /// </summary>
    protected static float Configured(string key, float otherwise) =>
        ConfigurationManager.Present?.GetFloatValue(key, otherwise) ?? otherwise;

    /// <summary>
    /// Null unless the jar asks for a shorter time, so that callers can fall back with ??.
    /// </summary>
    protected float? LowerDuration =>
        m_BlenderController is { IsDestroyed: false, LowerBlendDurationOverride: true } jar ? jar.LowerBlenderDurationAmount : null;

    // ---- time ----

    protected override void OnFrame()
    {
        // Leaving here freezes blending time, shaking and the reset timer alike during a pause.
        if (PauseManager.Instance.IsPaused)
            return;
        if (IsBlending)
            m_BlendTimer += Time.Delta;
        if (m_CurrentState == eState.BLENDING_ENOUGH)
            Shake();
        // Loses a thirtieth of its speed per frame, so the contents run down after letting go
        // instead of stopping dead.
        if (m_CurrentState is eState.IDLE or eState.SUCCESS)
            m_BlendingSpeed -= m_BlendingSpeed * DECCERATING_LOW_PASS_FILTER_FACTOR;
        // One change of state per frame at most: even a long frame that passes both limits goes
        // through BLENDING_ENOUGH before it can fail in a later one.
        if (m_CurrentState == eState.BLENDING && m_BlendTimer >= m_BlendDuration)
            OnBlendEnough();
        else if (m_CurrentState == eState.BLENDING_ENOUGH && m_BlendTimer >= m_BlendTimeOut)
            OnBlendFailed();
        else if (
            m_CurrentState == eState.FAILED
            && (m_ExplosionAnimation == null || !m_ExplosionAnimation.IsPlaying(m_ExplosionAnimationName))
        )
            OnExplosionEnded();
        // Still runs in IDLE and SUCCESS while speed is left, which shows the contents slowing
        // down.
        if (m_BlendingSpeed > 0 && m_CurrentState != eState.FAILED)
            UpdateBlenderAnimation();
        if (m_ResetTimer > 0 && (m_ResetTimer -= Time.Delta) <= 0)
            BlenderReset();
    }

    protected void Accelerate(float to)
    {
        if (IsBlending)
            m_BlendingSpeed += (to - m_BlendingSpeed) * ACCERATING_LOW_PASS_FILTER_FACTOR;
    }

    protected void Shake()
    {
        // Grows from 0 to 1 between enough and too much. With limits of 4.5 and 8 seconds it is
        // 0.5 at 6.25, so the shake reaches 2.5 units and the lid hops up to 13. The second limit
        // has to be above the first.
        float over = (m_BlendTimer - m_BlendDuration) / (m_BlendTimeOut - m_BlendDuration);
        Transform.Position = Transform.Position.WithX(MathF.Sin(SHAKE_SPEED_MODIFIER * m_BlendTimer) * SHAKE_AMPLITUDE_MODIFIER * over);
        LiftLid(MathF.Abs(MathF.Sin(LidSpeed * m_BlendTimer)) * LidHop * over); // a child sees what is going to fly off
    }

    void LiftLid(float height)
    {
        // Measured from the anchor and not from where the lid is now, so hops do not add up and a
        // height of 0 sets it down.
        if (m_BlenderCap is { IsDestroyed: false } lid && m_CapAnchor is { IsDestroyed: false } place)
            lid.Transform.Position = place.Position + new Vector3(0, height);
    }

    /// <summary>The jar goes, and the lid comes down on the blender.</summary>
    public void KeepLid(float seconds)
    {
        if (m_BlenderCap is not { IsDestroyed: false } lid || _lidRest is not { IsDestroyed: false } place)
            return;
        // A movement still running on the lid would pull against the new one.
        Tweens.Kill(lid.Transform);
        // Depth is taken over at once, so the glide itself changes X and Y alone. Both are local
        // positions, so lid and resting place need the same parent to meet.
        lid.Transform.LocalPosition = lid.Transform.LocalPosition.WithZ(place.LocalPosition.Z);
        Tweens.MoveLocally(lid.Transform, place.LocalPosition, seconds).Ease(Ease.InBack).With(lid);
    }

    protected virtual void UpdateBlenderAnimation() => OnUpdateBlenderAnimation();

    protected virtual void OnUpdateBlenderAnimation() =>
        m_BlenderController.Live?.UpdateBlendingAnimation(m_BlendingSpeed, m_BlendTimer, m_BlendDuration);

    // ---- what the child does ----

    public virtual void OnBlend()
    {
        if (m_CurrentState != eState.IDLE)
            return;
        m_CurrentState = eState.BLENDING;
        NotifyObservers(m_CurrentState);
        this.StartLoop(BlendingTag, m_LoopSFXBlendStart, m_LoopSFXBlendLoop, m_LoopSFXBlendEnd);
    }

    public virtual void OnStopBlend()
    {
        // Letting go early keeps the timer: after 2 of 4.5 seconds, another 2.5 are enough. In
        // other states just the sound is stopped.
        if (m_CurrentState == eState.BLENDING_ENOUGH)
            OnBlendSuccess();
        else if (m_CurrentState == eState.BLENDING)
            m_CurrentState = eState.IDLE;
        this.StopLoop(BlendingTag);
    }

    protected virtual void OnBlendEnough()
    {
        m_CurrentState = eState.BLENDING_ENOUGH;
        if (_enoughMark != null)
            Moves.Pop(_enoughMark);
        AudioManager.Instance?.PlaySFX(_enoughSFX);
        // Runs alongside the blending loop under its own tag, so either can be stopped without the
        // other.
        this.StartLoop(SHAKING_SFX_TAG, m_ShakingSFX);
    }

    protected virtual void OnBlendSuccess()
    {
        this.StopLoop(SHAKING_SFX_TAG, fadeOut: true);
        // The lid may be in the middle of a hop when the child lets go.
        LiftLid(0);
        _enoughMark.Live?.Active = false;
        m_CurrentState = eState.SUCCESS;
        NotifyObservers(m_CurrentState);
    }

    // ---- too much ----

    protected virtual void OnBlendFailed()
    {
        EnableAppliance(false);
        Reset();
        // Set after Reset, which would otherwise turn it back to IDLE. The explosion comes later
        // too, because Reset stops its clip and hides it.
        m_CurrentState = eState.FAILED;
        PlayBlendingExplosionAnimation();
        m_BlenderController.Live?.PlayEndBlenderAnimation();
        OnBlendingFailed();
        this.StopLoop(SHAKING_SFX_TAG, fadeOut: true);
        AudioManager.Instance?.PlaySFX(m_ExplosionSFX);
        this.StopLoop(BlendingTag);
        // Notified last, when timer, clip and sounds are already in their failed state.
        NotifyObservers(m_CurrentState);
    }

    protected virtual void OnBlendingFailed() => m_BlenderController.Live?.StopAnimatedLayers();

    void PlayBlendingExplosionAnimation()
    {
        if (m_ExplosionAnimation != null)
        {
            m_ExplosionAnimation.Owner.Active = true;
            // The average tint of the contents comes first, then a colour fixed by the jar; with
            // neither, the splashes keep their own colours.
            if (m_BlenderController is { IsDestroyed: false } jar)
                if (jar.UseContentExplosionColor && jar.Get<Bowl>() is { } bowl)
                    SetForcedExplosionColor(bowl.GetAverageTint());
                else if (jar.ForceExplosionColor)
                    SetForcedExplosionColor(jar.ExplosionColor);
            m_ExplosionAnimation.Play(m_ExplosionAnimationName);
        }
        if (m_BlenderCap == null)
            return;
        var lid = m_BlenderCap.Transform;
        // Used as the Y to fly to, not as a distance: a lid 100 high and a view of 1080 pixels
        // give 640.
        float height =
            (lid.Get<Renderer>()?.Bounds.Size.Y ?? 0)
            + (CameraManager.Instance.MainCamera is { IsDestroyed: false } camera ? camera.PixelHeight : Window.Height) / 2;
        lid.LocalEuler = default;
        lid.LocalScale = Vector3.One;
        Tweens.Move(lid, lid.Position.WithY(height), BLENDER_CAP_POP_DURATION).Ease(Ease.Linear).With(lid);
    }

    /// <summary>Splashes of one colour, each a little lighter or darker.</summary>
    protected virtual void SetForcedExplosionColor(Color color)
    {
        // Needs the explosion clip to be there, as it is where PlayBlendingExplosionAnimation
        // calls this. An amount of 0.1 darkens by 0.1, and -0.1 lightens by 0.1.
        foreach (var painter in m_ExplosionAnimation!.GetAllInChildren<Renderer>(true))
            if (painter.OwnMaterial is { } material)
                material.Color = Random.Range(-0.25f, 0.25f) is var amount && amount >= 0 ? color.Darken(amount) : color.Lighten(-amount);
    }

    protected virtual void OnExplosionEnded()
    {
        // Leaving FAILED keeps OnFrame from coming here again and starting the timer anew in every
        // frame.
        m_CurrentState = eState.WAITING_FOR_RESET;
        m_ResetTimer = m_TimeBetweenFailAndReset;
    }

    protected virtual void BlenderReset()
    {
        // With a flash, the recovery waits for its callback; without one it happens at once.
        if (m_FlashAnimation != null)
            m_FlashAnimation.Play(OnBlendingSequenceComplete, null);
        else
            OnBlendingSequenceComplete();
    }

    protected virtual void OnBlendingSequenceComplete()
    {
        m_CurrentState = eState.IDLE;
        // This IDLE makes the view mount jar and lid again; the blender stays disabled until the
        // view enables it at the end of that.
        NotifyObservers(m_CurrentState);
        OnBlenderReset();
    }

    protected virtual void OnBlenderReset() => m_BlenderController.Live?.ResetBlendingStep();
}
