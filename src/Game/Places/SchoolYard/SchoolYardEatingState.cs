using Corvel.Advertising.Helpers;

namespace Corvel.QZB;

/// <summary>The child eats; then the box goes back to the bench.</summary>
public class SchoolYardEatingState : SchoolYardState
{
    public const float ZOOM_OUT_FROM_LUNCH_BOX_DURATION = 0.5f;
    const float JoyTime = 2;
    const float TimeOnBench = 2;

    public LunchCompany? m_Company;

    public override void OnBegin()
    {
        base.OnBegin();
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
        {
            m_Company.Live?.Enjoy();
            After(JoyTime, () => CloseLunchBox(big));
        }
        else
            StartEndPhase();
        Corvel.Telemetry.Lunchbox_Eat(RecipeManager.Instance.LastRecipeName is { Length: > 0 } name ? name : "UnknownRecipe");
    }

    void CloseLunchBox(LunchboxShape big)
    {
        Tweens.Scale(big.Transform, SchoolYardLunchboxOpeningState.ShutSize, SchoolYardLunchboxOpeningState.LidTime).Ease(Ease.InOutQuad);
        big.CloseLunchbox(ZoomOutOfLunchBox, () => big.QZLunchBoxTextures?.SetMaskSize());
    }

    void ZoomOutOfLunchBox()
    {
        var context = m_SchoolYardContext!;
        var (big, bench) = (context.m_LunchBoxShape!, context.LunchBoxBenchAnchor?.Transform.Position ?? default);
        context.FoodConsumptionController?.DisplayConsumptionItem(false);
        if (big.QZLunchBoxTextures is { } pictures)
        {
            pictures.m_ScalingParent = context.m_OldMaskScalingTransform;
            pictures.m_Box = null;
        }
        if (context.m_SmallQZLunchbox is { IsDestroyed: false } small)
        {
            small.Owner.Active = true;
            foreach (var painter in small.Owner.GetAllInChildren<Renderer>())
                if (painter.OwnMaterial is { } material)
                    Tweens.Fade(material, 1, ZOOM_OUT_FROM_LUNCH_BOX_DURATION / 2).With(this);
            Tweens.Move(small.Transform, bench, ZOOM_OUT_FROM_LUNCH_BOX_DURATION);
        }
        var above =
            (big.Transform.Position - (big.LunchboxBottomAnchor?.Position ?? big.Transform.Position))
            / big.Transform.LocalScale.X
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
                big.Transform.Position = big.Transform.Position with { Z = bench.Z };
                big.Owner.Active = context.m_SmallQZLunchbox.Live == null; // else two boxes stand in each other
                After(TimeOnBench, StartEndPhase);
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
