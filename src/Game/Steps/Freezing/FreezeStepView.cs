namespace Corvel.QZB;

/// <summary>The dish stands in the freezer until it is just cold enough.</summary>
public class FreezeStepView<T> : HeatingStepView<T, Freezer>
    where T : FreezeRecipeStep
{
    public const string FREEZER_FAIL = "FREEZER_FAIL";
    public const string FREEZER_FREEZING = "FREEZER_FREEZING";
    public const string FREEZER_SUCCESS = "FREEZER_SUCCESS";
    public const string FREEZER_TAP = "FREEZER_TAP";
    public const string DEFAULT_TARGET_TAG = "TargetItem";
    public const string PROMPT_FREEZER = "PROMPT_FREEZER";
    public const string PROMPT_FREEZER_BASIC = "PROMPT_FREEZER_BASIC";
    public const string PROMPT_FREEZER_ENHANCED = "PROMPT_FREEZER_ENHANCED";

    public BakingFlash? m_FlashAnimation;

    /// <summary>Here the dish still lies while the child chooses a freezer.</summary>
    [Authored]
    SceneObject? _table;

    protected RecipeItem? m_FreezingItem;

    public Freezer? SelectedFreezer => m_SelectedAppliance;
    protected override RecipeItem? Dish => m_FreezingItem;
    protected override BakingFlash? Flash => m_FlashAnimation;
    protected override (string Tap, string Success, string Fail) Events => (FREEZER_TAP, FREEZER_SUCCESS, FREEZER_FAIL);

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_FreezingItem = null;
    }

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        m_FreezingItem = RecipeManager.Instance.GetRecipeItemFromCurrentStep(DEFAULT_TARGET_TAG);
    }

    protected override void PutDishIn()
    {
        _table.Live?.Active = false;
        if (m_FreezingItem != null)
            SetDessert();
    }

    protected virtual void SetDessert()
    {
        Take(m_FreezingItem!);
        m_FreezingItem!.DesactivateShadow();
        RescaleDessert();
    }

    protected virtual void RescaleDessert() => Fit(m_FreezingItem!, m_SelectedAppliance!.DessertSpace, true);

    protected override void OnTryBegun()
    {
        SendEvent(FREEZER_FREEZING, null);
        PlayApplianceVOs();
    }

    void PlayApplianceVOs()
    {
        var prompts = m_RecipeStep!.PromptVOs;
        if (prompts.ContainsKey(PROMPT_FREEZER_BASIC) && prompts.ContainsKey(PROMPT_FREEZER_ENHANCED))
            m_RecipeStep.CurrentPromptKey = PROMPT_FREEZER_BASIC;
        else if (prompts.ContainsKey(PROMPT_FREEZER))
            m_RecipeStep.CurrentPromptKey = PROMPT_FREEZER;
    }
}

public class FreezeStepView : FreezeStepView<FreezeRecipeStep>;
