using System.Collections;
using System.Globalization;
using System.Xml.Linq;
using Corvel.Configurations;
using Corvel.Localization.Services;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>One hands-on scene of a recipe: what it uses, what is said in it, and how it ends.</summary>
public class RecipeStep
{
    public const string INSTRUCTION_SECTION_KEY_ATTRIBUTE = "instructionSectionKey";
    public const string INSTRUCTION_SECTION_INDEX_ATTRIBUTE = "instructionSectionIndex";
    public const string INGREDIENT_SECTION_INDEX_ATTRIBUTE = "ingredientSectionIndex";
    public const string DESSERT_TYPE_KEY = "dessert";
    public const string CONFETTI_ON_SUCCESS_ATTRIBUTE = "playConfettiOnSuccess";
    public const string MUTE_MUSIC_FOR_CONFETTI_ATTRIBUTE = "muteMusicForConfetti";
    public const string SELECT_APPLIANCE_ATTRIBUTE = "selectAppliance";
    public const string APPLIANCE_TYPE_ATTRIBUTE = "applianceType";
    public const string SCENE_SETUP_INDEX_ATTRIBUTE_KEY = "sceneSetupIndex";
    public const string NICKNAME_ATTRIBUTE_KEY = "stepNickName";
    public const string CHECKMARK_ON_SUCCESS_ATTRIBUTE = "showCheckmarkOnSuccess";
    public const string CirclePayoffOnCompleteAttribute = "showCirclePayoff";
    public const string SAVE_ITEM_FOR_LATER = "saveItemForLater";
    public const string SHOW_MORE_APPS_ATTRIBUTE = "canShowMoreApps";
    public const string SAVE_TO_DISK = "saveToDiskOnStart";
    public const string ATTRIBUTE_REMOVE_USED_ITEMS_FROM_SCROLL_DATA = "removeUsedItemsFromScrollData";
    public const string VOICE_OVERS_TAG = "VoiceOvers";
    public const string INTRO_VOICE_OVER_TAG = "IntroVoiceOver";
    public const string OUTRO_VOICE_OVER_TAG = "OutroVoiceOver";
    public const string CUSTOM_VOICE_OVER_TAG = "CustomVoiceOver";
    public const string PROMO_VOICE_OVER_TAG = "PromoVoiceOver";
    public const string REPEATABLE_VOICE_TAG = "RepeatableVoiceOver";
    public const string PROMPT_VOICE_TAG = "PromptVoiceOver";
    public const string VOICE_OVER_TAG = "VoiceOver";
    public const string VOICE_OVER_PROMPT_TIME_ATTRIBUTE = "promptTime";
    public const string VOICE_OVER_FIRST_PROMPT_TIME_ATTRIBUTE = "firstPromptTime";
    public const string VOICE_OVER_PATH_ATTRIBUTE = "path";
    public const string VOICE_OVER_ANIMATION_TYPE_ATTRIBUTE = "animationType";
    public const string VOICE_OVER_QUEUE_ATTRIBUTE = "queue";
    public const string VOICE_OVER_FORCE_ATTRIBUTE = "force";
    public const string VOICE_OVER_DO_NOT_PLAY_TIME_ATTRIBUTE = "doNotPlayTime";
    public const string VOICE_OVER_KEY_ATTRIBUTE = "key";
    public const string APPLIANCES_TAG = "Appliances";
    public const string APPLIANCE_TAG = "Appliance";
    public const string COMPONENTS_TAG = "components";
    public const string COMPONENT_TAG = "component";
    public const string TRAY_TAG = "Tray";
    public const string STEP_SCENE_PREFIX = "GO_TO_";
    public const string ACTIONS_TAG = "Actions";
    public const string ACTION_TAG = "Action";
    public const string RECIPE_PHOTO_ATTRIBUTE = "takeRecipePhoto";
    public const string DEFAULT_USER = "Default";
    public const string TELEMETRY_TAG = "Telemetry";
    public const string TELEMETRY_METHOD_TAG = "Method";
    public const string TELEMETRY_KEY_ATTRIBUTE = "key";
    public const string TELEMETRY_METHOD_NAME_ATTRIBUTE = "name";
    public const string TELMETRY_ENABLED_TAG = "trackTelemetry";
    public const string CanSkipTag = "canSkip";
    public const string ResetCanSkipValueTag = "resetCanSkipValue";
    public const string NextButtonSaveKey = "NextButtonPressed";
    const string ComesAnewAttribute = "comesAnew";
    const string ShowsPromotionAttribute = "showsPromotion";
    const float DelayBetweenVoices = 0.1f;

    readonly string m_StepName;
    string m_StepSceneName = "";
    string m_StepNickName;
    string m_DessertType = "";
    string m_InstructionSectionKey = "";
    string m_ApplianceType = "";
    string m_CurrentPromptKey = "";
    List<BakingVOController.sVOInfo> _currentPrompts = [];
    int m_InstructionSectionIndex = -1;
    int m_IngredientSectionIndex = -1;
    int m_SceneSetupIndex;
    readonly List<string> m_Appliances = [];
    readonly OrderedDictionary<string, string> m_StepComponents = [];
    readonly Dictionary<string, List<string>> m_StepTelemetry = [];
    readonly List<RecipeAction> m_Actions = [];
    BakingTrayData? m_TrayData;
    readonly OrderedDictionary<string, float> m_AddedItems = [];
    readonly List<List<BakingVOController.sVOInfo>> m_IntroVOs = [];
    readonly List<List<BakingVOController.sVOInfo>> m_OutroVOs = [];
    readonly List<List<BakingVOController.sVOInfo>> m_PromoVOs = [];
    readonly List<List<BakingVOController.sVOInfo>> m_RepeatableVOs = [];
    readonly OrderedDictionary<string, List<BakingVOController.sVOInfo>> m_PromptVOs = [];
    readonly OrderedDictionary<string, List<BakingVOController.sVOInfo>> m_CustomVOs = [];
    bool m_PlayConfettiOnSuccess;
    bool m_SelectAppliance = true;
    bool m_TakeRecipePhoto;
    bool m_ShowCheckmarkOnSuccess;
    bool m_MuteMusicForConfetti;
    bool m_TelemetryEnabled = true;
    bool m_SaveItems;
    bool m_SaveToDisk;
    bool m_CanShowMoreApps = true;
    bool _canSkip;
    bool _resetCanSkipValue;
    bool m_RemoveUsedItemsFromScrollData;

    internal XElement Element { get; }

    public RecipeStep(XElement element)
    {
        m_StepName = m_StepNickName = element.Name.LocalName;
        Element = element;
        LoadStep(element);
    }

    public string StepName => m_StepName;

    /// <summary>As it stands in the recipe's document; what it names is read ahead.</summary>
    public virtual string Text => Element.ToString();

    /// <summary>The flow's action that opens it.</summary>
    public string StepSceneName => m_StepSceneName;
    public string StepNickName => m_StepNickName;
    public string DessertType => m_DessertType.Length > 0 ? m_DessertType : RecipeManager.Instance.DefaultDessertType;
    public int InstructionSectionIndex => m_InstructionSectionIndex;
    public int IngredientSectionIndex => m_IngredientSectionIndex;
    public List<string> Appliances => m_Appliances;
    public OrderedDictionary<string, string> StepComponents => m_StepComponents;
    public Dictionary<string, object?>? StepParameters { get; set; } = [];
    public Dictionary<string, List<string>> StepTelemetry => m_StepTelemetry;
    public List<RecipeAction> Actions => m_Actions;
    public BakingTrayData? TrayData => m_TrayData;
    public OrderedDictionary<string, float> AddedItems => m_AddedItems;
    public List<List<BakingVOController.sVOInfo>> IntroVOs => m_IntroVOs;
    public List<List<BakingVOController.sVOInfo>> OutroVOs => m_OutroVOs;
    public List<List<BakingVOController.sVOInfo>> PromoVOs => m_PromoVOs;
    public List<List<BakingVOController.sVOInfo>> RepeatableVOs => m_RepeatableVOs;
    public OrderedDictionary<string, List<BakingVOController.sVOInfo>> PromptVOs => m_PromptVOs;
    public OrderedDictionary<string, List<BakingVOController.sVOInfo>> CustomVOs => m_CustomVOs;
    public bool PlayConfettiOnSuccess => m_PlayConfettiOnSuccess;
    public bool SelectAppliance => m_SelectAppliance;
    public string ApplianceType => m_ApplianceType;
    public int SceneSetupIndex => m_SceneSetupIndex;
    public bool TakeRecipePhoto => m_TakeRecipePhoto;
    public bool ShowCheckmarkOnSuccess => m_ShowCheckmarkOnSuccess;
    public bool MuteMusicForConfetti => m_MuteMusicForConfetti;
    public bool TelemetryEnabled => m_TelemetryEnabled;
    public bool SaveItems => m_SaveItems;
    public bool SaveItemsToDisk => m_SaveToDisk;
    public bool CanSkip => _canSkip;
    public bool ResetCanSkipValue => _resetCanSkipValue;
    public bool RemoveUsedFromScrollData => m_RemoveUsedItemsFromScrollData;
    public int StepIndex { get; set; } = -1;
    public bool ShowCirclePayoff { get; set; }

    public virtual bool CanShowMoreApps => m_CanShowMoreApps;

    public virtual bool ShowPausePanel() => true;

    /// <summary>It went on by itself, without anything to do for the child.</summary>
    public bool WasPassedBy { get; set; }

    /// <summary>Whether a child who goes back passes it by.</summary>
    public virtual bool ShouldSkipStepOnPrevious() => WasPassedBy;

    public virtual string GetIngredientText() => "";

    protected internal static string Localized(string key) => CoreServices.Get<ILocalizationService>()?.GetText(key) ?? "";

    public virtual string GetInstruction() => m_InstructionSectionKey.Length == 0 ? "" : Localized(m_InstructionSectionKey);

    public virtual bool AreRequirementsMet() => true;

    /// <summary>Marks every word for the text areas of the scene.</summary>
    public static string? SetTextToBold(string? text) => string.IsNullOrEmpty(text) ? text : "@" + text.Replace(" ", " @");

    /// <summary>Its things look quite different from before, so they leave and come again instead of staying in sight.</summary>
    public bool ComesAnew { get; private set; }

    /// <summary>A moment of rest, in which news may be shown.</summary>
    public bool ShowsPromotion { get; private set; }

    /// <summary>Before it the dish stays where it lies: the child goes elsewhere with what it took from it.</summary>
    public virtual bool TakesFromDish => false;

    /// <summary>The dish is out of sight until there is something to put on it.</summary>
    public virtual bool BringsDishLater => false;

    /// <summary>It goes on, in a look of its own, with what was made in the scene before.</summary>
    public virtual bool TakesWhatWasMade => false;

    public bool IsUsingComponent(string componentName) => m_StepComponents.ContainsKey(componentName);

    public string RetrieveComponentIDByTag(string componentTag) => m_StepComponents.FirstOrDefault(c => c.Value == componentTag).Key ?? "";

    public List<string> RetrieveComponentsIDByTag(string componentTag) =>
        [.. m_StepComponents.Where(c => c.Value == componentTag).Select(c => c.Key)];

    /// <summary>The step's first component of a kind that has the tag, or any tag.</summary>
    public string RecipeComponent(BakingEnums.eComponentTypes componentType, string tag = "")
    {
        if (RecipeManager.Instance.Recipe?.Components.GetValueOrDefault(componentType) is not { } known)
        {
            Log.Error($"Could not load the specified component{componentType} as none is present in the recipe");
            return "";
        }
        foreach (var (name, own) in m_StepComponents)
            if (known.ContainsKey(name) && (string.IsNullOrEmpty(tag) || own == tag))
                return name;
        return "";
    }

    public string RecipeStepBowl(string tag = "") => RecipeComponent(BakingEnums.eComponentTypes.BOWL, tag);

    public string RecipeStepDessert(string tag = "") => RecipeComponent(BakingEnums.eComponentTypes.DESSERT, tag);

    public string RecipeStepTool(string tag = "") => RecipeComponent(BakingEnums.eComponentTypes.APPLIANCE_TOOL, tag);

    public string RecipeStepRecipeItem(string tag = "") => RecipeComponent(BakingEnums.eComponentTypes.RECIPE_ITEM, tag);

    public List<RecipeItem> ToolsInStep => GetToolsInStep();

    public List<RecipeItem> GetToolsInStep()
    {
        List<RecipeItem> tools = [];
        if (RecipeManager.Instance.ToolsInRecipe is { } known)
            foreach (var (name, _) in m_StepComponents)
                if (known.TryGetValue(name, out var tool))
                    tools.Add(tool);
        return tools;
    }

    public virtual void AddItem(string item, float quantity)
    {
        if (!string.IsNullOrEmpty(item))
            m_AddedItems[item] = m_AddedItems.GetValueOrDefault(item) + quantity;
    }

    public virtual void ClearAddedItems() => m_AddedItems.Clear();

    public virtual void RemoveItem(string item, float quantity)
    {
        if (string.IsNullOrEmpty(item) || !m_AddedItems.TryGetValue(item, out float had))
            return;
        if (had - quantity > 0)
            m_AddedItems[item] = had - quantity;
        else
            m_AddedItems.Remove(item);
    }

    /// <summary>Which prompts the child hears when it hesitates.</summary>
    public string CurrentPromptKey
    {
        get => m_CurrentPromptKey;
        set
        {
            if (!m_PromptVOs.TryGetValue(value, out var group))
                return;
            (m_CurrentPromptKey, _currentPrompts) = (value, group);
            if (group.Count > 0)
                group[0] = group[0] with { m_CurrentTimeIndex = 0 };
        }
    }

    public float CurrentPromptTime =>
        _currentPrompts is not [var first, ..] ? 0
        : first.m_CurrentTimeIndex < 1 ? first.m_FirstPromptTime
        : first.m_PromptTime;

    /// <summary>The child was reminded: the next time it is left in peace for longer, whichever of the sentences it heard.</summary>
    public void CountPrompt()
    {
        if (_currentPrompts is [var first, ..])
            _currentPrompts[0] = first with { m_CurrentTimeIndex = first.m_CurrentTimeIndex + 1 };
    }

    /// <summary>A number, or the name of a configuration value that holds one.</summary>
    public static void GetUserValuesFromConfig(string configKey, ref int recipeStepValue)
    {
        if (int.TryParse(configKey, NumberStyles.Any, CultureInfo.InvariantCulture, out recipeStepValue))
            return;
        recipeStepValue = 0;
        if (ConfigurationManager.Instance.GetObjectValue(configKey) is not Hashtable values)
            Log.Error($"No value could be determined from {configKey}, in Configuration file.");
        else if (!values.ContainsKey(DEFAULT_USER))
            Log.Error($"{configKey} does not contain hash key Default, in Configuration file.");
        else if (
            !int.TryParse(
                Convert.ToString(values[DEFAULT_USER], CultureInfo.InvariantCulture),
                NumberStyles.Any,
                CultureInfo.InvariantCulture,
                out recipeStepValue
            )
        )
        {
            recipeStepValue = 0;
            Log.Error("Hash key Default was expecting an integer value, in Configuration file.");
        }
    }

    protected virtual void LoadStep(XElement element)
    {
        m_StepSceneName = STEP_SCENE_PREFIX + BakingEnums.AssetNameToEnum(GetType().Name);
        m_SceneSetupIndex = element.Whole(SCENE_SETUP_INDEX_ATTRIBUTE_KEY, 0);
        m_TelemetryEnabled = element.Flag(TELMETRY_ENABLED_TAG, true);
        m_InstructionSectionKey = element.Text(INSTRUCTION_SECTION_KEY_ATTRIBUTE) ?? "";
        m_InstructionSectionIndex = element.Whole(INSTRUCTION_SECTION_INDEX_ATTRIBUTE, -1);
        m_IngredientSectionIndex = element.Whole(INGREDIENT_SECTION_INDEX_ATTRIBUTE, -1);
        m_DessertType = element.Text(DESSERT_TYPE_KEY) ?? "";
        m_PlayConfettiOnSuccess = element.Flag(CONFETTI_ON_SUCCESS_ATTRIBUTE, false);
        m_MuteMusicForConfetti =
            element.Attribute(CONFETTI_ON_SUCCESS_ATTRIBUTE) is not null && element.Flag(MUTE_MUSIC_FOR_CONFETTI_ATTRIBUTE, false);
        m_TakeRecipePhoto = element.Flag(RECIPE_PHOTO_ATTRIBUTE, false);
        m_SelectAppliance = element.Flag(SELECT_APPLIANCE_ATTRIBUTE, true);
        m_StepNickName = element.Text(NICKNAME_ATTRIBUTE_KEY) ?? m_StepNickName;
        m_ShowCheckmarkOnSuccess = element.Flag(CHECKMARK_ON_SUCCESS_ATTRIBUTE, false);
        ShowCirclePayoff = element.Flag(CirclePayoffOnCompleteAttribute, false);
        m_SaveItems = element.Flag(SAVE_ITEM_FOR_LATER, false);
        m_SaveToDisk = element.Flag(SAVE_TO_DISK, false);
        m_RemoveUsedItemsFromScrollData = element.Flag(ATTRIBUTE_REMOVE_USED_ITEMS_FROM_SCROLL_DATA, false);
        m_CanShowMoreApps = element.Flag(SHOW_MORE_APPS_ATTRIBUTE, true);
        ComesAnew = element.Flag(ComesAnewAttribute, false);
        ShowsPromotion = element.Flag(ShowsPromotionAttribute, false);
        _canSkip = element.LooseFlag(CanSkipTag);
        _resetCanSkipValue = element.LooseFlag(ResetCanSkipValueTag);

        LoadComponents(element.Element(COMPONENTS_TAG));
        LoadAppliances(element.Element(APPLIANCES_TAG));
        LoadStepVOs(element.Element(VOICE_OVERS_TAG));
        LoadTelemetry(element.Element(TELEMETRY_TAG));
        LoadTrayData(element.Element(TRAY_TAG));
        LoadActions(element.Element(ACTIONS_TAG));
    }

    protected virtual void LoadActions(XElement? actions)
    {
        foreach (var action in actions?.Elements(ACTION_TAG) ?? [])
            m_Actions.Add(new RecipeAction(action));
    }

    protected virtual void LoadComponents(XElement? components)
    {
        foreach (var component in components?.Elements(COMPONENT_TAG) ?? [])
            m_StepComponents.TryAdd(component.Needed("name"), component.Text("tag") ?? "Default");
    }

    protected virtual void LoadTrayData(XElement? tray)
    {
        if (tray is not null)
            m_TrayData = new BakingTrayData(tray);
    }

    protected virtual void LoadAppliances(XElement? appliances)
    {
        if (appliances is null)
            return;
        m_ApplianceType = appliances.Text(APPLIANCE_TYPE_ATTRIBUTE) ?? "";
        foreach (var appliance in appliances.Elements(APPLIANCE_TAG))
            if (appliance.Text("name") is { } name)
                m_Appliances.Add(name);
    }

    protected virtual void LoadTelemetry(XElement? telemetry)
    {
        foreach (var method in telemetry?.Elements(TELEMETRY_METHOD_TAG) ?? [])
        {
            if (
                method.Text(TELEMETRY_KEY_ATTRIBUTE) is not { Length: > 0 } key
                || method.Text(TELEMETRY_METHOD_NAME_ATTRIBUTE) is not { Length: > 0 } name
            )
                continue;
            if (!m_StepTelemetry.TryGetValue(key, out var names))
                m_StepTelemetry[key] = names = [];
            names.Add(name);
        }
    }

    protected virtual void LoadStepVOs(XElement? voices)
    {
        if (voices is null)
            return;
        ReadGroups(voices, INTRO_VOICE_OVER_TAG, m_IntroVOs);
        ReadGroups(voices, OUTRO_VOICE_OVER_TAG, m_OutroVOs);
        ReadKeyedGroups(voices, CUSTOM_VOICE_OVER_TAG, m_CustomVOs);
        ReadGroups(voices, PROMO_VOICE_OVER_TAG, m_PromoVOs);
        ReadGroups(voices, REPEATABLE_VOICE_TAG, m_RepeatableVOs);
        ReadKeyedGroups(voices, PROMPT_VOICE_TAG, m_PromptVOs);
        if (m_PromptVOs.Count > 0)
            CurrentPromptKey = m_PromptVOs.GetAt(0).Key;
    }

    static void ReadGroups(XElement voices, string tag, List<List<BakingVOController.sVOInfo>> into)
    {
        foreach (var element in voices.Elements(tag))
            if (ReadGroup(element) is { Count: > 0 } group)
                into.Add(group);
    }

    static void ReadKeyedGroups(XElement voices, string tag, OrderedDictionary<string, List<BakingVOController.sVOInfo>> into)
    {
        foreach (var element in voices.Elements(tag))
        {
            if (element.Text(VOICE_OVER_KEY_ATTRIBUTE) is not { } key || ReadGroup(element) is not { Count: > 0 } group)
                continue;
            into.Add(key, group);
            if (tag != PROMPT_VOICE_TAG)
                continue;
            float time = element.Number(VOICE_OVER_PROMPT_TIME_ATTRIBUTE, 0);
            float first = element.Number(VOICE_OVER_FIRST_PROMPT_TIME_ATTRIBUTE, -1);
            for (int i = 0; i < group.Count; i++)
                group[i] = group[i] with { m_PromptTime = time, m_FirstPromptTime = first == -1 ? time : first };
        }
    }

    static List<BakingVOController.sVOInfo> ReadGroup(XElement element)
    {
        List<BakingVOController.sVOInfo> group = [];
        foreach (var voice in element.Elements(VOICE_OVER_TAG))
            if (voice.Text(VOICE_OVER_PATH_ATTRIBUTE) is { } path)
                group.Add(
                    new(
                        path,
                        voice.Text(VOICE_OVER_ANIMATION_TYPE_ATTRIBUTE) ?? "",
                        voice.LooseFlag(VOICE_OVER_QUEUE_ATTRIBUTE, true),
                        voice.LooseFlag(VOICE_OVER_FORCE_ATTRIBUTE),
                        voice.Number(VOICE_OVER_DO_NOT_PLAY_TIME_ATTRIBUTE, 0),
                        DelayBetweenVoices
                    )
                );
        return group;
    }
}
