using System.Globalization;
using System.Xml.Linq;
using Corvel.Localization.Services;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>A surface is painted until enough of it is covered.</summary>
public class RevealingRecipeStep(XElement element) : RecipeStep(element)
{
    public float CompletionThreshold { get; private set; }

    /// <summary>The part of the dish whose canvases count; none is the whole dish.</summary>
    public string? CanvasParent { get; private set; }
    public bool CompleteOnAllCanvasFilled { get; set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        CompletionThreshold = element.Number("completionThreshold", 0);
        CanvasParent = element.Text("canvasParent");
        CompleteOnAllCanvasFilled = element.LooseFlag("mustFillAllCanvas");
    }
}

/// <summary>A mould is buttered.</summary>
public class GreaseRecipeStep(XElement element) : RevealingRecipeStep(element)
{
    public bool AutoCompleteAndFinish { get; private set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        AutoCompleteAndFinish = element.LooseFlag("autoCompleteAndFinish");
    }
}

/// <summary>Patterns to choose from.</summary>
public class ApplyTextureRecipeStep(XElement element) : RecipeStep(element)
{
    /// <summary>Their folder; the name of an item is put right behind it.</summary>
    public string TexturesPath { get; private set; } = "";
    public bool BounceOnTextureSwap { get; private set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        TexturesPath = element.Text("texturePath") ?? "";
        BounceOnTextureSwap = element.Flag("bounceOnTextureSwap", false);
    }
}

/// <summary>The paint is fetched out of a bowl.</summary>
public class DipAndRevealRecipeStep(XElement element) : RevealingRecipeStep(element)
{
    /// <summary>The rest is painted for the child, and the step is over.</summary>
    public bool AutoCompleteAndFinish { get; private set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        AutoCompleteAndFinish = element.LooseFlag("autoCompleteAndFinish");
    }
}

/// <summary>Something is dipped into a bowl once.</summary>
public class DippingRecipeStep(XElement element) : RecipeStep(element)
{
    /// <summary>Else the dish itself is dipped.</summary>
    public bool UseApplianceForDipping { get; private set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        UseApplianceForDipping = element.Flag("useApplianceForDipping", false);
    }
}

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

public class CustomIcingRecipeStep(XElement element) : IcingRecipeStep(element)
{
    public bool AutoCompleteAndFinish { get; private set; }
    public bool AutoCompleteOnNext { get; private set; }
    public bool SelectUpgradeAutomatically { get; private set; }
    public bool ShowNextButton { get; private set; }

    /// <summary>-1 asks the child.</summary>
    public int DefaultIcingAppliance { get; private set; } = -1;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        AutoCompleteAndFinish = element.LooseFlag("autoCompleteAndFinish");
        AutoCompleteOnNext = element.LooseFlag("autoCompleteOnNext");
        ShowNextButton = element.LooseFlag("showNextButton");
        SelectUpgradeAutomatically = element.Flag("selectUpgradeAutomatically", false);
        DefaultIcingAppliance = element.Whole("defaultApplianceIndex", -1);
    }

    public override string GetIngredientText() => Names(AddedItems.Keys, "{0}");
}

public class SprinklesRecipeStep(XElement element) : RecipeStep(element)
{
    public string? CanvasParent { get; private set; }
    public bool ShowTools { get; private set; }

    /// <summary>Else a grain falls only where the finger comes down.</summary>
    public bool AllowDrag { get; private set; } = true;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        CanvasParent = element.Text("canvasParent");
        ShowTools = element.Flag("showTools", false);
        AllowDrag = element.Flag("allowDrag", true);
    }

    public override string GetInstruction() => AddedItems.Count == 0 ? "" : SetTextToBold(base.GetInstruction())!;
}
