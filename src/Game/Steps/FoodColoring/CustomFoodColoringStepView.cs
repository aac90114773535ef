namespace Corvel.QZB;

/// <summary>One bottle for all colours, painted as it is needed.</summary>
public class CustomFoodColoringStepView<T> : AddFoodColoringStepView<AddFoodColoringRecipeStep>
{
    public const string FOOD_COLORING_OBJECT = "FoodColoring";
    public const string POT = "TransferCupcakePot";
    public static readonly Vector3 STARTING_POSITION = new(1200, 0);

    /// <summary>The pot will take the batter over; for that it must be awake.</summary>
    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        if (RecipeManager.Instance.BowlsInRecipe?.GetValueOrDefault(POT) is not { IsDestroyed: false } pot)
            return;
        pot.Transform.Position = STARTING_POSITION;
        pot.Owner.Active = true;
    }

    protected override string BottleTypeOf(ItemContainer container) => FOOD_COLORING_OBJECT + container.ItemID;

    protected override FoodColoringIngredientObject? MakeBottle(string colour)
    {
        if (MakeBottle(FOOD_COLORING_OBJECT, FOOD_COLORING_OBJECT + colour, MAX_NUMBER_OF_DROP) is not { } bottle)
            return null;
        bottle.Transform.Position = STARTING_POSITION;
        SetColor(colour, bottle.Owner);
        return bottle;
    }

    public static void SetColor(string colour, SceneObject thing)
    {
        if (GameConstants.GAME_COLORS.TryGetValue(colour, out var palette))
            thing.Get<CustomFoodColoringIngredientObject>()?.SetColors(palette);
    }
}

public class CustomFoodColoringStepView : CustomFoodColoringStepView<CustomFoodColoringRecipeStep>;
