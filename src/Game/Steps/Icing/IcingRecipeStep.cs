using System.Globalization;
using System.Xml.Linq;
using Corvel.Localization.Services;

namespace Corvel.QZB;

public class IcingRecipeStep(XElement element) : RevealingRecipeStep(element)
{
    protected static string Names(IEnumerable<string> items, string form) =>
        CoreServices.Get<ILocalizationService>() is not { } texts
            ? ""
            : SetTextToBold(
                string.Join(
                    ", ",
                    items.Select(i => texts.GetText(string.Format(CultureInfo.InvariantCulture, form, BakingEnums.AssetNameToEnum(i))))
                )
            )!;

    public static string GetIngredientText(IReadOnlyDictionary<string, float> items) => Names(items.Keys, "INGREDIENT_{0}");

    public override string GetIngredientText() => GetIngredientText(AddedItems);

    public override string GetInstruction() => GetIngredientText();
}
