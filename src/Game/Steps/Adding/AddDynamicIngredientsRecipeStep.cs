using System.Globalization;
using System.Xml.Linq;
using Corvel.Localization.Services;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>The child chooses from the tray what goes into the bowl: so many kinds, or as many as it likes.</summary>
public class AddDynamicIngredientsRecipeStep(XElement element) : AddIngredientsRecipeStep(element)
{
    public const string ATTRIBUTE_INGREDIENT_TYPE = "ingredientType";
    public const string ATTRIBUTE_INGREDIENT_QUANTITY = "ingredientQuantity";
    public const string ATTRIBUTE_NB_TO_ADD_INGREDIENTS = "numberToAdd";
    public const string ATTRIBUTE_MAX_NB_TO_ADD_INGREDIENTS = "maxNumberOfIngredientToAdd";
    public const string ATTRIBUTE_MIN_NB_TO_ADD_INGREDIENTS = "minNumberOfIngredientToAdd";
    const int Open = -1;

    protected float m_IngredientQuantity = 1;
    protected BakingEnums.eIngredientUnit m_IngredientType = BakingEnums.eIngredientUnit.UNIT;
    protected int m_NumberOfIngredientToAdd = Open;
    protected int m_MinNumberOfIngredients;
    protected int m_MaxNumberOfIngredients;
    protected bool m_UseExactNumberOfIngredients = true;

    public float IngredientQuantity => m_IngredientQuantity;
    public BakingEnums.eIngredientUnit IngredientType => m_IngredientType;

    /// <summary>-1: the child decides when it is enough.</summary>
    public int NumberToAdd => m_NumberOfIngredientToAdd;
    public int MinNumberOfIngredients => m_MinNumberOfIngredients;
    public int MaxNumberOfIngredients => m_MaxNumberOfIngredients;
    public bool UseExactNumberOfIngredients => m_UseExactNumberOfIngredients;

    /// <summary>Kinds that really reached the bowl.</summary>
    int Added => AddedIngredientsForInstruction.Count;
    public bool IsFull => WouldBeFullWith(0);
    public bool IsEnough => m_UseExactNumberOfIngredients ? m_NumberOfIngredientToAdd == Open : Added >= m_MinNumberOfIngredients;

    /// <summary>So many kinds more.</summary>
    public bool WouldBeFullWith(int more) =>
        m_UseExactNumberOfIngredients
            ? m_NumberOfIngredientToAdd != Open && Added + more >= m_NumberOfIngredientToAdd
            : Added + more >= m_MaxNumberOfIngredients;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        m_IngredientQuantity = element.Whole(ATTRIBUTE_INGREDIENT_QUANTITY, 1);
        if (element.Text(ATTRIBUTE_INGREDIENT_TYPE) is { } unit && !Enum.TryParse(unit, out m_IngredientType))
            throw new FormatException($"'{unit}' is no unit.");
        string? least = element.Text(ATTRIBUTE_MIN_NB_TO_ADD_INGREDIENTS);
        string? most = element.Text(ATTRIBUTE_MAX_NB_TO_ADD_INGREDIENTS);
        if (element.Text(ATTRIBUTE_NB_TO_ADD_INGREDIENTS) is { } number)
        {
            GetUserValuesFromConfig(number, ref m_NumberOfIngredientToAdd);
            if (m_NumberOfIngredientToAdd <= 0)
                m_NumberOfIngredientToAdd = Open; // nobody could ever meet it
            return;
        }
        if (least is null && most is null)
            return;
        m_UseExactNumberOfIngredients = false;
        if (most is not null)
            GetUserValuesFromConfig(most, ref m_MaxNumberOfIngredients);
        m_MinNumberOfIngredients = least is null ? m_MaxNumberOfIngredients : int.Parse(least, CultureInfo.InvariantCulture);
        if (most is null)
            m_MaxNumberOfIngredients = m_MinNumberOfIngredients;
    }

    public override string GetInstruction() => GetIngredientText();

    protected override string GetUnitIngredientDescription(
        string neutralKey,
        string singularKey,
        string pluralKey,
        string type,
        float quantity,
        BakingEnums.eIngredientUnit unit,
        string fraction,
        bool displayQuantities,
        bool bold
    ) => CoreServices.Get<ILocalizationService>() is null ? "" : Name(LOCALIZED_KEY_INGREDIENT_NEUTRAL, type, false);
}
