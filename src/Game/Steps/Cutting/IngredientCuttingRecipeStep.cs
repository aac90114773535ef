/*
 * Holds the limits and paths of a cutting step and collects what was cut in it. LoadStep fills the
 * settings from XML and keeps the defaults for what is absent. AddIngredientsForStep then gathers
 * the quantities by type, and the ingredient text and the instruction are made from them.
 */
using System.Globalization;
using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>The child cuts things from the tray, as many as it likes or as the dish holds.</summary>
public class IngredientCuttingRecipeStep(XElement element) : RecipeStep(element)
{
    public const string ATTRIBUTE_MAX_NB_TO_ADD_INGREDIENTS = "maxNumberOfIngredientToAdd";
    public const string ATTRIBUTE_MIN_NB_TO_ADD_INGREDIENTS = "minNumberOfIngredientToAdd";
    public const string ATTRIBUTE_WILL_DROP = "willDrop";
    public const string ATTRIBUTE_WILL_SLIDE = "willSlide";
    public const string DROPPABLE_PATH = "droppablePath";
    public const string CUTTABLE_PATH = "cuttablePath";
    public const string ADD_INGREDIENTS_TO_STEP = "addIngredientsToStep";

    /// <summary>
    /// Keyed by type, in the order in which each was first added; adding more of a type keeps its
    /// place.
    /// </summary>
    protected readonly OrderedDictionary<string, RecipeIngredient> m_AddedIngredients = [];
    int m_MaxNumberOfIngredientToAdd = -1;
    /// <summary>
    /// Stays -1 if not given, which is below a maximum of 3, so IsChoiceOpen is true. The choice is
    /// closed only when a maximum is set and the minimum reaches it, as with 3 and 3.
    /// </summary>
    int m_MinNumberOfIngredientToAdd = -1;
    bool m_WillDrop = true;
    bool m_WillSlide;
    bool m_AddIngredientsToStep = true;
    string m_DroppablePath = "IngredientObject/Droppable";
    string _cuttablePath = "IngredientObject/Cuttable";

    public OrderedDictionary<string, RecipeIngredient> AddedIngredients => m_AddedIngredients;

    /// <summary>-1: the child decides when it is enough.</summary>
    public int MaxNbIngredientsToAdd => m_MaxNumberOfIngredientToAdd;
    public int MinNbIngredientsToAdd => m_MinNumberOfIngredientToAdd;

    /// <summary>The child may stop before there is as much as possible.</summary>
    public bool IsChoiceOpen => MaxNbIngredientsToAdd == -1 || MinNbIngredientsToAdd < MaxNbIngredientsToAdd;
    public bool WillDrop => m_WillDrop;
    public bool WillSlide => m_WillSlide;
    public string DroppablePath => m_DroppablePath;
    public string CuttablePath => _cuttablePath;
    public bool AddIngredientsToStep => m_AddIngredientsToStep;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        // The maximum goes through GetUserValuesFromConfig, which writes to the field by
        // reference; without the attribute it stays -1.
        if (element.Text(ATTRIBUTE_MAX_NB_TO_ADD_INGREDIENTS) is { } most)
            GetUserValuesFromConfig(most, ref m_MaxNumberOfIngredientToAdd);
        // Read as a plain whole number in the invariant culture; other text makes int.Parse throw.
        if (element.Text(ATTRIBUTE_MIN_NB_TO_ADD_INGREDIENTS) is { } least)
            m_MinNumberOfIngredientToAdd = int.Parse(least, CultureInfo.InvariantCulture);
        m_WillDrop = element.Flag(ATTRIBUTE_WILL_DROP, true);
        m_WillSlide = element.Flag(ATTRIBUTE_WILL_SLIDE, false);
        m_AddIngredientsToStep = element.Flag(ADD_INGREDIENTS_TO_STEP, true);
        // Without the attribute the path given at the field remains.
        m_DroppablePath = element.Text(DROPPABLE_PATH) ?? m_DroppablePath;
        _cuttablePath = element.Text(CUTTABLE_PATH) ?? _cuttablePath;
    }

    public virtual void AddIngredientsForStep(string type, float quantity, BakingEnums.eIngredientUnit unit)
    {
        // Quantities are summed only within one unit: 2 and then 3 of the same type and unit share
        // one entry. A different unit is logged as an error and leaves the entry as it was,
        // because the two numbers cannot be added.
        if (!m_AddedIngredients.TryGetValue(type, out var added))
            m_AddedIngredients[type] = new RecipeIngredient(type, quantity, unit, false);
        else if (added.QuantityUnit == unit)
            added.AddQuantity(quantity);
        else
            Log.Error("Trying to add a different unit to an already added ingredient");
    }

    public override bool BringsDishLater => true;

    public override string GetIngredientText() => AddIngredientsRecipeStep.GetIngredientText(m_AddedIngredients);

    /// <summary>
    /// Follows what has been cut so far, so it has to be asked for again after something is added.
    /// </summary>
    public override string GetInstruction() => GetIngredientText();
}
