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
        if (MakeBottle(FoodColoringObject, BottleTypeOf(container), MaxNumberOfDrops) is not { } bottle)
            return;
        bottle.Transform.Position = s_startingPosition;
        (bottle as ColorRampFoodColoringIngredientObject)?.SetupColor(_foodColoringRampIndex);
        OnSetFoodColoringColor(bottle);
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
