/*
 * Carries the mixing tool between the scene and the bowl, and stands between tool and view: it
 * reacts to the tool's events with movement, sound, shaking and explosion, then passes them on.
 * Init records the starting state and must come before MoveToolToBowl, which glides the tool above
 * the mixture and then down into it. Only there is the tool enabled and given its mixture and
 * focal point. After an explosion OnFrame waits, restores the recorded state and sends the tool
 * through the same descent again. RemoveToolFromBowl leads the way out and ends with
 * MixingToolRemoved.
 */
namespace Corvel.QZB;

/// <summary>Brings the tool into the bowl and out again, and lets the bowl answer to the stirring.</summary>
public class MixingToolController : SubjectObserver
{
    /// <summary>
    /// One set of events serves both hops, from tool to controller and from controller to view.
    /// Reset, MixingToolReady, MixingToolReadyToExit and MixingToolRemoved start here in the
    /// controller.
    /// </summary>
    public enum eMixingEvent
    {
        Reset,
        MixingToolReady,
        MixingBegan,
        Mixing,
        MixingEnd,
        MixingStopped,
        MixingFinished,
        MixingExplosion,
        MixingToolReadyToExit,
        MixingToolRemoved,
        MixingExit,
    }

    public const float TOOL_MOVEMENT_VELOCITY = 650;
    public const float TOOL_ROTATION_VELOCITY = 25;
    public const float MIXING_TOOL_START_ANGLE = -15;
    public const float TIME_BETWEEN_FAIL_AND_RESET = 0.5f;
    public const float SHAKE_AMPLITUDE_MODIFIER = 20;
    public const float SHAKE_SPEED_MODIFIER = 50;
    public const string EXPLOSION_ANIMATION_NAME = "explosion";

    public float m_ToolMovementVelocity = TOOL_MOVEMENT_VELOCITY;
    /// <summary>
    /// Init copies it to the tool when set. It also turns on the shaking and keeps the view from
    /// showing its checkmark at completion.
    /// </summary>
    public bool m_ExplosionOnFail;
    public ClipPlayer? m_ExplosionAnimation;
    public SoundClip? m_ExplosionSFX;
    public SoundClip? m_MixingSFX;
    public float m_TimeBetweenFailAndReset = TIME_BETWEEN_FAIL_AND_RESET;
    public BakingFlash? m_FlashAnimation;
    public SoundClip[] m_RandomSFX = [];
    protected string m_ExplosionAnimationName = EXPLOSION_ANIMATION_NAME;
    protected MixingTool? m_MixingTool;
    protected Bowl? m_Bowl;
    protected MixingSceneSetup? m_SceneSetup;
    protected ScalableMixture? m_Mixture;
    /// <summary>
    /// Set when an explosion's mixture has been restored and cleared by the next explosion. It
    /// decides whether fingers already on the bowl are offered to the tool.
    /// </summary>
    protected bool m_IsMixtureReset;
    protected bool m_IsExploding;
    /// <summary>
    /// True while a random sound is under way; the calls on each movement start no second one over
    /// it.
    /// </summary>
    protected bool m_PlayingRandomSFX;
    float m_ReplayabilityResetTimer;
    Vector3 m_InitialBowlPosition;
    Vector3 m_InitialMixedPowderLocalScale;
    (bool IsMixed, float Ratio) _liquidAtStart;
    (bool IsMixed, float Ratio) _powderAtStart;
    (bool IsMixed, float Ratio) _mixedPowderAtStart;

    public float MixingRatio => m_MixingTool == null ? 0 : m_MixingTool.MixedRatio;
    public bool Exploding => m_IsExploding;

    protected override void OnWake()
    {
        m_Bowl = Get<Bowl>();
        m_Mixture = m_Bowl?.BowlContentController?.CurrentBowlContent as ScalableMixture;
        m_ExplosionAnimation.Live?.Owner.Active = false;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_MixingTool.Live?.UnregisterObserver(this);
        // Has to run before m_MixingTool is cleared, as it finds the tween through that field.
        StopTween();
        m_MixingTool = null;
        m_Bowl = null;
        m_SceneSetup = null;
        m_Mixture = null;
        m_ExplosionAnimation = null;
        m_FlashAnimation = null;
    }

    // ---- in and out ----

    static (bool, float) Remember(Volume? volume) => volume == null ? default : (volume.IsMixedVolume, volume.Ratio);

    static void Restore(Volume? volume, (bool IsMixed, float Ratio) was)
    {
        if (volume == null)
            return;
        (volume.IsMixedVolume, volume.Ratio) = was;
        // Settled after both values are back, so it works from the restored state.
        volume.Settle();
    }

    /// <summary>
    /// Records bowl position and volumes before any stirring with this tool; Shake and ResetMixture
    /// work from these values. They are recorded even when no tool is given.
    /// </summary>
    public virtual void Init(MixingTool? tool)
    {
        if (m_Bowl != null)
            m_InitialBowlPosition = m_Bowl.Transform.Position;
        if (m_Mixture != null)
        {
            _liquidAtStart = Remember(m_Mixture.m_LiquidVolume);
            _powderAtStart = Remember(m_Mixture.m_PowderVolume);
            _mixedPowderAtStart = Remember(m_Mixture.m_MixedPowderVolume);
            m_InitialMixedPowderLocalScale = m_Mixture.m_MixedPowderVolume?.m_Volume?.LocalScale ?? Vector3.One;
        }
        if (tool == null)
            return;
        // Also covers the same tool being passed twice, which would otherwise be registered a
        // second time.
        m_MixingTool.Live?.UnregisterObserver(this);
        m_MixingTool = tool;
        if (m_ExplosionOnFail)
            tool.ExplosionOnFail = true;
        tool.RegisterObserver(this);
    }

    public virtual void MoveToolToBowl(MixingSceneSetup? sceneSetup)
    {
        m_SceneSetup = sceneSetup;
        PositionToolToBowlTop();
    }

    Tween Glide(Vector3 to, Action done)
    {
        // Ends a glide still under way, so two movements do not pull at the same tool.
        StopTween();
        var tool = m_MixingTool!.Transform;
        return Tweens.Move(tool, to, m_ToolMovementVelocity).BySpeed(m_ToolMovementVelocity).Ease(Ease.InOutQuad).With(tool).Done(done);
    }

    public virtual void StopTween()
    {
        if (m_MixingTool != null)
            Tweens.Kill(m_MixingTool.Transform);
    }

    protected virtual void PositionToolToBowlTop()
    {
        if (m_MixingTool == null || m_Mixture == null)
            return;
        // Raised by the tool's height extent as well as its offset, which brings the tool in from
        // above the mixture.
        var above =
            m_Mixture.Transform.Position
            + new Vector3(m_MixingTool.m_MixingOffset.X, m_MixingTool.m_MixingOffset.Y + BakingUtils.GetHeightExtent(m_MixingTool.Owner));
        Glide(m_Bowl?.m_AddIngredientAnchor is { } anchor ? above.WithZ(anchor.Position.Z) : above, OnToolPositionnedOverMixture);
    }

    protected virtual void OnToolPositionnedOverMixture()
    {
        var tool = m_MixingTool!;
        if (tool.m_UseFading && m_SceneSetup?.m_MixToolFadeAnchor is { IsDestroyed: false } surface)
        {
            // Placed before the tool receives it, because the tool starts clipping against the
            // anchor in the next late frame.
            surface.Position = GetMixingToolFadeAnchorDestinationInBowl(tool);
            tool.AssetFadeAnchor = surface;
        }
        // Set at the start of the descent, so that closing the step from here on lifts the tool
        // out properly.
        tool.IsInsideBowl = true;
        // Started before the turn below, since Glide first kills the tweens on this transform.
        Glide(GetMixingToolDestinationInBowl(), () => OnToolPositionnedInMixture(tool.Owner));
        if (tool is not AutomaticMixingTool)
            Tweens
                .TurnLocally(tool.Transform, tool.Transform.LocalEuler.WithZ(MIXING_TOOL_START_ANGLE), TOOL_ROTATION_VELOCITY)
                .BySpeed(TOOL_ROTATION_VELOCITY)
                .Ease(Ease.InOutQuad)
                .With(tool.Transform);
    }

    /// <summary>
    /// The heap of the higher volume, liquid or mixed powder, if there is one; otherwise the
    /// mixture itself.
    /// </summary>
    Transform Surface =>
        m_Mixture!.GetHighestContentVolumeBetweenLiquidAndMixedPowder() is { m_Volume: { IsDestroyed: false } heap }
            ? heap
            : m_Mixture.Transform;

    protected virtual Vector3 GetMixingToolDestinationInBowl() => Surface.Position + new Vector3(0, 0, m_MixingTool!.m_MixingOffset.Z);

    protected virtual Vector3 GetMixingToolFadeAnchorDestinationInBowl(MixingTool tool)
    {
        float height = tool.m_FadingStartAnchor == null ? 0 : tool.m_FadingStartAnchor.Position.Y - tool.ToolBottomPosition().Y;
        // Lowers the anchor by the part that is not filled. With a ratio of 0.25, a height of 40
        // and a Y offset of 20 it lies 0.75 * 60 = 45 below the surface; at a ratio of 1 it is
        // level with it.
        return Surface.Position
            + new Vector3(
                tool.m_MixingOffset.X,
                -(1 - m_Mixture!.GetHighestRatioBetweenLiquidAndMixedPowder()) * (height + tool.m_MixingOffset.Y),
                tool.m_MixingOffset.Z
            );
    }

    protected virtual void OnToolPositionnedInMixture(SceneObject toolObject)
    {
        m_MixingTool!.EnableAppliance(true);
        NotifyObservers(eMixingEvent.MixingToolReady);
        // Must precede FocalPoint, whose setter reads the mixture to find how far the tool may
        // move.
        m_MixingTool.ScalableMixture = m_Mixture;
        m_MixingTool.FocalPoint = Surface;
        toolObject.MoveUnder(m_Mixture!.GetHighestContentVolumeBetweenLiquidAndMixedPowder()?.Owner ?? m_Mixture.Owner);
        // Who circles there already stirs from now on; after a splash the hand begins anew.
        if (!m_IsMixtureReset && m_MixingTool.m_TouchableObject is { } handle && m_Bowl is { } bowl)
            TouchManager.Instance.OfferIdleFingers(handle.Owner, evt => IdleTouches.IsOn(bowl, TouchPoints.Of(evt)));
    }

    public virtual void RemoveToolFromBowl()
    {
        if (m_MixingTool == null)
            return;
        var tool = m_MixingTool;
        // Taken out from under the mixture's volume, so that changes to the volume no longer carry
        // the tool along.
        tool.Owner.MoveUnder(null);
        var away = tool.Transform.Position + new Vector3(tool.m_MixingOffset.X, tool.m_MixingOffset.Y);
        Glide(m_SceneSetup?.m_MixToolStartAnchor is { IsDestroyed: false } start ? away.WithZ(start.Position.Z) : away, () =>
            OnToolRemovedFromBowl(tool.Owner)
        );
    }

    protected virtual void OnToolRemovedFromBowl(SceneObject toolObject)
    {
        m_MixingTool!.IsInsideBowl = false; // first: the step closes on hearing of it
        // MixingToolRemoved is what lets the view run its base closing sequence; a tool already
        // marked as hiding does not send it.
        if (!m_MixingTool.MarkedAsHiding)
            NotifyObservers(eMixingEvent.MixingToolRemoved);
    }

    public virtual void UnloadMixingTool()
    {
        Destroy(m_MixingTool.Live?.Owner);
        m_MixingTool = null;
    }

    // ---- stirring ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not MixingTool || argument is not eMixingEvent what)
            return;
        // The controller reacts first and forwards the event at the end, so the view finds fields
        // such as Exploding up to date.
        if (what == eMixingEvent.Mixing)
            OnMixing();
        else if (what == eMixingEvent.MixingEnd)
            OnMixingEnd();
        else
        {
            // The tool repeats MixingFinished with each movement past completion, and that
            // repetition is what keeps the bowl shaking.
            if (what == eMixingEvent.MixingFinished && m_ExplosionOnFail)
                Shake();
            else if (what == eMixingEvent.MixingExplosion)
                Explode();
            else if (what == eMixingEvent.MixingExit)
            {
                StopRandomSFX();
                // A tool not yet inside merely has its glide stopped. One that is inside travels
                // out, and the view hears of it at the end.
                if (m_MixingTool is { IsInsideBowl: true })
                    RemoveToolFromBowl();
                else
                    StopTween();
            }
            // Stirring past completion goes on, so MixingFinished leaves the sound running;
            // MixingBegan and MixingStopped silence it.
            if (what is not (eMixingEvent.MixingFinished or eMixingEvent.MixingExplosion or eMixingEvent.MixingExit))
                StopMixingSound();
        }
        NotifyObservers(argument);
    }

    void OnMixing()
    {
        m_Bowl?.BowlContentController?.OnMixingAction(MixingRatio);
        if (m_MixingTool is { m_UseFading: true })
            UpdateFadeAnchorOnTool();
        AudioManager.Instance?.PlaySFXUnlessHeard(m_MixingSFX);
        if (m_MixingTool is { IsHandMoving: true })
            PlayRandomSFX();
    }

    void OnMixingEnd()
    {
        // No speed and no turn bring the mixture to rest, while the ratio reached so far is kept.
        m_Mixture.Live?.Mix(0, 0, MixingRatio);
        // At a ratio of 1 letting go leads on to the next step; below that the tool stays in the
        // bowl for another touch.
        NotifyObservers(MixingRatio >= 1 ? eMixingEvent.MixingToolReadyToExit : eMixingEvent.MixingEnd);
        StopMixingSound();
    }

    void StopMixingSound()
    {
        if (m_MixingSFX != null)
            AudioManager.Instance?.StopSFX(m_MixingSFX);
        StopRandomSFX();
    }

    protected void UpdateFadeAnchorOnTool()
    {
        if (
            m_SceneSetup?.m_MixToolFadeAnchor is not { IsDestroyed: false } surface
            || m_MixingTool!.m_FadingStartAnchor == null
            || m_Mixture == null
        )
            return;
        var bottom = m_MixingTool.ToolBottomPosition();
        // The fuller the bowl, the higher the tool is hidden. With its bottom at 100, the fading
        // start at 180 and a ratio of 0.5, the anchor lies at 140.
        surface.Position = bottom.WithY(
            Numbers.Lerp(
                bottom.Y,
                m_MixingTool.m_FadingStartAnchor.Position.Y,
                Numbers.Clamp01(m_Mixture.GetHighestRatioBetweenLiquidAndMixedPowder())
            )
        );
    }

    public virtual void PlayRandomSFX()
    {
        if (m_PlayingRandomSFX || m_RandomSFX.Length == 0)
            return;
        m_PlayingRandomSFX = true;
        // PlayNextRandomSFX is handed over as the callback, which keeps the sounds following one
        // another while the hand moves.
        BakingAudioManager.Instance.PlayRandomSFX(m_RandomSFX, PlayNextRandomSFX);
    }

    protected virtual void PlayNextRandomSFX()
    {
        // A cleared flag means the sounds were stopped in the meantime, so a late callback starts
        // nothing.
        if (!m_PlayingRandomSFX)
            return;
        // Cleared before the next call, because PlayRandomSFX returns at once while the flag is
        // set.
        m_PlayingRandomSFX = false;
        if (m_MixingTool is { IsHandMoving: true }) // else the next movement begins anew
            PlayRandomSFX();
    }

    public virtual void StopRandomSFX()
    {
        if (!m_PlayingRandomSFX)
            return;
        m_PlayingRandomSFX = false;
        BakingAudioManager.Instance.StopRandomSFX();
    }

    // ---- too far ----

    protected void Shake()
    {
        if (m_MixingTool == null || m_Bowl == null)
            return;
        float total = m_MixingTool.TotalAngle;
        // Grows from 0 at completion to 1 at the explosion. With the defaults, 2880 degrees give
        // 1080 / 2160 = 0.5, so the bowl swings by up to 10 units.
        float over = (total - m_MixingTool.DegreesAmountCompletion) / m_MixingTool.ExtraDegreesForExplosion;
        // Measured from the position Init recorded, so the shaking does not add up to a drift.
        m_Bowl.Transform.Position = m_Bowl.Transform.Position.WithX(
            m_InitialBowlPosition.X + MathF.Sin(SHAKE_SPEED_MODIFIER * total) * over * SHAKE_AMPLITUDE_MODIFIER
        );
    }

    void Explode()
    {
        if (m_IsExploding)
            return;
        m_IsMixtureReset = false;
        m_IsExploding = true;
        // Refilled here but counted down in OnFrame, and there not before the explosion animation
        // has ended.
        m_ReplayabilityResetTimer = m_TimeBetweenFailAndReset;
        if (m_ExplosionAnimation != null)
        {
            m_ExplosionAnimation.Owner.Active = true;
            m_ExplosionAnimation.Play(m_ExplosionAnimationName);
            OnPlayExplosionAnimation();
        }
        AudioManager.Instance?.PlaySFX(m_ExplosionSFX);
    }

    /// <summary>The splash is the mixture's.</summary>
    protected void OnPlayExplosionAnimation()
    {
        if (m_Bowl == null)
            return;
        var tint = m_Bowl.GetAverageTint();
        foreach (var sprite in m_ExplosionAnimation!.GetAllInChildren<CorvelAnimationCurveSprite>(true))
            sprite.Color = tint;
    }

    protected override void OnFrame()
    {
        // The animation is waited for first and the pause after it; while the game is paused
        // neither the countdown nor the reset goes on.
        if (!m_IsExploding || PauseManager.Instance.IsPaused || m_ExplosionAnimation != null && m_ExplosionAnimation.IsPlaying())
            return;
        if (m_ReplayabilityResetTimer <= 0)
        {
            // Volumes and special ingredients go back before Reset tells the view, which reads
            // them to set the egg layer.
            ResetMixture();
            Reset();
        }
        m_ReplayabilityResetTimer -= Time.Delta;
    }

    /// <summary>Who leaves during a splash gets nothing put back in the next step.</summary>
    public void StopExplosion()
    {
        // Clearing the flag ends the countdown in OnFrame, so a reset still to come does not
        // happen.
        m_IsExploding = false;
        m_ExplosionAnimation.Live?.Owner.Active = false;
    }

    protected virtual void ResetMixture()
    {
        if (m_Mixture != null)
        {
            m_IsMixtureReset = true;
            Restore(m_Mixture.m_LiquidVolume, _liquidAtStart);
            Restore(m_Mixture.m_PowderVolume, _powderAtStart);
            Restore(m_Mixture.m_MixedPowderVolume, _mixedPowderAtStart);
            m_Mixture.m_MixedPowderVolume?.m_Volume.Live?.LocalScale = m_InitialMixedPowderLocalScale;
            // Runs after the volumes are restored and shows them at rest with nothing stirred.
            m_Mixture.Mix(0, 0, 0);
            if (m_MixingTool != null)
                UpdateFadeAnchorOnTool();
        }
        m_Bowl?.BowlContentController?.ResetSpecialIngredientsFromPreviousStep();
    }

    protected virtual void Reset()
    {
        NotifyObservers(eMixingEvent.Reset);
        // Sends the tool up and down again. The handle, closed by the explosion, opens when the
        // tool arrives in the mixture.
        PositionToolToBowlTop();
        // Clears the tool's total angle and its exploding flag; otherwise the next movement would
        // still count as past the limit.
        m_MixingTool.Live?.Reset();
        StopExplosion();
        m_FlashAnimation.Live?.Play(null, null);
    }
}
