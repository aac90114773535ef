/*
 * Sits Yuzette down, lays the small box on the bench and lets the large one grow from there until
 * it opens. The sitting animation drives two steps: its event calls PlaceLunchBoxAtBench, and its
 * end calls DelayZoom, which leads to ZoomToLunchBox and OpenLunchBox. The state ends when the box
 * has opened, or earlier if there is no large box. Both boxes are taken from the shared context.
 */
namespace Corvel.QZB;

/// <summary>Yuzette sits down, and her lunchbox opens large before the child.</summary>
public class SchoolYardLunchboxOpeningState : SchoolYardState
{
    public const float TO_BENCH_TOP_TWEEN_DURATION = 0.2f;
    public const float DELAY_BEFORE_ZOOM_TO_LUNCH_BOX = 1;
    public const float ZOOM_IN_ON_LUNCH_BOX_DURATION = 1;
    public const float AFTER_LUNCH_ROTATION = -233;
    public static readonly Vector3 LUNCH_BOX_BENCH_TOP_SCALE = Vector3.One;

    public string m_AnimationEventName = YuzetteAnimationConstants.SCHOOLYARD_SIT_WITH_LUNCHBOX;
    public float m_AnimationEventFireTime;

    public override void OnBegin()
    {
        base.OnBegin();
        var context = m_SchoolYardContext!;
        // Without Yuzette no animation could call back, so the zoom starts at once and the small
        // box isn't moved to the bench.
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
        // Switched off before the small box gets its own tweens, and even when there is no bench
        // to move it to.
        context.Follower?.m_ActiveAlign = false;
        if (context.LunchBoxBenchAnchor?.Transform is not { } bench)
            return;
        if (context.m_SmallQZLunchbox is { IsDestroyed: false } small)
        {
            Tweens.Move(small.Transform, bench.Position, TO_BENCH_TOP_TWEEN_DURATION);
            Tweens.Turn(small.Transform, default(Vector3), TO_BENCH_TOP_TWEEN_DURATION); // her hand has left it askew
            Tweens.Scale(small.Transform, LUNCH_BOX_BENCH_TOP_SCALE, TO_BENCH_TOP_TWEEN_DURATION);
        }
    }

    void DelayZoom() => Tweens.Call(DELAY_BEFORE_ZOOM_TO_LUNCH_BOX, ZoomToLunchBox).With(this);

    void ZoomToLunchBox()
    {
        var context = m_SchoolYardContext!;
        if (context.m_LunchBoxShape is not { IsDestroyed: false } big)
        {
            StartEndPhase(); // nothing to open
            return;
        }
        (big.Transform.Position, big.Transform.LocalScale) = context.OnBench(big);
        // The box has just been given its bench place and size, so the mask is fitted to that
        // before the box is made active.
        big.QZLunchBoxTextures?.SetMaskSize();
        big.Owner.Active = true;
        if (context.m_SmallQZLunchbox is { IsDestroyed: false } small)
            Fade(small.Owner, 0, ZOOM_IN_ON_LUNCH_BOX_DURATION);
        Tweens.MoveLocally(big.Transform, new Vector3(0, 0, big.Transform.LocalPosition.Z), ZOOM_IN_ON_LUNCH_BOX_DURATION);
        // Grows to full size and refits the mask on each update; its end, not that of the move,
        // opens the box.
        Tweens
            .Scale(big.Transform, Vector3.One, ZOOM_IN_ON_LUNCH_BOX_DURATION)
            .OnUpdate(() => big.QZLunchBoxTextures?.SetMaskSize())
            .Done(() => OpenLunchBox(big));
    }

    void OpenLunchBox(LunchboxShape big)
    {
        if (big.QZLunchBoxTextures is { } pictures)
        {
            // Saved before the next line replaces it; the eating state reads it from the context
            // to restore the mask's parent.
            m_SchoolYardContext!.m_OldMaskScalingTransform = pictures.m_ScalingParent;
            pictures.m_ScalingParent = big.MaskScalingTransform;
        }
        big.OpenLunchbox(StartEndPhase, () => big.QZLunchBoxTextures?.SetMaskSize());
    }

    public override string GetNextStateId() =>
        m_SchoolYardContext!.m_LunchBoxShape == null ? eSchoolYardStateId.DAYNIGHTCYCLE_STATE : eSchoolYardStateId.EATING_STATE;
}
