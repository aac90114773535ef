/*
 * Puts the step's bowl on a Boiler and names the boiling events for the heating view it builds on.
 * The bowl is noted when the view has loaded; PutDishIn then places it, hides its shadow, fits it
 * to the stove and has the boiling animation loaded.
 */
namespace Corvel.QZB;

/// <summary>The pot stands on the stove until it is done. Boiled over, it is tried again.</summary>
public class BoilingStepView<T> : HeatingStepView<T, Boiler>
    where T : BoilingRecipeStep
{
    public const string EVENT_BOILER_OVERBURN = "BOILER_OVERBURN";
    public const string EVENT_BOILER_SUCCESS = "BOILER_SUCCESS";
    public const string EVENT_BOILER_TAP = "BOILER_TAP";

    protected RecipeItem? m_BoilingItem;

    protected override RecipeItem? Dish => m_BoilingItem;
    protected override (string Tap, string Success, string Fail) Events => (EVENT_BOILER_TAP, EVENT_BOILER_SUCCESS, EVENT_BOILER_OVERBURN);

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        m_BoilingItem = BowlOfStep;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // The bowl may be used after this view, so its shadow comes back, and that before the
        // reference is dropped.
        ShowShadow(true);
        m_BoilingItem = null;
    }

    protected override void PutDishIn()
    {
        // Without a bowl the stove still gets its animation.
        if (m_BoilingItem != null)
            SetDessert();
        m_SelectedAppliance!.InitializeBoilerAnimation(m_RecipeStep!.BoilingAnimationPrefabName);
    }

    protected virtual void SetDessert()
    {
        Take(m_BoilingItem!);
        ShowShadow(false);
        RescaleDessert();
    }

    protected virtual void RescaleDessert() => Fit(m_BoilingItem!, m_SelectedAppliance!.DessertSpace, true);

    void ShowShadow(bool visible) => m_BoilingItem?.m_Shadow.Live?.Owner.Active = visible;
}

public class BoilingStepView : BoilingStepView<BoilingRecipeStep>;
