using System.Globalization;
using System.Xml.Linq;
using Corvel.Localization.Services;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>The child brings things to the bowl: what there is to add, and what was really added.</summary>
public class AddIngredientsRecipeStep(XElement element) : RecipeStep(element), IAddsIngredients
{
    public const string LOCALIZED_KEY_INGREDIENT_NEUTRAL = "INGREDIENT_{0}";
    public const string LOCALIZED_KEY_INGREDIENT_SINGULAR = "INGREDIENT_{0}_SINGULAR";
    public const string LOCALIZED_KEY_INGREDIENT_PLURIAL = "INGREDIENT_{0}_PLURIAL";
    public const string LOCALIZED_KEY_INGREDIENT_UNIT_SINGULAR = "INGREDIENT_{0}_SINGULAR";
    public const string LOCALIZED_KEY_INGREDIENT_UNIT_PLURIAL = "INGREDIENT_{0}_PLURIAL";
    public const string LOCALIZED_KEY_RECIPE_INGREDIENT_BY_UNIT = "RECIPE_INGREDIENT_BY_UNIT";
    public const string LOCALIZED_KEY_RECIPE_GENERIC_INGREDIENT = "RECIPE_GENERIC_INGREDIENT";
    public const string LOCALIZED_KEY_RECIPE_INGREDIENT_WITHOUT_QUANTITIES = "RECIPE_GENERIC_INGREDIENT_WITHOUT_QUANTITIES";
    public const string ATTRIBUTE_SET_INSTRUCTIONS_BOLD = "setInstructionBold";
    public const string INGREDIENT_SPECIFIC_PATH_ATTRIBUTE = "prefabPath";
    public const string UseExclusiveQuantityAttribute = "exclusiveQuantity";
    public const string UseOnlyOneIngredientOfManyAttribute = "useOnlyOneIngredientOfManyAttribute";

    protected readonly OrderedDictionary<string, List<RecipeIngredient>> m_ToAddIngredients = [];
    protected readonly OrderedDictionary<string, RecipeIngredient> m_AddedIngredientsForInstructions = [];
    protected bool m_SetInstructionBold;
    protected bool _useExclusiveQuantity;
    protected bool _useOnlyOneIngredientOfMany;
    protected string m_IngredientPrefabPath = "";

    public OrderedDictionary<string, List<RecipeIngredient>> ToAddIngredientsList => m_ToAddIngredients;

    /// <summary>In the order in which each thing first reached the bowl.</summary>
    public OrderedDictionary<string, RecipeIngredient> AddedIngredientsForInstruction => m_AddedIngredientsForInstructions;
    public string IngredientPrefabPath => m_IngredientPrefabPath;
    public bool UseExclusiveQuantity => _useExclusiveQuantity;
    public bool UseOnlyOneIngredientOfMany => _useOnlyOneIngredientOfMany;
    IReadOnlyDictionary<string, List<RecipeIngredient>> IAddsIngredients.IngredientsToAdd => m_ToAddIngredients;
    bool IAddsIngredients.CountsItsBowlOnly => _useExclusiveQuantity;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        m_SetInstructionBold = element.Flag(ATTRIBUTE_SET_INSTRUCTIONS_BOLD, false);
        m_IngredientPrefabPath = element.Text(INGREDIENT_SPECIFIC_PATH_ATTRIBUTE) ?? "";
        _useExclusiveQuantity = element.LooseFlag(UseExclusiveQuantityAttribute);
        _useOnlyOneIngredientOfMany = element.LooseFlag(UseOnlyOneIngredientOfManyAttribute);
        if (element.Element("ingredients") is not { } ingredients)
            return;
        if (ingredients.Element("ingredient") is null)
            Log.Error(" No ingredients in this recipe ");
        foreach (var ingredient in ingredients.Elements("ingredient"))
            LoadIngredient(ingredient);
    }

    /// <summary>None when the catalogue does not know it.</summary>
    internal static RecipeIngredient? ReadIngredient(XElement element)
    {
        string name = element.Needed("name");
        var quantity = element.Element("quantity") ?? throw new FormatException($"The ingredient '{name}' has no quantity.");
        if (!RecipeManager.Ingredients.ContainsKey(name))
        {
            Log.Warning($"Can't load the ingredient {name}. It isn't defined.");
            return null;
        }
        if (!Enum.TryParse(quantity.Needed("type"), out BakingEnums.eIngredientUnit unit))
            throw new FormatException($"'{quantity.Text("type")}' is no unit of the ingredient '{name}'.");
        return new RecipeIngredient(
            name,
            quantity.Needed("value"),
            unit,
            element.Text(INGREDIENT_SPECIFIC_PATH_ATTRIBUTE),
            quantity.Attribute("excludedFromMaxQuantity") is not null
        );
    }

    /// <summary>Flour is one heap however often it is named; every egg is an egg of its own.</summary>
    void LoadIngredient(XElement element)
    {
        if (ReadIngredient(element) is not { } added)
            return;
        if (!m_ToAddIngredients.TryGetValue(added.IngredientType, out var amounts))
            m_ToAddIngredients[added.IngredientType] = [added];
        else if (RecipeManager.Ingredients[added.IngredientType].IsSingleItem)
            amounts.Add(added);
        else
            amounts[0].AddQuantity(added.Quantity);
    }

    public virtual void AddIngredientsForStep(string type, float quantity, BakingEnums.eIngredientUnit unit)
    {
        AddItem(type, quantity);
        if (!m_AddedIngredientsForInstructions.TryGetValue(type, out var added))
            m_AddedIngredientsForInstructions[type] = new RecipeIngredient(type, quantity, unit, false);
        else if (added.QuantityUnit == unit)
            added.AddQuantity(quantity);
        else
            Log.Error("Trying to add a different unit to an already added ingredient");
    }

    static string Filled(string form, params object?[] values) => string.Format(CultureInfo.InvariantCulture, form, values);

    protected static string Name(string form, string type, bool bold)
    {
        string name = Localized(Filled(form, BakingEnums.AssetNameToEnum(type)));
        return bold ? SetTextToBold(name)! : name;
    }

    static string Names(IEnumerable<string> types, string form = LOCALIZED_KEY_INGREDIENT_NEUTRAL) =>
        CoreServices.Get<ILocalizationService>() is null ? "" : string.Join(", ", types.Select(t => Name(form, t, false)));

    /// <summary>As the present dish calls them: the fruit of a shake is not that of a cake.</summary>
    public static string GetNamesOfRecipe(IEnumerable<string> types) =>
        RecipeManager.Instance.Recipe is { } recipe
            ? SetTextToBold(Names(types, $"{recipe.RecipeName.ToUpperInvariant()}_{LOCALIZED_KEY_INGREDIENT_NEUTRAL}"))!
            : "";

    public override string GetIngredientText() => GetIngredientText(m_AddedIngredientsForInstructions);

    public static string GetIngredientText(IReadOnlyDictionary<string, RecipeIngredient> added) => SetTextToBold(Names(added.Keys))!;

    public override string GetInstruction() => m_SetInstructionBold ? GetIngredientText() : Names(m_AddedIngredientsForInstructions.Keys);

    /// <summary>One line of the recipe card for each thing.</summary>
    public string GetNonIngredient(IReadOnlyDictionary<string, RecipeIngredient> added, bool displayQuantities) =>
        string.Concat(
            added.Values.Select(i =>
                $"- {GetIngredientDescription(LOCALIZED_KEY_INGREDIENT_NEUTRAL, LOCALIZED_KEY_INGREDIENT_SINGULAR, LOCALIZED_KEY_INGREDIENT_PLURIAL, i.IngredientType, i.Quantity, i.QuantityUnit, i.Fraction, displayQuantities, false)}\n/\n"
            )
        );

    public virtual string GetIngredientDescription(
        string neutralKey,
        string singularKey,
        string pluralKey,
        string type,
        float quantity,
        BakingEnums.eIngredientUnit unit,
        string fraction,
        bool displayQuantities,
        bool bold
    ) =>
        unit == BakingEnums.eIngredientUnit.UNIT
            ? GetUnitIngredientDescription(neutralKey, singularKey, pluralKey, type, quantity, unit, fraction, displayQuantities, bold)
            : GetNonUnitIngredientDescription(neutralKey, singularKey, pluralKey, type, quantity, unit, displayQuantities, bold);

    protected virtual string GetUnitIngredientDescription(
        string neutralKey,
        string singularKey,
        string pluralKey,
        string type,
        float quantity,
        BakingEnums.eIngredientUnit unit,
        string fraction,
        bool displayQuantities,
        bool bold
    ) =>
        CoreServices.Get<ILocalizationService>() is null ? ""
        : displayQuantities
            ? Filled(Localized(LOCALIZED_KEY_RECIPE_INGREDIENT_BY_UNIT), fraction, Name(quantity > 1 ? pluralKey : singularKey, type, bold))
        : Filled(Localized(LOCALIZED_KEY_RECIPE_INGREDIENT_WITHOUT_QUANTITIES), Name(neutralKey, type, bold));

    protected virtual string GetNonUnitIngredientDescription(
        string neutralKey,
        string singularKey,
        string pluralKey,
        string type,
        float quantity,
        BakingEnums.eIngredientUnit unit,
        bool displayQuantities,
        bool bold
    )
    {
        if (CoreServices.Get<ILocalizationService>() is null)
            return "";
        string name = Name(neutralKey, type, bold);
        return !displayQuantities
            ? Filled(Localized(LOCALIZED_KEY_RECIPE_INGREDIENT_WITHOUT_QUANTITIES), name)
            : Filled(
                Localized(LOCALIZED_KEY_RECIPE_GENERIC_INGREDIENT),
                BakingUtils.ConvertFloatToFraction(quantity),
                Localized(Filled(quantity > 1 ? LOCALIZED_KEY_INGREDIENT_UNIT_PLURIAL : LOCALIZED_KEY_INGREDIENT_UNIT_SINGULAR, unit)),
                name
            );
    }
}
