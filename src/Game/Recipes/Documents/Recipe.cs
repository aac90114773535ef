using System.Xml.Linq;
using Corvel.Configurations;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>A dish as its document tells it: its things and its steps in the order of cooking.</summary>
public class Recipe
{
    public const string INGREDIENT_KEY = "ingredientKey";
    public const string INSTRUCTION_KEY = "instructionKey";
    public const string ExitActionKey = "exitAction";
    public const string SCROLLDATA_PATH = "Prefabs/GameScene/Tray/ScrollData/";
    public const string IS_FIRST_TIME_USER_EXPERIENCE_SAVE_KEY_SUFFIX = "_IsFirstTimeUserExperience";
    public const string UsualWallColour = "#CFE9E2";
    public const string UsualTableColour = "#F8DDB4";
    public const string FIRST_TIME_USER_EXPERIENCE_ENABLED_CONFIG_KEY = "FirstTimeUserExperienceEnabled";

    readonly string m_RecipeName;
    readonly Dictionary<BakingEnums.eComponentTypes, Dictionary<string, RecipeComponent>> m_Components = [];
    readonly List<RecipeStep> m_RecipeSteps = [];
    readonly Dictionary<string, string> m_SelectedAppliances = [];
    string m_InstructionKey = "";
    string m_IngredientKey = "";
    bool m_IsFirstTimeUserExperience;
    string? _exitAction;

    public Recipe(string recipeName, string path)
    {
        m_RecipeName = recipeName;
        if (Assets.ByPath<TextAsset>(path) is not { } text)
        {
            Log.Error($" The path to recipe named {path} doesn't exist ");
            return;
        }
        if (recipeName.Length > 0)
            m_IsFirstTimeUserExperience = IsNew(recipeName);
        Read(XDocument.Parse(text.Text).Root!);
    }

    /// <summary>Reads only the document, not what was saved of the child's cooking.</summary>
    internal Recipe(XElement root)
    {
        m_RecipeName = "";
        Read(root);
    }

    /// <summary>Whether the child has still to finish this dish for the first time.</summary>
    public static bool IsNew(string recipeName) =>
        SaveManager.Instance.Load(recipeName + IS_FIRST_TIME_USER_EXPERIENCE_SAVE_KEY_SUFFIX, true);

    public string RecipeName => m_RecipeName;
    public string? ExitAction => _exitAction;
    public string InstructionKey => m_InstructionKey;
    public string IngredientKey => m_IngredientKey;
    public Dictionary<BakingEnums.eComponentTypes, Dictionary<string, RecipeComponent>> Components => m_Components;
    public Dictionary<string, string> SelectedAppliances => m_SelectedAppliances;

    /// <summary>What the kitchen wears while the dish is made.</summary>
    public string WallColour { get; private set; } = UsualWallColour;
    public string TableColour { get; private set; } = UsualTableColour;

    public IReadOnlyList<RecipeStep> Steps => m_RecipeSteps;
    public int NbRecipeSteps => m_RecipeSteps.Count;

    public Dictionary<string, RecipeComponent>? Bowls => m_Components.GetValueOrDefault(BakingEnums.eComponentTypes.BOWL);
    public Dictionary<string, RecipeComponent>? Desserts => m_Components.GetValueOrDefault(BakingEnums.eComponentTypes.DESSERT);
    public Dictionary<string, RecipeComponent>? Tools => m_Components.GetValueOrDefault(BakingEnums.eComponentTypes.APPLIANCE_TOOL);
    public Dictionary<string, RecipeComponent>? CustomRecipeItems =>
        m_Components.GetValueOrDefault(BakingEnums.eComponentTypes.RECIPE_ITEM);

    /// <summary>Whether the child cooks this dish for the first time; saved.</summary>
    public bool IsFirstTimeUserExperience
    {
        get =>
            m_IsFirstTimeUserExperience
            && ConfigurationManager.Present?.GetBoolValue(FIRST_TIME_USER_EXPERIENCE_ENABLED_CONFIG_KEY) != false;
        set
        {
            if (value == m_IsFirstTimeUserExperience)
                return;
            m_IsFirstTimeUserExperience = value;
            if (m_RecipeName.Length > 0)
                SaveManager.Instance.Save(m_RecipeName + IS_FIRST_TIME_USER_EXPERIENCE_SAVE_KEY_SUFFIX, value);
        }
    }

    void Read(XElement root)
    {
        if (root.Element("Components") is { } components)
            ReadComponents(components);
        if (root.Element("steps") is not { HasElements: true } steps)
            throw new FormatException($"The recipe '{m_RecipeName}' has no steps.");
        int index = 0;
        foreach (var element in steps.Elements())
        {
            // A thing stays while any later step names it, also one of a kind that this version does not know.
            foreach (string id in NamesIn(element))
            foreach (var (_, known) in m_Components)
                if (known.TryGetValue(id, out var used))
                    used.UnloadRecipeStepIndex = index;
            if (RecipeStepBuilder.BuildStep(element, this) is { } step)
            {
                step.StepIndex = index;
                m_RecipeSteps.Add(step);
            }
            index++;
        }
        m_IngredientKey = root.Text(INGREDIENT_KEY) ?? "";
        m_InstructionKey = root.Text(INSTRUCTION_KEY) ?? "";
        _exitAction = root.Text(ExitActionKey);
        WallColour = root.Text("wall") ?? UsualWallColour;
        TableColour = root.Text("table") ?? UsualTableColour;
    }

    void ReadComponents(XElement components)
    {
        foreach (var element in components.Elements("Component"))
        {
            string name = element.Needed("name");
            string kind = element.Needed("type");
            if (!Enum.TryParse(kind, out BakingEnums.eComponentTypes type) || !Enum.IsDefined(type))
                throw new FormatException($"The component '{name}' is of the unknown type '{kind}'.");
            if (!m_Components.TryGetValue(type, out var known))
                m_Components[type] = known = [];
            if (known.ContainsKey(name))
            {
                Log.Warning($"component named {name} of type {type} is already registered");
                return;
            }
            known[name] = new RecipeComponent(name, element.Text("prefabName"), type) { CopyFrom = element.Text("copyFrom") ?? "" };
        }
    }

    internal static IEnumerable<string> NamesIn(XElement step)
    {
        foreach (var component in step.Element(RecipeStep.COMPONENTS_TAG)?.Elements(RecipeStep.COMPONENT_TAG) ?? [])
            if (component.Text("name") is { } name)
                yield return name;
        foreach (var action in step.Element(RecipeStep.ACTIONS_TAG)?.Elements(RecipeStep.ACTION_TAG) ?? [])
            if (action.Text("itemID") is { } item)
                yield return item;
    }

    public RecipeComponent? FindComponent(string name)
    {
        foreach (var (_, known) in m_Components)
            if (known.TryGetValue(name, out var component))
                return component;
        return null;
    }

    public RecipeStep? GetRecipeStep(int index) => index >= 0 && index < m_RecipeSteps.Count ? m_RecipeSteps[index] : null;

    public RecipeStep? GetRecipeStep(string nickName) => m_RecipeSteps.Find(s => s.StepNickName == nickName);

    public void SwitchRecipeStepOrder(string nicknameA, string nicknameB)
    {
        int a = m_RecipeSteps.FindLastIndex(s => s.StepNickName == nicknameA);
        int b = m_RecipeSteps.FindLastIndex(s => s.StepNickName == nicknameB && s.StepNickName != nicknameA);
        if (a >= 0 && b >= 0 && m_RecipeSteps.Count > 2)
            (m_RecipeSteps[a], m_RecipeSteps[b]) = (m_RecipeSteps[b], m_RecipeSteps[a]);
    }

    public void RemoveRecipeStep(string stepNickname)
    {
        if (GetRecipeStep(stepNickname) is { } step)
            m_RecipeSteps.Remove(step);
    }

    /// <summary>The colours of the icings that the child took in a step.</summary>
    public List<Color> GetIcingColors(string icingStepNickName, string scrollDataName)
    {
        List<Color> colors = [];
        if (
            GetRecipeStep(icingStepNickName) is not { } step
            || Assets.ByPath<SceneObject>(SCROLLDATA_PATH + scrollDataName)?.GetInChildren<ScrollData>(true) is not { } tray
        )
            return colors;
        var items = tray.GetAllInChildren<ScrollDataItem>(true);
        foreach (var (id, _) in step.AddedItems)
            if (id.Length > 0 && items.Find(i => i.ItemID == id) is IcingScrollDataItem item)
                colors.Add(item.m_InlineColor);
        return colors;
    }

    public List<Color> GetFruitsColors(string fruitCuttingStepNickName)
    {
        List<Color> colors = [];
        foreach (var (id, _) in GetRecipeStep(fruitCuttingStepNickName)?.AddedItems ?? [])
            if (RecipeManager.Ingredients.TryGetValue(id, out var ingredient))
                colors.Add(ingredient.Tint);
        return colors;
    }
}
