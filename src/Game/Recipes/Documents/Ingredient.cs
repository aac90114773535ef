using System.Globalization;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>One kind of ingredient as the catalogue tells of it.</summary>
public class Ingredient
{
    public const float DEFAULT_ML_TO_UNIT_CONVERSION = 50;

    string m_IngredientType = "";
    BakingEnums.eIngredientCategory m_IngredientCategory;
    Color m_Tint;
    Color m_HighlightTint;
    Color m_OutlineTint;
    float m_Intensity;
    float m_UnitToMl = DEFAULT_ML_TO_UNIT_CONVERSION;
    readonly bool m_IsSingleItem;

    public Ingredient(string key, IReadOnlyDictionary<string, string> attributesList, bool isSingleItem)
    {
        InitIngredients(key, attributesList);
        m_IsSingleItem = isSingleItem;
    }

    public string IngredientType => m_IngredientType;
    public BakingEnums.eIngredientCategory IngredientCategory => m_IngredientCategory;
    public Color Tint => m_Tint;
    public Color HighlightTint => m_HighlightTint;
    public Color OutlineTint => m_OutlineTint;
    public float Intensity => m_Intensity;
    public float UnitToMl => m_UnitToMl;
    public bool IsSingleItem => m_IsSingleItem;

    protected virtual void InitIngredients(string key, IReadOnlyDictionary<string, string> attributesList)
    {
        m_IngredientType = key;
        m_IngredientCategory = BakingEnums.eIngredientCategory.OTHER;
        if (!attributesList.TryGetValue("Category", out string? category))
            Log.Error(" The ingredient must have a category ");
        else if (Array.IndexOf(Enum.GetNames<BakingEnums.eIngredientCategory>(), category) is >= 0 and var at)
            m_IngredientCategory = Enum.GetValues<BakingEnums.eIngredientCategory>()[at];
        else
            Log.Error($"the provided category {category} of ingredient {key} is not valid as it is not defined");

        m_Intensity = 1;
        if (attributesList.TryGetValue("Intensity", out string? intensity))
            m_Intensity = Elements.Number(intensity, 1);
        else
            Log.Warning(" The ingredient doesn't have an intensity");
        if (attributesList.TryGetValue("UnitToMl", out string? unit))
            m_UnitToMl = Elements.Number(unit, DEFAULT_ML_TO_UNIT_CONVERSION);

        if (attributesList.TryGetValue("Color", out string? color))
            m_Tint = InitColorArray(color);
        if (attributesList.TryGetValue("HighlightColor", out string? highlight))
            m_HighlightTint = InitColorArray(highlight);
        if (attributesList.TryGetValue("OutlineColor", out string? outline))
            m_OutlineTint = InitColorArray(outline);
    }

    /// <summary>Four bytes, or white.</summary>
    protected virtual Color InitColorArray(string text)
    {
        if (text.Split(',') is not [var r, var g, var b, var a])
            return Color.White;
        return
            byte.TryParse(r, NumberStyles.Any, CultureInfo.InvariantCulture, out byte red)
            && byte.TryParse(g, NumberStyles.Any, CultureInfo.InvariantCulture, out byte green)
            && byte.TryParse(b, NumberStyles.Any, CultureInfo.InvariantCulture, out byte blue)
            && byte.TryParse(a, NumberStyles.Any, CultureInfo.InvariantCulture, out byte alpha)
            ? new Color32(red, green, blue, alpha)
            : Color.White;
    }
}
