using System.Globalization;
using System.Text;

namespace Corvel.QZB;

public static class BakingEnums
{
    public enum eIngredientUnit
    {
        CUP,
        TEASPOON,
        UNIT,
        DROP,
        ML,
    }

    public enum eIngredientCategory
    {
        LIQUID,
        POWDER,
        SOLID,
        OTHER,
        CUSTOM,
    }

    public enum eComponentTypes
    {
        BOWL,
        DESSERT,
        APPLIANCE_TOOL,
        INGREDIENT,
        RECIPE_ITEM,
    }

    /// <summary>"APPLIANCE_TOOL" is "ApplianceTool".</summary>
    public static string EnumToAssetName(string enumValue) =>
        string.Concat(
            enumValue.ToLowerInvariant().Split('_', StringSplitOptions.RemoveEmptyEntries).Select(p => char.ToUpperInvariant(p[0]) + p[1..])
        );

    /// <summary>"ApplianceTool" is "APPLIANCE_TOOL".</summary>
    public static string AssetNameToEnum(string assetName)
    {
        var text = new StringBuilder(assetName.Length + 8);
        for (int i = 0; i < assetName.Length; i++)
        {
            char c = assetName[i];
            if (i > 0 && char.IsLetter(assetName[i - 1]) && (char.IsUpper(c) || !char.IsLetter(c)))
                text.Append('_').Append(c);
            else
                text.Append(char.ToUpper(c, CultureInfo.InvariantCulture));
        }
        return text.ToString();
    }
}
