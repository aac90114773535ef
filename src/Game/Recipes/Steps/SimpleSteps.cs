using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>The child chooses a tool for later steps.</summary>
public class ApplianceSelectionRecipeStep(XElement element) : RecipeStep(element)
{
    public const string ADD_AS_PERSISTENT_OBJECT_ATTRIBUTE = "addAsPersistentObject";
    public const string HIDE_APPLIANCE_AFTER_SELECTION = "hideApplianceAfterSelection";
    public bool AddAsPersistentObject { get; private set; }
    public bool HideApplianceAfterSelection { get; private set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        AddAsPersistentObject = element.Flag(ADD_AS_PERSISTENT_OBJECT_ATTRIBUTE, false);
        HideApplianceAfterSelection = element.Flag(HIDE_APPLIANCE_AFTER_SELECTION, false);
    }
}

public class LunchboxApplianceSelectionRecipeStep(XElement element) : ApplianceSelectionRecipeStep(element)
{
    public bool SelectUpgradeAutomatically { get; private set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        SelectUpgradeAutomatically = element.Flag("selectUpgradeAutomatically", false);
    }
}

public class PreparationRecipeStep(XElement element) : RecipeStep(element)
{
    public bool HideOnEnd { get; set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        HideOnEnd = element.LooseFlag("hideOnEnd");
    }
}

public class WaitForAnimatorEventRecipeStep(XElement element) : RecipeStep(element);

public class EatRecipeStep(XElement element) : RecipeStep(element);

public class DrinkRecipeStep(XElement element) : EatRecipeStep(element);

public class BoilingRecipeStep(XElement element) : EatRecipeStep(element)
{
    public const string ATTRIBUTE_ANIMATION_NAME = "animationPrefabName";
    string _boilingAnimationPrefabName = "";
    public string BoilingAnimationPrefabName => _boilingAnimationPrefabName;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        _boilingAnimationPrefabName = element.Text(ATTRIBUTE_ANIMATION_NAME) ?? "";
    }
}

/// <summary>Shows a text and waits for the next button.</summary>
public class EmptyRecipeStep(XElement element) : RecipeStep(element)
{
    public const string SCENE_TEXT_TAG = "text";
    public string? SceneText { get; private set; }

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        SceneText = element.Text(SCENE_TEXT_TAG);
    }
}

public class IntroRecipeStep(XElement element) : RecipeStep(element)
{
    public override bool ShowPausePanel() => false;
}

/// <summary>The finished dish is celebrated; nobody goes back to that.</summary>
public class PayoffRecipeStep(XElement element) : RecipeStep(element)
{
    public const string TAKE_RECIPE_PHOTO_IN_PAYOFF_ATTRIBUTE = "takeRecipePhotoInPayoff";
    public bool TakeRecipePhotoInPayoff { get; private set; }

    public override bool ShouldSkipStepOnPrevious() => true;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        TakeRecipePhotoInPayoff = element.Flag(TAKE_RECIPE_PHOTO_IN_PAYOFF_ATTRIBUTE, true);
    }
}
