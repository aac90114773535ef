using System.Globalization;
using System.Xml.Linq;
using Corvel.Localization.Services;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>The child colours what is in the bowl.</summary>
public class AddFoodColoringRecipeStep(XElement element) : RecipeStep(element), IAddsIngredients
{
    public const string FOOD_COLORING_INSTRUCTION_TAG = "foodColoringInstruction";
    public const string FOOD_COLORING_INGREDIENT_TAG = "foodColoringIngredient";
    public const string NUMBER_OF_REQUIRED_DROPS_TAG = "requiredDrops";
    static readonly Dictionary<string, List<RecipeIngredient>> s_none = [];

    string? m_FoodColoringInstruction;
    string? m_FoodColoringIngredient;
    int m_NumberOfRequiredDrops;

    /// <summary>From so many drops of one colour on the child may go on.</summary>
    public int NumberOfRequiredDrops => m_NumberOfRequiredDrops;
    IReadOnlyDictionary<string, List<RecipeIngredient>> IAddsIngredients.IngredientsToAdd => s_none;
    bool IAddsIngredients.CountsItsBowlOnly => true;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        m_FoodColoringInstruction = element.Text(FOOD_COLORING_INSTRUCTION_TAG);
        m_FoodColoringIngredient = element.Text(FOOD_COLORING_INGREDIENT_TAG);
        m_NumberOfRequiredDrops = element.Whole(NUMBER_OF_REQUIRED_DROPS_TAG, 0);
    }

    static string NameOf(string colour) => Localized(BakingEnums.AssetNameToEnum(colour));

    public string? GetFoodColoringName() => AddedItems.Count == 0 ? null : AddedItems.GetAt(0).Key;

    public string GetSelectedItemText() => GetFoodColoringName() is { } colour ? NameOf(colour) : "";

    public override string GetInstruction() =>
        GetFoodColoringName() is null || string.IsNullOrEmpty(m_FoodColoringInstruction)
            ? ""
            : string.Format(CultureInfo.InvariantCulture, Localized(m_FoodColoringInstruction), SetTextToBold(GetSelectedItemText()));

    public override string GetIngredientText() =>
        AddedItems.Count == 0 || string.IsNullOrEmpty(m_FoodColoringIngredient) || CoreServices.Get<ILocalizationService>() is null
            ? ""
            : "• "
                + string.Format(
                    CultureInfo.InvariantCulture,
                    Localized(m_FoodColoringIngredient),
                    SetTextToBold(string.Join(", ", AddedItems.Keys.Select(NameOf)))
                );
}
