/*
 * Runs the blending step, from bringing in jar and blender to putting the jar down again.
 * InitAppliance sets a blender up, and its IDLE notice starts the mounting: OnItemMoved counts the
 * parts, OnMountCompleted fixes the jar and sends the lid, and OnReadyToBlend enables the machine.
 * SUCCESS finishes the step; after FAILED the blender recovers and reports IDLE again, which runs
 * the same path once more. m_BlendTimer carries the time already blended over to the next blender.
 */
using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>The jar is put on its blender, the lid on the jar, and then the child blends.</summary>
public class BlendStepView<T> : RecipeStepView<T>
    where T : BlendRecipeStep
{
    public const int BLENDER_PARTS_COUNT = 2;
    public const float BLENDER_CAPS_START_OFFSET = 50;
    const float StandDownDuration = 0.45f;
    public const string BLEND_FAILED_EVENT = "BlendFailed";
    public const string BLEND_SUCCESS_EVENT = "BlendSuccess";

    public Transform? m_BlenderBaseAnchor;
    public float m_BlenderPartsMoveDuration = 1;
    public bool m_MoveBlenderBowlToBase = true;
    protected BlenderBase? m_CurrentBlenderBase;
    protected Bowl? m_Blender;
    protected InterpolationAnimation? m_MountBlenderOnBaseAnimation;
    /// <summary>
    /// Counts towards BLENDER_PARTS_COUNT; it has to be back at 0 before another mounting begins.
    /// </summary>
    protected int m_ItemInPlace;
    protected bool m_HasLid;
    protected bool m_BlenderAnimationHasResetOnce;
    /// <summary>
    /// Time blended on earlier blenders, kept here because enabling a blender sets its own timer to
    /// 0.
    /// </summary>
    protected float m_BlendTimer;

    BlendSceneSetup? Setup => SceneSetup as BlendSceneSetup;
    BlenderContentController? Contents => m_Blender?.BowlContentController as BlenderContentController;
    bool BaseComesFromLeft => Setup?.MoveBlenderBaseFromLeftSide ?? true;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_CurrentBlenderBase.Live?.UnregisterObserver(this);
        m_Blender.Live?.UnregisterObserver(this);
        m_BlenderBaseAnchor = null;
        m_CurrentBlenderBase = null;
        m_Blender = null;
    }

    // ---- getting ready ----

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        if (m_RecipeStep is null)
            return;
        m_Blender = BowlOfStep;
        if (m_Blender != null)
        {
            var place = Setup?.BowlAnchor is { IsDestroyed: false } anchor ? anchor : m_Blender.Transform;
            // The jar comes from the side opposite to the blender.
            RegisterRecipeItem(m_Blender, place, !BaseComesFromLeft);
            m_Blender.RegisterObserver(this);
            if (parameters?.GetValueOrDefault(StepNavigation.Key) as string == StepNavigation.Previous)
                Contents?.ResetBlendingStep(); // not only when a blender is chosen: the jar is in sight before
        }
        // InitAppliance and OnMountCompleted read this to decide whether the lid is shown and
        // carried.
        m_HasLid = m_RecipeStep.HasLid;
    }

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        if (m_CurrentBlenderBase != null)
        {
            // The jar may hang under the old blender's anchor, so it is taken off before that
            // machine is sent away.
            PutJarDown();
            if (m_CurrentBlenderBase.CurrentState is BlenderBase.eState.FAILED or BlenderBase.eState.WAITING_FOR_RESET)
                Contents?.ResetBlendingStep(); // it would have done so itself after the bang
            TakeAway(m_CurrentBlenderBase);
        }
        if (!m_BlenderAnimationHasResetOnce)
        {
            Contents?.ResetBlendingStep();
            m_BlenderAnimationHasResetOnce = true;
        }
        m_CurrentBlenderBase = appliance as BlenderBase;
        if (m_CurrentBlenderBase == null)
        {
            Log.Error("m_CurrentBlenderBase is null.", Owner);
            return;
        }
        var blender = m_CurrentBlenderBase;
        // Observed before it is displayed, because OnItemDisplayed notifies the state and that
        // IDLE is what starts the mounting.
        blender.RegisterObserver(this);
        // The class name serves as the prompt key, so renaming a blender class changes which
        // prompt is asked for.
        m_RecipeStep!.CurrentPromptKey = blender.GetType().Name;
        // Stays disabled until OnReadyToBlend, so the child cannot run it without its jar.
        blender.EnableAppliance(false);
        blender.Owner.Active = false;
        if (m_BlenderBaseAnchor != null)
            RegisterRecipeItem(blender, m_BlenderBaseAnchor, BaseComesFromLeft);
        m_ItemPositionner.Live?.DisplaySingleItem(blender);
        if (blender.m_BlenderCap != null)
        {
            blender.m_BlenderCap.Active = m_HasLid;
            // The lid waits 50 units above its place, from where OnMountCompleted lets it down.
            if (blender.m_CapAnchor != null)
                blender.m_BlenderCap.Transform.Position = blender.m_CapAnchor.Position + new Vector3(0, BLENDER_CAPS_START_OFFSET);
        }
        InitializeApplianceToolSelectionButton(blender);
        ShowApplianceSelectionButton();
        base.InitAppliance(blender);
    }

    /// <summary>Its blender leaves and the next one is still on its way.</summary>
    void PutJarDown()
    {
        m_MountBlenderOnBaseAnimation.Live?.StopAnimation(false); // else it would count for the next one
        // The next blender counts its parts from zero; one left over would complete its mounting
        // too early.
        m_ItemInPlace = 0;
        if (m_Blender == null)
            return;
        m_Blender.Owner.MoveUnder(Owner);
        StandDown();
    }

    /// <summary>It does nothing any more, but stands there until the jar is off it.</summary>
    void TakeAway(BlenderBase blender)
    {
        var machine = blender.Owner;
        blender.UnregisterObserver(this);
        // Destroys just the component. The machine's object stays visible, with its colliders off
        // so it takes no more touches, and leaves after the 0.45 seconds that the jar needs to get
        // down.
        Destroy(blender);
        foreach (var shape in machine.GetAllInChildren<Collider>())
            shape.Enabled = false;
        Tweens.Call(StandDownDuration, () => Moves.Leave(machine)).With(machine);
    }

    protected override void ReplaceAppliance(ApplianceTool? appliance)
    {
        base.ReplaceAppliance(appliance);
        // After 3 seconds on the first blender, a second one swapped out before its jar arrived
        // still reads 0; the larger value keeps the 3.
        if (m_CurrentBlenderBase != null)
            m_BlendTimer = MathF.Max(m_BlendTimer, m_CurrentBlenderBase.m_BlendTimer); // it may never have got the jar
        InitAppliance(appliance);
    }

    // ---- blending ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is not BlenderBase.eState state)
            return;
        // Comes when the blender is displayed and again after a bang. Letting go too early also
        // returns it to IDLE, but without a notice, so the jar is not mounted anew.
        if (state == BlenderBase.eState.IDLE)
        {
            if (m_MoveBlenderBowlToBase)
                MountBlenderOnBase();
            else
                OnItemMoved(null);
            // Counts the blender itself as one part; the jar is the other. With a glide this makes
            // 1 and the arrival makes 2; without one both calls come at once and mounting
            // completes immediately.
            OnItemMoved(null);
        }
        else if (state == BlenderBase.eState.BLENDING)
            PausePrompt();
        else if (state == BlenderBase.eState.SUCCESS)
            OnSuccess();
        else if (state == BlenderBase.eState.FAILED)
        {
            OnFailed();
            SendEvent(BLEND_FAILED_EVENT, null);
        }
    }

    protected virtual void OnSuccess()
    {
        SendEvent(BLEND_SUCCESS_EVENT, null);
        OnStepFinish();
    }

    protected virtual void OnFailed()
    {
        // A bang costs all progress, so neither this blender nor a replacement starts with time
        // from before it.
        m_BlendTimer = 0;
        m_CurrentBlenderBase.Live?.m_BlendTimer = 0;
    }

    // ---- jar and lid ----

    void Carry(SceneObject part, Vector3 to, Vector3 scale, InterpolationCompleteDelegate arrived) =>
        m_MountBlenderOnBaseAnimation = Moves.Glide(part, to, default, scale, m_BlenderPartsMoveDuration, arrived);

    protected virtual void MountBlenderOnBase()
    {
        if (m_Blender == null || m_CurrentBlenderBase is not { IsDestroyed: false, m_BlenderAnchor: { } anchor })
        {
            // Still counted as arrived, else the count would stop at 1 and the step would never
            // become playable.
            OnItemMoved(null);
            return;
        }
        Carry(m_Blender.Owner, anchor.Position, m_Blender.Transform.LocalScale, OnItemMoved);
        ShowShadow(false);
    }

    void ShowShadow(bool shown)
    {
        if (m_Blender is not { m_Shadow: { IsDestroyed: false } shadow })
            return;
        if (!shown)
            m_Blender.DesactivateShadow();
        shadow.Owner.Active = shown;
    }

    protected virtual void OnItemMoved(SceneObject? movedObject)
    {
        if (++m_ItemInPlace == BLENDER_PARTS_COUNT)
            OnMountCompleted(movedObject);
    }

    protected virtual void OnMountCompleted(SceneObject? movedObject)
    {
        m_ItemInPlace = 0;
        if (m_CurrentBlenderBase is not { IsDestroyed: false } blender || m_StepState != eStepState.PLAYING)
            return; // a jar on its way when the child leaves must not go with the blender
        if (m_Blender != null && blender.m_BlenderAnchor != null)
        {
            // Hung under the anchor so that the jar moves along when the blender shakes; the zero
            // local position puts it exactly in place, also when it did not glide.
            m_Blender.Owner.MoveUnder(blender.m_BlenderAnchor.Owner);
            m_Blender.Transform.LocalPosition = default;
            ShowShadow(false);
        }
        // After a bang this also brings the lid back from where it flew.
        if (m_HasLid && blender is { m_BlenderCap: { } lid, m_CapAnchor: { } place })
            Carry(lid, place.Position, Vector3.One, OnReadyToBlend);
        else
            OnReadyToBlend(null);
    }

    protected void OnReadyToBlend(SceneObject? movedObject)
    {
        m_MountBlenderOnBaseAnimation = null;
        if (m_CurrentBlenderBase is not { IsDestroyed: false } blender || m_StepState != eStepState.PLAYING)
            return;
        // Enabling resets the blender's timer, so the carried time must be set afterwards. With 3
        // of 4.5 seconds done, 1.5 remain.
        blender.EnableAppliance(true);
        if (m_BlenderAnimationHasResetOnce)
            blender.m_BlendTimer = m_BlendTimer;
        ResumePrompt();
    }

    // ---- away ----

    protected override void OnPreviousStep()
    {
        base.OnPreviousStep();
        Contents?.ResetBlendingStep();
        m_CurrentBlenderBase.Live?.Reset();
    }

    protected override void OnStepChanged()
    {
        base.OnStepChanged();
        m_MountBlenderOnBaseAnimation.Live?.StopAnimation(true);
        Contents?.OnStepChanged();
    }

    protected override void OnPayoffEnded()
    {
        base.OnPayoffEnded();
        // Covers the way forward; on the way back StartClosingSequence puts the jar down instead.
        if (m_StepState == eStepState.GOING_TO_NEXT)
            StandDown();
    }

    /// <summary>The jar is lifted off and put beside its blender, which keeps the lid.</summary>
    void StandDown()
    {
        if (m_Blender is not { IsDestroyed: false } jar)
            return;
        // With no place to go to, the jar stays where it is and just gets its shadow back.
        if (Setup?.BowlAnchor is not { IsDestroyed: false } counter)
        {
            ShowShadow(true);
            return;
        }
        m_CurrentBlenderBase.Live?.KeepLid(StandDownDuration);
        var shadow = jar.m_Shadow;
        // X and Y run as separate tweens with different easing, which bends the path. InBack first
        // goes a little the wrong way, so a jar on its way down is lifted before it sinks.
        Tweens.MoveX(jar.Transform, counter.Position.X, StandDownDuration).Ease(Ease.OutQuad).With(jar);
        Tweens
            .MoveY(jar.Transform, counter.Position.Y, StandDownDuration)
            .Ease(Ease.InBack)
            .With(jar)
            .Done(() =>
            {
                // The shadow returns once the jar has landed, and one that is already shown does
                // not appear a second time.
                if (shadow is not { IsDestroyed: false, Owner.Active: false })
                    return;
                shadow.Owner.Active = true;
                Moves.Appear(shadow.Owner);
            });
    }

    public override void StartClosingSequence()
    {
        // Taken out from under the blender before closing begins, so the jar does not share in
        // what happens to the machine.
        m_Blender.Live?.Owner.MoveUnder(RecipeManager.Instance.Owner);
        if (m_StepState == eStepState.GOING_TO_PREVIOUS)
            StandDown();
        base.StartClosingSequence();
    }
}

public class BlendStepView : BlendStepView<BlendRecipeStep>;
