namespace Corvel.QZB;

/// <summary>One drop gives rice and water their place on the strip of colours.</summary>
public class SushiFoodColoringStepView : AddFoodColoringStepView<AddSushiFoodColoringRecipeStep>
{
    public const string FoodColoringObject = "SushiFoodColoring";
    public const int MaxNumberOfDrops = 1;
    static readonly Vector3 s_startingPosition = new(1200, 0);
    int _foodColoringRampIndex;

    protected override string BottleTypeOf(ItemContainer container) => FoodColoringObject + container.ItemID;

    protected override void LoadFoodColoringObject(ItemContainer container)
    {
        if (container.ScrollDataItem is ColorRampColorScrollDataItem colour)
            _foodColoringRampIndex = colour.RampIndex;
        base.LoadFoodColoringObject(container);
    }

    protected override FoodColoringIngredientObject? MakeBottle(string colour)
    {
        if (MakeBottle(FoodColoringObject, FoodColoringObject + colour, MaxNumberOfDrops) is not { } bottle)
            return null;
        bottle.Transform.Position = s_startingPosition;
        if (m_TrayController.Named(colour) is ColorRampColorScrollDataItem { RampIndex: var ramp })
            (bottle as ColorRampFoodColoringIngredientObject)?.SetupColor(ramp);
        return bottle;
    }

    protected override void AddFoodColoringToBowl(string colour)
    {
        if (m_Bowl is SushiPot pot)
            pot.ApplyFoodColoring(_foodColoringRampIndex);
        else
            base.AddFoodColoringToBowl(colour);
    }

    /// <summary>The pot keeps no drops, so it cannot take them out of the recipe's sums itself.</summary>
    protected override void ClearColoring()
    {
        if (m_Bowl is SushiPot && m_RecipeStep is { } step)
            foreach (var (colour, drops) in step.AddedItems)
                RecipeManager.Instance.AddIngredientToRecipe(colour, -drops, BakingEnums.eIngredientUnit.DROP, false);
        base.ClearColoring();
    }
}
