/*
 * Notes the type of a CUSTOM ingredient as it goes into the bowl, where Cookie reads it in Copy,
 * and accepts CUSTOM ingredients as special ones beside those that the base accepts.
 */
namespace Corvel.QZB.Desserts.Cookie;

/// <summary>Remembers what was mixed into the dough.</summary>
public class CookieLayerController : LayerController
{
    public string MixinType { get; set; } = "";

    public override void OnIngredientAdded(Ingredient ingredient, float quantity, bool isTransfer)
    {
        base.OnIngredientAdded(ingredient, quantity, isTransfer);
        // The last one counts: a positive quantity replaces the noted type, and zero or less
        // clears it, whichever type was noted.
        if (ingredient.IngredientCategory == BakingEnums.eIngredientCategory.CUSTOM)
            MixinType = quantity > 0 ? ingredient.IngredientType : "";
    }

    protected override bool ShouldTryAddingSpecialIngredient(Ingredient ingredient) =>
        base.ShouldTryAddingSpecialIngredient(ingredient) || ingredient.IngredientCategory == BakingEnums.eIngredientCategory.CUSTOM;
}
