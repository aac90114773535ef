namespace Corvel.QZB;

/// <summary>A part of the dish lies on the grill, and the child keeps the coals hot until it is done.</summary>
public class GrillStepView<T> : HeatingStepView<T, Grill>
    where T : GrillRecipeStep
{
    public const string GRILL_SUCCESS = "GRILL_SUCCESS";
    public const string GRILL_FAIL = "GRILL_FAIL";
    public const string GRILL_TAP = "GRILL_TAP";
    const float WaitTimeBeforeShowingResetButton = 0.5f;

    protected RecipeItem? _burger;

    [Authored]
    BakingFlash? _flash;

    protected override RecipeItem? Dish => _burger;
    protected override RecipeItem? Food => (SceneSetup as GrillSceneSetup)?.GrillIngredient;
    protected override BakingFlash? Flash => _flash;
    protected override (string Tap, string Success, string Fail) Events => (GRILL_TAP, GRILL_SUCCESS, GRILL_FAIL);
    protected override float TimeBeforeReset => WaitTimeBeforeShowingResetButton;

    protected override void PutDishIn()
    {
        _burger = DishOfStep;
        if (SceneSetup is not GrillSceneSetup setup)
            return;
        if (setup.GrillAnchor is { } place)
        {
            m_SelectedAppliance!.Owner.MoveUnder(place);
            m_SelectedAppliance.Transform.LocalPosition = default;
        }
        if (setup.GrillIngredient is not { } food)
            return;
        Take(food);
        RegisterRecipeItem(food, food.Transform); // it leaves for where it was made
    }

    protected override void Leave() => OnStepFinish();
}

public class GrillStepView : GrillStepView<GrillRecipeStep>;
