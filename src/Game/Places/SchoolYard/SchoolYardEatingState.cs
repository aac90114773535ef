/*
 * Runs the eating step from the first bite to the box lying on the bench again. OnBegin hands
 * OnConsumptionComplete to the food controller, or calls it at once when there is nothing to eat.
 * From there the way leads through CloseLunchBox and ZoomOutOfLunchBox, each started when the step
 * before is done, until the scale tween calls StartEndPhase. The boxes and the saved mask parent
 * are shared with the other states through the context.
 */
using Corvel.Advertising.Helpers;

namespace Corvel.QZB;

/// <summary>The child eats; then the box goes back to the bench.</summary>
public class SchoolYardEatingState : SchoolYardState
{
    public const float ZOOM_OUT_FROM_LUNCH_BOX_DURATION = 0.5f;
    const float JoyTime = 1.3f;

    public LunchCompany? m_Company;

    public override void OnBegin()
    {
        base.OnBegin();
        if (m_SchoolYardContext!.FoodConsumptionController is not { } food || food.GetConsumptionItem() is null)
        {
            OnConsumptionComplete(); // nothing to eat
            return;
        }
        Hand.BeginStep();
        food.EnableConsumption(true, OnConsumptionComplete);
        food.GenerateEatingCanvasCheckpoints();
        food.Hint?.Enable();
    }

    void OnConsumptionComplete()
    {
        AudioManager.Instance?.PlaySFX("SchoolYard/QZLUNCHBOX_EATING_SFX_FoodEatenDrunk");
        m_SchoolYardContext!.FoodConsumptionController?.Hint?.Disable();
        if (m_SchoolYardContext.m_LunchBoxShape is { IsDestroyed: false } big)
        {
            m_Company.Live?.Enjoy();
            Tweens.Call(JoyTime, () => CloseLunchBox(big)).With(this);
        }
        else
            StartEndPhase();
        // Logged as soon as the closing is scheduled, not when it is over. A null or empty recipe
        // name is logged as "UnknownRecipe".
        Corvel.Telemetry.Lunchbox_Eat(RecipeManager.Instance.LastRecipeName is { Length: > 0 } name ? name : "UnknownRecipe");
    }

    void CloseLunchBox(LunchboxShape big)
    {
        m_Company.Live?.Leave();
        big.CloseLunchbox(ZoomOutOfLunchBox, () => big.QZLunchBoxTextures?.SetMaskSize());
    }

    void ZoomOutOfLunchBox()
    {
        var context = m_SchoolYardContext!;
        var big = context.m_LunchBoxShape!;
        context.FoodConsumptionController?.DisplayConsumptionItem(false);
        // Gives back the parent that the opening state saved. It must happen before the scale
        // tween below, whose every update calls SetMaskSize.
        big.QZLunchBoxTextures?.m_ScalingParent = context.m_OldMaskScalingTransform;
        Fade(big.Owner, 0, ZOOM_OUT_FROM_LUNCH_BOX_DURATION, Ease.InExpo); // it covers the small one before one sees through it
        if (context.m_SmallQZLunchbox is { IsDestroyed: false } small)
        {
            small.Owner.Active = true;
            // Takes 0.25 s of the 0.5 s, so the small box is fully there while the large one is
            // still fading.
            Fade(small.Owner, 1, ZOOM_OUT_FROM_LUNCH_BOX_DURATION / 2);
        }
        var (place, size) = context.OnBench(big);
        Tweens.Move(big.Transform, place, ZOOM_OUT_FROM_LUNCH_BOX_DURATION).Ease(Ease.OutQuad);
        // The scale tween carries the end of the state; the move above lasts just as long, so both
        // have arrived when StartEndPhase runs.
        Tweens
            .Scale(big.Transform, size, ZOOM_OUT_FROM_LUNCH_BOX_DURATION)
            .Ease(Ease.OutQuad)
            .OnUpdate(() => big.QZLunchBoxTextures?.SetMaskSize())
            .Done(StartEndPhase);
    }

    public override void OnEnd()
    {
        base.OnEnd();
        RecipeManager.Instance.LogExitRecipe(true);
        AdvertisementHelper.PreloadAdvertisement("MainMenu");
        m_SchoolYardContext!.SkipButton?.Owner.Active = true;
    }

    public override string GetNextStateId() => eSchoolYardStateId.DAYNIGHTCYCLE_STATE;
}
