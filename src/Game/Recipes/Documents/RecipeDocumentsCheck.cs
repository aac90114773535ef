using System.Xml;
using System.Xml.Linq;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>
/// Reads every recipe as the game does. Each kind of step must be played somewhere, else nobody sees it break.
/// </summary>
public class RecipeDocumentsCheck : IContentCheck
{
    const string Catalogue = RecipeManager.PATH + "Ingredients";
    const string Flow = "XML/Flow";
    const string StepAction = "_RECIPE_STEP";

    public void Check(Action<string> fault)
    {
        HashSet<string> actions = [.. Root(Flow)?.Descendants("action").Select(a => a.Text("key") ?? "") ?? []];
        HashSet<string> ingredients = [.. Root(Catalogue)?.Elements("ingredient").Select(i => i.Text("name") ?? "") ?? []];
        HashSet<string> unplayed = [.. actions.Where(a => a.EndsWith(StepAction, StringComparison.Ordinal))];
        foreach (
            var file in Assets
                .Roots.SelectMany(r => r.Files)
                .Where(f => f.Path.StartsWith(RecipeManager.PATH, StringComparison.Ordinal) && f.Path != Catalogue)
                .DistinctBy(f => f.Path)
                .ToArray()
        )
        {
            if (Root(file.Path) is not { } root)
                continue;
            unplayed.ExceptWith(root.Elements("steps").Elements().Select(ActionOf));
            Check(root, actions, ingredients, (at, what) => fault($"{file.File}({at.LineNumber},{at.LinePosition}): {what}"));
        }
        foreach (string action in unplayed)
            fault($"{Flow}.xml: no recipe has a step for {action}");
    }

    static string ActionOf(XElement step) => RecipeStep.STEP_SCENE_PREFIX + BakingEnums.AssetNameToEnum(step.Name.LocalName + "RecipeStep");

    static XElement? Root(string path)
    {
        try
        {
            return Assets.ByPath<TextAsset>(path) is { } text ? XDocument.Parse(text.Text, LoadOptions.SetLineInfo).Root : null;
        }
        catch (XmlException)
        {
            return null;
        } // told already, with its place
    }

    static void Check(XElement root, HashSet<string> actions, HashSet<string> ingredients, Action<IXmlLineInfo, string> fault)
    {
        HashSet<string> things = [];
        foreach (var component in root.Element("Components")?.Elements("Component") ?? [])
            if (!things.Add(component.Text("name") ?? ""))
                fault(component, $"the component '{component.Text("name")}' is there twice");
        foreach (var component in root.Element("Components")?.Elements("Component") ?? [])
            if (component.Text("copyFrom") is { Length: > 0 } from && !things.Contains(from))
                fault(component, $"'{component.Text("name")}' copies '{from}', which is no component");

        if (root.Text(Recipe.ExitActionKey) is { } exit && !actions.Contains(exit))
            fault(root, $"it ends with {exit}, which is no action of the flow");
        foreach (var step in root.Element("steps")?.Elements().ToArray() ?? [])
        {
            string action = ActionOf(step);
            if (!actions.Contains(action))
                fault(step, $"the step <{step.Name}> has no action {action} in the flow");
            else if (!RecipeStepBuilder.Knows(step))
                fault(step, $"the step <{step.Name}> has no class");
            foreach (string name in Recipe.NamesIn(step))
                if (!things.Contains(name))
                    fault(step, $"the step <{step.Name}> uses '{name}', which is no component");
            foreach (var ingredient in step.Element("ingredients")?.Elements("ingredient") ?? [])
                if (ingredient.Text("name") is { } name && !ingredients.Contains(name))
                    fault(step, $"the step <{step.Name}> adds '{name}', which is no ingredient");
            foreach (var voice in step.Descendants(RecipeStep.VOICE_OVER_TAG))
            foreach (string lack in VoiceFiles.FindFaults(voice.Text(RecipeStep.VOICE_OVER_PATH_ATTRIBUTE) ?? ""))
                fault(voice, lack);
            if (PlacesOf(step) is { } places && ThingsOf(step) is var count && count > places)
                fault(step, $"the step <{step.Name}> has {count} things for {places} places");
            if (!RecipeStepBuilder.Knows(step))
                step.Remove();
        }
        try
        {
            Recipe recipe = new(root);
            foreach (var step in recipe.Steps)
                if (StepNeeds.LackOf(step, Template) is { } lack)
                    fault(step.Element, $"the step <{step.StepName}> has no {lack}");
                else if (step is RevealingRecipeStep { CanvasParent: { Length: > 0 } part } && !MayBePainted(step, part, Template))
                    fault(step.Element, $"the step <{step.StepName}> finds no canvas '{part}'");

            SceneObject? Template(string name) => TemplateOf(recipe.FindComponent(name));
        }
        catch (Exception e) when (e is FormatException or ArgumentException)
        {
            fault(root, e.Message);
        }
    }

    /// <summary>A dish without any canvas gets its own while it is made.</summary>
    static bool MayBePainted(RecipeStep step, string part, Func<string, SceneObject?> template)
    {
        var canvases = step.StepComponents.Keys.SelectMany(name => template(name)?.GetAllInChildren<RevealingCanvas>(true) ?? []).ToArray();
        return canvases.Length == 0 || Array.Exists(canvases, canvas => IsIn(canvas.Transform, part));
    }

    static bool IsIn(Transform? at, string part) => at is not null && (at.Owner.Name == part || IsIn(at.Parent, part));

    static SceneObject? TemplateOf(RecipeComponent? thing) =>
        thing is null ? null : RecipeAssetsLoader.TemplateOf(thing.PrefabName ?? "", BakingEnums.EnumToAssetName($"{thing.ComponentType}"));

    /// <summary>How many things stand on the table: eggs one by one, flour as one heap.</summary>
    static int ThingsOf(XElement step)
    {
        float count = 0;
        foreach (var quantity in step.Elements("ingredients").Elements("ingredient").Elements("quantity"))
            count += quantity.Text("type") == "UNIT" ? MathF.Ceiling(quantity.Number("value", 1)) : 1;
        return (int)count;
    }

    /// <summary>Where the things of a step stand in its scene; none where they come one after another.</summary>
    static int? PlacesOf(XElement step)
    {
        if (step.Name != "AddIngredients" || Assets.FileAt($"Scenes/{step.Name}Step", ".scene.xml") is not { } scene)
            return null;
        return XDocument
            .Parse(scene.ReadText())
            .Descendants(nameof(AddIngredientsSceneSetup))
            .Attributes(nameof(AddIngredientsSceneSetup.m_IngredientAnchors))
            .ElementAtOrDefault(step.Whole(RecipeStep.SCENE_SETUP_INDEX_ATTRIBUTE_KEY, 0))
            ?.Value.Split(';')
            .Length;
    }
}
