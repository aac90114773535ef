namespace Corvel.QZB;

/// <summary>The child heats the dish as long as the needle stays out of the red. Burnt, a flash brings a new one.</summary>
public class BakeStepView<T> : HeatingStepView<T, Oven>
    where T : BakeRecipeStep
{
    public const string OVEN_HEATING = "OVEN_HEATING";
    public const string OVEN_TAP = "OVEN_TAP";
    public const string OVEN_SUCCESS = "OVEN_SUCCESS";
    public const string OVEN_FAIL = "OVEN_FAIL";
    public const string DessertTag = "TargetItem";

    public BakingFlash? m_FlashAnimation;
    protected RecipeItem? m_Dessert;

    public Oven? SelectedOven => m_SelectedAppliance;
    protected override RecipeItem? Dish => m_Dessert;
    protected override BakingFlash? Flash => m_FlashAnimation;
    protected override (string Tap, string Success, string Fail) Events => (OVEN_TAP, OVEN_SUCCESS, OVEN_FAIL);

    protected override void OnDestroyed()
    {
        m_SelectedAppliance.Live?.Owner.Active = false;
        base.OnDestroyed();
        m_Dessert = null;
    }

    protected override void PutDishIn()
    {
        if (m_Dessert == null)
            LoadDessert();
        else
            m_SelectedAppliance!.Anchor(m_Dessert.Transform);
    }

    protected override void OnTryBegun() => SendEvent(OVEN_HEATING, null);

    protected virtual void LoadDessert()
    {
        m_Dessert = RecipeManager.Instance.GetRecipeItem(m_RecipeStep!.RetrieveComponentIDByTag(DessertTag));
        if (m_Dessert == null)
            return;
        foreach (var handle in m_Dessert.GetAllInChildren<BakingTouchableObject>(true))
            handle.IsActive = false;
        Take(m_Dessert);
        RescaleDessert();
        RegisterRecipeItem(m_Dessert, m_Dessert.Transform.Position, m_Dessert.Transform.LocalScale, true, false);
    }

    protected virtual void RescaleDessert() => Fit(m_Dessert!, m_SelectedAppliance!.DessertSpace, false);
}

public class BakeStepView : BakeStepView<BakeRecipeStep>;
