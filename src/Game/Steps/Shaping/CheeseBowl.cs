namespace Corvel;

/// <summary>Fills as the cheese is grated.</summary>
public class CheeseBowl : Bowl
{
    public float RequiredCheeseQuantity = 250;
    public string CheeseIngredientName = "BlockOfCheese";
    float _cheeseAdded;

    public void AddCheese(float ratio)
    {
        float amount = RequiredCheeseQuantity * ratio - _cheeseAdded;
        _cheeseAdded += amount;
        AddIngredient(CheeseIngredientName, amount, false);
    }

    public override void AddIngredient(string ingredientType, float quantity, bool isTransfer)
    {
        if (!RecipeManager.Ingredients.TryGetValue(ingredientType, out var ingredient))
            return;
        AddIngredientToBowl(ingredientType, quantity, BakingEnums.eIngredientUnit.ML, m_CurrentIngredientsInBowl, isTransfer);
        BowlContentController?.OnIngredientAdded(ingredient, quantity, isTransfer);
        UpdateAverageTint();
    }

    public override Color GetAverageTint() => Color.White;
}
