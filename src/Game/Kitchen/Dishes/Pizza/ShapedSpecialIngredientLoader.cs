/*
 * Loads a topping from the folder of the present shape, for example
 * SpecialIngredient/IngredientLayer/Pizza/Circle. The enum name is part of the path, so renaming
 * it changes where the topping is sought.
 */
namespace Corvel;

/// <summary>Toppings as they lie on dough of this shape.</summary>
public class ShapedSpecialIngredientLoader : Component, ISpecialIngredientLoader
{
    const string BaseLayer = "SpecialIngredient/IngredientLayer/Pizza";

    [Authored]
    ShapedDough? _shapedDough;

    public SpecialIngredient? LoadIngredient(string ingredientType) =>
        _shapedDough == null
            ? null
            : RecipeAssetsLoader.LoadAssetItem<SpecialIngredient>(ingredientType, $"{BaseLayer}/{_shapedDough.CurrentPizzaShape}");
}
