namespace Corvel.QZB;

/// <summary>What one bowl gets in the course of the recipe.</summary>
public class BowlPreparation
{
    public class CategorizedIngredients
    {
        readonly List<RecipeIngredient> _ingredients = [];
        public float ExpectedQuantityInMLs { get; set; }

        public void Add(RecipeIngredient ingredient)
        {
            if (_ingredients.Contains(ingredient))
                return;
            _ingredients.Add(ingredient);
            ExpectedQuantityInMLs += BakingUtils.ConvertToMillimiters(ingredient);
        }
    }

    readonly CategorizedIngredients _liquids = new();
    readonly CategorizedIngredients _powders = new();
    readonly CategorizedIngredients _solids = new();
    readonly CategorizedIngredients _others = new();
    readonly CategorizedIngredients _customs = new();

    public CategorizedIngredients this[BakingEnums.eIngredientCategory category] =>
        category switch
        {
            BakingEnums.eIngredientCategory.LIQUID => _liquids,
            BakingEnums.eIngredientCategory.POWDER => _powders,
            BakingEnums.eIngredientCategory.SOLID => _solids,
            BakingEnums.eIngredientCategory.OTHER => _others,
            BakingEnums.eIngredientCategory.CUSTOM => _customs,
            _ => throw new ArgumentOutOfRangeException(nameof(category)),
        };

    public void Add(RecipeIngredient ingredient) =>
        this[RecipeManager.Ingredients[ingredient.IngredientType].IngredientCategory].Add(ingredient);

    public float GetExpectedQuantity(BakingEnums.eIngredientCategory category) => this[category].ExpectedQuantityInMLs;
}
