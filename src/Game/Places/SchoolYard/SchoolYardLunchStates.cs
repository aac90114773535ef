/*
 * Carries the yard from lunch to the next morning in three states: opening the box, eating, and
 * the night, which leads on to the intro. Each ends through StartEndPhase and names its follower
 * in GetNextStateId; with no large box, the opening leads straight to the night. They share the
 * context: the opening creates the boxes and saves the mask parent, eating puts the parent back,
 * and the night destroys the boxes. Inside a state, the callbacks of animations, tweens and
 * coroutines lead from step to step.
 */
using Corvel.Advertising.Helpers;
using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>Yuzette sits down, and her lunchbox opens large before the child.</summary>
public class SchoolYardLunchboxOpeningState : SchoolYardState
{
    public const string CAFETERIA = "MAIN_MENU";
    public const float TO_BENCH_TOP_TWEEN_DURATION = 0.2f;
    public const float DELAY_BEFORE_ZOOM_TO_LUNCH_BOX = 1;
    public const float ZOOM_IN_ON_LUNCH_BOX_DURATION = 1;
    public const float AFTER_LUNCH_ROTATION = -233;
    public static readonly Vector3 LUNCH_BOX_BENCH_TOP_SCALE = Vector3.One;
    public static readonly Vector3 LUNCH_BOX_SHAPE_BENCH_OFFSET = new(0, -57.9f);

    public string m_AnimationEventName = YuzetteAnimationConstants.SCHOOLYARD_SIT_WITH_LUNCHBOX;
    /// <summary>
    /// Moment of the sitting animation at which the boxes are placed on the bench; 0 unless it is
    /// set from elsewhere.
    /// </summary>
    public float m_AnimationEventFireTime;

    public override void OnBegin()
    {
        base.OnBegin();
        var context = m_SchoolYardContext!;
        // Hidden only when the last view was the main menu; the night state makes the bus active
        // again.
        if (FlowManager.Instance.LastActiveViewKey == CAFETERIA && context.Bus is { } bus)
            bus.Owner.Active = false;
        context.PibboRatAnimation.Live?.Active = true;
        // The enter state can lead here without the intro, where the clock would have run, so its
        // end pose is set directly.
        if (context.Clock is { } clock)
        {
            clock.SetMinuteHandRotationAngle(AFTER_LUNCH_ROTATION);
            clock.ShowAnimationEnd();
        }
        // Has to come before the animation and the zoom: PlaceLunchBoxAtBench and ZoomToLunchBox
        // take both boxes from the context, and without a large one the state ends early.
        context.CreateLunchBox();
        // With nobody to sit down there is neither an event nor an animation end to wait for, so
        // the placing and the delay are left out.
        if (context.Yuzette is not { } yuzette)
        {
            ZoomToLunchBox();
            return;
        }
        yuzette.CurrentAnimationEvent(m_AnimationEventName, m_AnimationEventFireTime, PlaceLunchBoxAtBench);
        yuzette.Play(YuzetteAnimationConstants.SCHOOLYARD_SIT_WITH_LUNCHBOX, _ => DelayZoom());
    }

    void PlaceLunchBoxAtBench()
    {
        var context = m_SchoolYardContext!;
        AudioManager.Instance?.PlaySFX("SchoolYard/QZLUNCHBOX_SFX_SitOnBench");
        // Alignment is switched off before the tweens below take over the small box.
        if (context.Follower is { } follower)
            follower.m_ActiveAlign = false;
        if (context.LunchBoxBenchAnchor?.Transform is not { } bench)
            return;
        if (context.m_SmallQZLunchbox is { IsDestroyed: false } small)
        {
            Tweens.Move(small.Transform, bench.Position, TO_BENCH_TOP_TWEEN_DURATION);
            Tweens.TurnLocally(small.Transform, default(Vector3), TO_BENCH_TOP_TWEEN_DURATION);
            Tweens.Scale(small.Transform, LUNCH_BOX_BENCH_TOP_SCALE, TO_BENCH_TOP_TWEEN_DURATION);
        }
        // The large box jumps to the bench without a tween and keeps its own depth; ZoomToLunchBox
        // makes it active later and lets it grow from here.
        if (context.m_LunchBoxShape is { IsDestroyed: false } big)
            big.Transform.Position = new Vector3(
                bench.Position.X + LUNCH_BOX_SHAPE_BENCH_OFFSET.X,
                bench.Position.Y,
                big.Transform.Position.Z
            );
    }

    void DelayZoom() => After(DELAY_BEFORE_ZOOM_TO_LUNCH_BOX, ZoomToLunchBox);

    void ZoomToLunchBox()
    {
        var context = m_SchoolYardContext!;
        // The pattern fails for null as well as for a destroyed box, so both end the state.
        if (context.m_LunchBoxShape is not { IsDestroyed: false } big)
        {
            StartEndPhase(); // nothing to open
            return;
        }
        big.Owner.Active = true;
        // One fade for each renderer that has a material. All last equally long, and each end
        // makes the box inactive, which does no more when repeated.
        if (context.m_SmallQZLunchbox is { IsDestroyed: false } small)
            foreach (var painter in small.Owner.GetAllInChildren<Renderer>())
                if (painter.OwnMaterial is { } material)
                    Tweens.Fade(material, 0, ZOOM_IN_ON_LUNCH_BOX_DURATION).With(this).Done(() => small.Owner.Active = false);
        // Local X and Y go to 0, so the box ends at its parent's centre, at its own depth.
        Tweens.MoveLocally(big.Transform, new Vector3(0, 0, big.Transform.LocalPosition.Z), ZOOM_IN_ON_LUNCH_BOX_DURATION);
        // The mask is sized again on every update so that it keeps up with the growing box.
        // Opening waits for this tween, which lasts as long as the move.
        Tweens
            .Scale(big.Transform, Vector3.One, ZOOM_IN_ON_LUNCH_BOX_DURATION)
            .OnUpdate(() => big.QZLunchBoxTextures?.SetMaskSize())
            .Done(() => OpenLunchBox(big));
    }

    void OpenLunchBox(LunchboxShape big)
    {
        if (big.QZLunchBoxTextures is { } pictures)
        {
            // The old parent must be saved before it is replaced in the next line, or the eating
            // state would have nothing to put back.
            m_SchoolYardContext!.m_OldMaskScalingTransform = pictures.m_ScalingParent;
            pictures.m_ScalingParent = big.MaskScalingTransform;
        }
        big.OpenLunchbox(StartEndPhase, () => big.QZLunchBoxTextures?.SetMaskSize());
    }

    public override string GetNextStateId() =>
        m_SchoolYardContext!.m_LunchBoxShape == null ? eSchoolYardStateId.DAYNIGHTCYCLE_STATE : eSchoolYardStateId.EATING_STATE;
}

/// <summary>The child eats; then the box goes back to the bench.</summary>
public class SchoolYardEatingState : SchoolYardState
{
    public const float ZOOM_OUT_FROM_LUNCH_BOX_DURATION = 0.5f;

    public override void OnBegin()
    {
        base.OnBegin();
        // A missing controller and a missing item are treated like a finished meal, so the box
        // still closes and the state still ends.
        if (m_SchoolYardContext!.FoodConsumptionController is not { } food || food.GetConsumptionItem() is null)
        {
            OnConsumptionComplete(); // nothing to eat
            return;
        }
        food.EnableConsumption(true, OnConsumptionComplete);
        food.GenerateEatingCanvasCheckpoints();
        if (food.Hint is { } hint)
            hint.Enable();
    }

    void OnConsumptionComplete()
    {
        AudioManager.Instance?.PlaySFX("SchoolYard/QZLUNCHBOX_EATING_SFX_FoodEatenDrunk");
        if (m_SchoolYardContext!.FoodConsumptionController?.Hint is { } hint)
            hint.Disable();
        if (m_SchoolYardContext.m_LunchBoxShape is { IsDestroyed: false } big)
            big.CloseLunchbox(ZoomOutOfLunchBox, () => big.QZLunchBoxTextures?.SetMaskSize());
        else
            StartEndPhase();
        // Runs right after the closing has been started, without waiting for it. A null or empty
        // name becomes "UnknownRecipe".
        Corvel.Telemetry.Lunchbox_Eat(RecipeManager.Instance.LastRecipeName is { Length: > 0 } name ? name : "UnknownRecipe");
    }

    void ZoomOutOfLunchBox()
    {
        var context = m_SchoolYardContext!;
        // The box can be taken as present because only its own CloseLunchbox leads here. Without
        // an anchor the bench position falls back to (0, 0, 0).
        var (big, bench) = (context.m_LunchBoxShape!, context.LunchBoxBenchAnchor?.Transform.Position ?? default);
        context.FoodConsumptionController?.DisplayConsumptionItem(false);
        // Put back before the scale tween starts, since SetMaskSize is called on each of its
        // updates.
        if (big.QZLunchBoxTextures is { } pictures)
            pictures.m_ScalingParent = context.m_OldMaskScalingTransform;
        if (context.m_SmallQZLunchbox is { IsDestroyed: false } small)
        {
            // The opening state left the small box inactive after fading it out, so it is made
            // active before it fades in. That takes 0.25 s, half the time the large box needs to
            // shrink.
            small.Owner.Active = true;
            foreach (var painter in small.Owner.GetAllInChildren<Renderer>())
                if (painter.OwnMaterial is { } material)
                    Tweens.Fade(material, 1, ZOOM_OUT_FROM_LUNCH_BOX_DURATION / 2).With(this);
            Tweens.Move(small.Transform, bench, ZOOM_OUT_FROM_LUNCH_BOX_DURATION);
        }
        // Distance from the box's bottom to its origin, shrunk to bench size, so that the bottom
        // and not the origin lands on the bench. An origin 100 above the bottom, at a bench scale
        // of 0.2, ends 20 above the bench. Only the scale's X is used, which fits an even scale.
        // Without a bottom anchor the distance is zero, and the origin itself lands there.
        var above =
            (big.Transform.Position - (big.LunchboxBottomAnchor?.Position ?? big.Transform.Position))
            * SchoolYardContext.LUNCH_BOX_SHAPE_BENCH_SCALE.X;
        Tweens.Move(
            big.Transform,
            new Vector3(bench.X + above.X, bench.Y + above.Y, big.Transform.Position.Z),
            ZOOM_OUT_FROM_LUNCH_BOX_DURATION
        );
        Tweens
            .Scale(big.Transform, SchoolYardContext.LUNCH_BOX_SHAPE_BENCH_SCALE, ZOOM_OUT_FROM_LUNCH_BOX_DURATION)
            .Ease(Ease.OutQuad)
            .OnUpdate(() => big.QZLunchBoxTextures?.SetMaskSize())
            .Done(() =>
            {
                // The box keeps its own depth while it shrinks and takes the bench's only on
                // arrival.
                big.Transform.Position = big.Transform.Position with { Z = bench.Z };
                StartEndPhase();
            });
    }

    public override void OnEnd()
    {
        base.OnEnd();
        RecipeManager.Instance.LogExitRecipe(true);
        AdvertisementHelper.PreloadAdvertisement("MainMenu");
        if (m_SchoolYardContext!.SkipButton is { } skip)
            skip.Owner.Active = true;
    }

    public override string GetNextStateId() => eSchoolYardStateId.DAYNIGHTCYCLE_STATE;
}

/// <summary>Night falls, and the next morning comes.</summary>
public class SchoolYardDayNightCycleState : SchoolYardState
{
    public const float TWEEN_TO_SKY_DURATION = 4;
    public const float TIME_TO_WAIT_IN_SKY = 1;
    public const float NIGHT_SKY_ENTRY_DURATION = 4;
    public const float START_MOVING_BUS_DELAY = 2.25f;
    public const float BEFORE_LUNCH_ROTATION = -181;
    const float DayBreakDuration = 3;
    public static readonly Vector3 CAMERA_SKY_POSITION = new(0, 800);

    /// <summary>
    /// Positions from before the rise. MoveCameraToSchool uses them as targets, so the scene
    /// returns to where it stood.
    /// </summary>
    Vector3 m_OriginalCameraPosition;
    Vector3 m_OriginalFirstLevelPosition;
    Vector3 m_OriginalSecondLevelPosition;
    /// <summary>
    /// Started with the rise and advanced only by UpdateState; when it is done, PlayAmbiance
    /// changes the day sounds for the night ones.
    /// </summary>
    readonly Timer m_AmbianceDelay = new(2);
    StoppableCoroutine? m_WaitInSkyCoroutine;
    /// <summary>
    /// Holds the rise first and the descent later, so StopCameraTween reaches whichever was started
    /// last.
    /// </summary>
    Tween? _cameraTween;

    public override void OnBegin()
    {
        base.OnBegin();
        m_AmbianceDelay.OnDone = PlayAmbiance;
        MoveCameraToSky();
    }

    public void StopCameraTween()
    {
        // The reference is dropped after the kill, so a second call does nothing.
        _cameraTween?.Kill();
        _cameraTween = null;
    }

    /// <summary>
    /// Sends a level to X and Y of the target at its own depth and returns where it stood before.
    /// The rise keeps that result for the way back; the descent ignores it. A missing level gives a
    /// zero position, which the descent never applies because it meets the same null test.
    /// </summary>
    static Vector3 MoveLevel(Transform? level, Vector3 to)
    {
        if (level is null)
            return default;
        var from = level.LocalPosition;
        Tweens.MoveLocally(level, to with { Z = from.Z }, TWEEN_TO_SKY_DURATION).Ease(Ease.InOutQuad);
        return from;
    }

    void MoveCameraToSky()
    {
        m_AmbianceDelay.Start();
        var context = m_SchoolYardContext!;
        m_OriginalFirstLevelPosition = MoveLevel(context.FirstSkyLevel, SchoolYardContext.FIRST_LEVEL_SKY_POSITION);
        m_OriginalSecondLevelPosition = MoveLevel(context.SecondSkyLevel, SchoolYardContext.SECOND_LEVEL_SKY_POSITION);
        if (context.Sky is { } sky)
            Tweens.Fade(sky, 1, NIGHT_SKY_ENTRY_DURATION).Ease(Ease.InOutQuad).With(this);
        // Without a camera there is no tween to wait for, so the change to the next morning
        // follows immediately.
        if (SchoolYardContext.MainCamera is not { } camera)
        {
            MoveToSkyComplete();
            return;
        }
        m_OriginalCameraPosition = camera.Transform.LocalPosition;
        // The end of the camera's rise, not that of the sky or its levels, starts the next step.
        _cameraTween = Tweens
            .MoveLocally(camera.Transform, CAMERA_SKY_POSITION with { Z = m_OriginalCameraPosition.Z }, TWEEN_TO_SKY_DURATION)
            .Ease(Ease.InOutQuad)
            .Done(MoveToSkyComplete);
    }

    public override void UpdateState() => m_AmbianceDelay.Update();

    void PlayAmbiance()
    {
        if (AudioManager.Instance is not { } audio)
            return;
        audio.StopLoopingSFX(SchoolYardView.AMBIANCE_LOOPING_SFX_KEY);
        audio.PlayLoopingSFX(SchoolYardView.NIGHT_AMBIANCE_LOOPING_SFX_KEY, SchoolYardView.NIGHT_AMBIANCE_LOOPING_SFX_PATH);
    }

    void MoveToSkyComplete()
    {
        var context = m_SchoolYardContext!;
        // The yard is set up for the next morning here, at the top of the rise, when the camera
        // has left it: boxes gone, Yuzette and the bus back, the clock before its run.
        context.DestroyLunchboxes();
        context.Yuzette?.Show(YuzetteAnimationConstants.SCHOOLYARD_ENTER_SCHOOL);
        if (context.Bus is { } bus)
            bus.Owner.Active = true;
        context.PibboRatAnimation.Live?.Active = false;
        if (context.Clock is { } clock)
        {
            clock.SetMinuteHandRotationAngle(BEFORE_LUNCH_ROTATION);
            clock.ShowAnimationStart();
        }
        // Kept so that OnDestroyed can stop the wait before it moves the camera or the bus.
        m_WaitInSkyCoroutine = this.StartStoppableCoroutine(WaitInSky());
    }

    System.Collections.IEnumerator WaitInSky()
    {
        yield return Wait.Seconds(TIME_TO_WAIT_IN_SKY);
        MoveCameraToSchool();
        // Counted from the start of the 4 s descent, so the bus drives off 1.75 s before the
        // camera lands. If it is still driving when the intro begins, PlayBus there goes on to the
        // clock.
        yield return Wait.Seconds(START_MOVING_BUS_DELAY);
        if (m_SchoolYardContext!.Bus is { IsPlaying: false } bus)
            bus.Play(YuzetteAnimationConstants.SCHOOLYARD_BUS);
    }

    void MoveCameraToSchool()
    {
        var context = m_SchoolYardContext!;
        if (AudioManager.Instance is { } audio)
        {
            audio.PlayLoopingSFX(SchoolYardView.AMBIANCE_LOOPING_SFX_KEY, SchoolYardView.AMBIANCE_LOOPING_SFX_PATH);
            audio.StopLoopingSFX(SchoolYardView.NIGHT_AMBIANCE_LOOPING_SFX_KEY);
        }
        MoveLevel(context.FirstSkyLevel, m_OriginalFirstLevelPosition);
        MoveLevel(context.SecondSkyLevel, m_OriginalSecondLevelPosition);
        // Takes 3 s against the camera's 4, so the night sky is gone before the camera arrives.
        if (context.Sky is { } sky)
            Tweens.Fade(sky, 0, DayBreakDuration).Ease(Ease.InOutQuad).With(this);
        // The landing ends the state; without a camera it ends at once.
        if (SchoolYardContext.MainCamera is { } camera)
            _cameraTween = Tweens
                .MoveLocally(camera.Transform, m_OriginalCameraPosition, TWEEN_TO_SKY_DURATION)
                .Ease(Ease.InOutQuad)
                .Done(StartEndPhase);
        else
            StartEndPhase();
    }

    public override void OnEnd()
    {
        base.OnEnd();
        // The parameters stay in the context, and the enter school state later passes them to the
        // main menu.
        m_SchoolYardContext!.ViewParameters[GameConstants.FULL_CYCLE_KEY] = true;
    }

    /// <summary>
    /// The intro recognises this state as the previous one and leaves out its own descent from the
    /// sky.
    /// </summary>
    public override string GetNextStateId() => eSchoolYardStateId.INTRO_STATE;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The timer's callback, the coroutine and the camera tween are all let go, so that none of
        // them goes on working for a destroyed state.
        m_AmbianceDelay.OnDone = null;
        m_WaitInSkyCoroutine?.Stop();
        StopCameraTween();
    }
}
