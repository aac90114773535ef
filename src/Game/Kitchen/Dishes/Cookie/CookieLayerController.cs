namespace Corvel.QZB.Desserts.Cookie;

/// <summary>Remembers what was mixed into the dough.</summary>
public class CookieLayerController : LayerController
{
    /// <summary>Each kind that was mixed in, with spaces between.</summary>
    public string MixinType { get; set; } = "";

    public override void OnIngredientAdded(Ingredient ingredient, float quantity, bool isTransfer)
    {
        base.OnIngredientAdded(ingredient, quantity, isTransfer);
        if (ingredient.IngredientCategory != BakingEnums.eIngredientCategory.CUSTOM)
            return;
        var others = CookieVisual.Kinds(MixinType).Where(kind => kind != ingredient.IngredientType);
        MixinType = string.Join(' ', quantity > 0 ? others.Append(ingredient.IngredientType) : others);
    }

    protected override bool ShouldTryAddingSpecialIngredient(Ingredient ingredient) =>
        base.ShouldTryAddingSpecialIngredient(ingredient) || ingredient.IngredientCategory == BakingEnums.eIngredientCategory.CUSTOM;
}
