using System.Xml.Linq;
using Corvel.Configurations;
using Corvel.Localization.Services;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>A step that puts ingredients into a bowl.</summary>
public interface IAddsIngredients
{
    IReadOnlyDictionary<string, List<RecipeIngredient>> IngredientsToAdd { get; }

    /// <summary>Whether only this bowl's amounts count when it fills.</summary>
    bool CountsItsBowlOnly { get; }
}

/// <summary>
/// Runs one recipe: leads from step to step through the flow and keeps what outlives a step's scene.
/// Things live below its object until the last step that names them is over.
/// </summary>
public sealed partial class RecipeManager : Component
{
    public const string RECIPE_END_EVENT_KEY = "END_EVENT";
    public const string SPECIAL_ORDER_STATUS = "SpecialOrderStatus";
    public const string PATH = "XML/Recipes/";
    public const string FOOD_COLORING_PREFIX = "FoodColoring";
    public const string SINGLE_ITEM_ATTRIBUTE = "isSingleItem";
    public const string DEFAULT_END_FLOW_ACTION = GameConstants.GO_TO_MAIN_MENU_ACTION;
    public const string TelemetryRecipeQuitValue = "quit";
    public const string TelemetryRecipeCompleteValue = "complete";
    public const string LUNCH_BOX_SHAPE_STEP_NICK_NAME = "LunchBoxShape";
    public const string LUNCH_BOX_DRAWING_STEP_NICK_NAME = "LunchBoxDrawing";
    public const string LUNCH_BOX_BACKGROUND_STEP_NICK_NAME = "LunchBoxBackground";
    public const string LUNCH_BOX_STICKER_STEP_NICK_NAME = "LunchBoxSticker";
    public const string NO_REWARD_EARNED = "noreward";
    public const string STEP_SWITCH_CONFIGURATIONS_KEY = "LunchBoxBackgroundPatternBeforeDrawing";
    public const string DRAWING_BACKGROUND_LAYER_SWAP_CONFIGURATIONS_KEY = "LunchBoxBackgroundPatternOnTopOfDrawing";
    const string StepKey = "STEP";

    public enum eEndEvents
    {
        STOPPED,
        FINISHED,
    }

    static RecipeManager? m_Instance;
    static readonly Dictionary<string, Ingredient> s_ingredients = [];
    public static int m_AppliancePromoVOPlayCounter;
    public static bool IsRecipeExiting { get; private set; }

    /// <summary>The kept lunchbox in use; below 0 when the child makes a new one.</summary>
    public static int m_GalleryItemIndex;
    public static bool m_StickerHintHasPlayed;

    readonly Dictionary<string, RecipeIngredient> _recipeIngredients = [];
    readonly Dictionary<string, BowlPreparation> _bowlPreparations = [];
    Recipe? m_Recipe;
    int m_CurrentRecipeStepIndex = -1;
    int _recipeFoodDuration = -1;
    string m_DefaultDessertType = "";
    string m_LastRecipeName = "";
    bool m_IsLoadingRecipe;
    float _recipeStartTimeStamp;

    public bool m_CompletedSpecialOrder;
    public Texture? m_LunchBoxSurface;
    public Texture? m_LunchBoxSurfaceStickers;
    public Texture? m_LunchBoxSurfaceThumbnail;
    public Texture? m_LunchBoxSurfaceThumbnailStickers;
    public Texture? m_LunchBoxSurfaceGlitter;
    public string m_LunchBoxID = "";

    public static RecipeManager Instance
    {
        get
        {
            Init();
            return m_Instance!;
        }
    }
    public static bool IsInstanceNull => m_Instance == null;

    /// <summary>None before somebody has asked for the instance. It stays when the recipe is over.</summary>
    public static RecipeManager? Present => m_Instance.Live;
    public static Dictionary<string, Ingredient> Ingredients
    {
        get
        {
            Init();
            return s_ingredients;
        }
    }

    public Recipe? Recipe => m_Recipe;
    public string DefaultDessertType => m_DefaultDessertType;
    public Dictionary<string, RecipeIngredient> CurrentRecipeIngredients => _recipeIngredients;
    public string RecipeLang { get; set; } = "EN";
    public bool HideChallenge { get; set; }
    public bool LunchBoxBackgroundOnTopOfDrawing { get; private set; }
    public string LastRecipeName => m_Recipe?.RecipeName ?? m_LastRecipeName;
    public int RecipeDuration => (int)(Time.Now - _recipeStartTimeStamp);

    public static void Init()
    {
        if (m_Instance != null)
            return;
        new SceneObject("RecipeManager").Add<RecipeManager>().Owner.Keep();
        LoadIngredients();
    }

    protected override void OnWake()
    {
        if (m_Instance == null)
        {
            m_Instance = this;
            FlowManager.Instance.WentHome += EndRecipe;
        }
        else
            Destroy(Owner);
    }

    protected override void OnDestroyed()
    {
        if (!ReferenceEquals(m_Instance, this))
            return;
        Dispose();
        s_ingredients.Clear();
        m_Instance = null;
    }

    static void LoadIngredients()
    {
        if (Assets.ByPath<TextAsset>(PATH + "Ingredients") is not { } text)
        {
            Log.Error($"The path {PATH}Ingredients.xml does not contain a valid TextAsset.");
            return;
        }
        foreach (var element in XDocument.Parse(text.Text).Root!.Elements("ingredient"))
        {
            string name = element.Needed("name");
            Dictionary<string, string> attributes = [];
            foreach (var attribute in element.Elements("attributes"))
                if (attribute.Text("name") is { } key)
                    attributes[key] = attribute.Text("value") ?? "";
            if (!s_ingredients.TryAdd(name, new Ingredient(name, attributes, element.Flag(SINGLE_ITEM_ATTRIBUTE, false))))
                Log.Error(
                    $"****** RecipeManager, LoadIngredients: {name} is not a valid ingredient as another ingredient has the same ID."
                );
        }
    }

    public RecipeStep? GetCurrentRecipeStep() => m_Recipe?.GetRecipeStep(m_CurrentRecipeStepIndex);

    public RecipeStep? GetPreviousRecipeStep() => m_Recipe?.GetRecipeStep(m_CurrentRecipeStepIndex - 1);

    public RecipeStep? GetNextRecipeStep() => m_Recipe?.GetRecipeStep(m_CurrentRecipeStepIndex + 1);

    /// <summary>Reads its pictures and sounds while the child plays this one.</summary>
    public void PrepareNextStep() => Prepare(GetNextRecipeStep());

    static void Prepare(RecipeStep? step)
    {
        if (step is null)
            Prepare(GameConstants.GO_TO_MAIN_MENU_ACTION, null);
        else if (step is { SelectAppliance: true, Appliances.Count: > 1 })
            Prepare(
                step.StepSceneName,
                $"menu=\"Scenes/{FlowManager.Instance.SceneOf(RecipeStepView.APPLIANCE_MENU_ACTION)}\" button=\"{ApplianceMenu.APPLIANCE_BUTTON_PREFAB_NAME}\" {step.Text}"
            );
        else
            Prepare(step.StepSceneName, step.Text);
    }

    /// <summary>Reads ahead what the school yard shows, where the packed lunchbox is eaten.</summary>
    public void PrepareLunch() =>
        Prepare(
            GameConstants.GO_TO_SCHOOL_YARD_ACTION,
            $"box=\"{SchoolYardContext.LUNCH_BOX_PATH}{m_LunchBoxID}\" joy=\"Sprites/Effects/Effects@{(int)CorvelSprite.ScreenScale}x\""
        );

    static void Prepare(string? action, string? text)
    {
        int density = (int)CorvelSprite.ScreenScale;
        string always = $"hints=\"Sprites/Hints/Hints@{density}x\" buttons=\"Sprites/Interface/buttons@{density}x\"";
        Foresight.Prepare(
            action is null ? null : FlowManager.Instance.SceneOf(action),
            $"{always} {text}",
            RecipeAssetsLoader.Root,
            density
        );
    }

    public bool IsLastStep() => m_Recipe is null || m_CurrentRecipeStepIndex + 1 >= m_Recipe.NbRecipeSteps;

    /// <summary>Whether the recipe has begun; one that cannot be cooked leaves everything as it is.</summary>
    public bool LoadRecipe(string recipeName, Dictionary<string, object?>? recipeParameters = null) =>
        LoadRecipe(recipeName, recipeParameters, 0);

    /// <summary>Opens a recipe at one of its steps, for those who work on it.</summary>
    public bool LoadRecipe(string recipeName, int step) => LoadRecipe(recipeName, null, step);

    /// <summary>
    /// Loads a recipe for a child. False also when a bowl or the dish is missing, since nothing could be done in such a kitchen.
    /// </summary>
    public bool LoadWholeRecipe(string recipeName) => LoadRecipe(recipeName, null, 0, true);

    bool LoadRecipe(string recipeName, Dictionary<string, object?>? recipeParameters, int firstStep, bool mustBeWhole = false)
    {
        IsRecipeExiting = false;
        if (CoreServices.Get<ILocalizationService>()?.Locale is { } locale)
            RecipeLang = locale.ID;
        if (m_Recipe is not null)
            UnloadRecipe();
        try
        {
            m_Recipe = new Recipe(recipeName, PATH + recipeName);
        }
        catch (Exception e) when (e is FormatException or System.Xml.XmlException or ArgumentException)
        {
            Log.Error($"The recipe '{recipeName}' cannot be read: {e.Message}");
            return false;
        }
        if (m_Recipe.NbRecipeSteps == 0)
            return false;
        if (mustBeWhole && FindMissing(m_Recipe) is { } missing)
        {
            Log.Warning($"'{recipeName}' cannot be cooked: there is no '{missing}'.");
            m_Recipe = null;
            return false;
        }
        m_IsLoadingRecipe = true;
        _recipeStartTimeStamp = Time.Now;
        _recipeFoodDuration = -1;
        ForgetLunchboxPictures();
        PrepareIngredients();
        foreach (var type in Enum.GetValues<BakingEnums.eComponentTypes>())
            m_PersistentItems.TryAdd(type, []);
        Begin();
        CookUpTo(Math.Clamp(firstStep, 0, m_Recipe.NbRecipeSteps - 1));
        Prepare(GetCurrentRecipeStep()); // while the curtain closes
        GoToStep(m_CurrentRecipeStepIndex, true, recipeParameters);
        return true;
    }

    static string? FindMissing(Recipe recipe)
    {
        foreach (var kind in (BakingEnums.eComponentTypes[])[BakingEnums.eComponentTypes.BOWL, BakingEnums.eComponentTypes.DESSERT])
        foreach (var (name, component) in recipe.Components.GetValueOrDefault(kind) ?? [])
            if (!RecipeAssetsLoader.Has(component.PrefabName ?? "", BakingEnums.EnumToAssetName(kind.ToString())))
                return name;
        return null;
    }

    /// <summary>Drops the pictures of the last lunchbox: those of an abandoned recipe would show on the next one.</summary>
    public void ForgetLunchboxPictures() =>
        m_LunchBoxSurface =
            m_LunchBoxSurfaceStickers =
            m_LunchBoxSurfaceThumbnail =
            m_LunchBoxSurfaceThumbnailStickers =
            m_LunchBoxSurfaceGlitter =
                null;

    void PrepareIngredients()
    {
        foreach (var step in m_Recipe!.Steps)
        {
            if (step is AddFoodColoringRecipeStep || step is not IAddsIngredients adds)
                continue; // colouring fills no bowl
            string bowl = step.RecipeStepBowl();
            if (!_bowlPreparations.TryGetValue(bowl, out var preparation))
                _bowlPreparations[bowl] = preparation = new BowlPreparation();
            foreach (var (type, amounts) in adds.IngredientsToAdd)
            foreach (var ingredient in amounts)
            {
                AddIngredientToRecipe(type, ingredient.Quantity, ingredient.QuantityUnit, ingredient.ExcludedFromMaxQuantity);
                if (s_ingredients.ContainsKey(ingredient.IngredientType))
                    preparation.Add(ingredient);
                else
                    Log.Error($"'{ingredient.IngredientType}' is no ingredient of the catalogue.");
            }
        }
    }

    void Begin()
    {
        bool Configured(string key) => ConfigurationManager.Present?.GetBoolValue(key) == true;
        if (Configured(STEP_SWITCH_CONFIGURATIONS_KEY))
            m_Recipe!.SwitchRecipeStepOrder(LUNCH_BOX_DRAWING_STEP_NICK_NAME, LUNCH_BOX_BACKGROUND_STEP_NICK_NAME);
        LunchBoxBackgroundOnTopOfDrawing = Configured(DRAWING_BACKGROUND_LAYER_SWAP_CONFIGURATIONS_KEY);
        HideChallenge = false;
        m_LunchBoxID = "";
        ForgetLunch();
        Corvel.Telemetry.RecipeStarted(m_Recipe!.RecipeName);
    }

    /// <summary>Each step view calls it as it wakes; the first one starts the music.</summary>
    public void RecipeLoaded()
    {
        if (!m_IsLoadingRecipe || AudioManager.Instance is not { } audio)
            return;
        m_IsLoadingRecipe = false;
        BakingAudioManager.Instance.PlayBackgroundTheme(GameConstants.IN_GAME_BACKGROUND_MUSIC, true);
        audio.StopVOSFX();
    }

    void GoToStep(int index, bool isGoToNext, Dictionary<string, object?>? parameters)
    {
        if (m_Recipe is null)
        {
            FlowManager.Instance.TriggerAction(DEFAULT_END_FLOW_ACTION); // a step without a recipe leads home
            return;
        }
        if (m_Recipe.GetRecipeStep(index) is not { } step)
        {
            ExitRecipe(false);
            return;
        }
        if (!isGoToNext)
            while (index > 0 && step.ShouldSkipStepOnPrevious())
                step = m_Recipe.GetRecipeStep(--index)!;
        m_CurrentRecipeStepIndex = index;
        if (isGoToNext)
        {
            step.StepParameters = parameters;
            step.WasPassedBy = false;
            RememberItems(step);
        }
        FlowManager.Instance.TriggerAction(
            step.StepSceneName,
            new() { [StepKey] = step, [StepNavigation.Key] = isGoToNext ? StepNavigation.Next : StepNavigation.Previous }
        );
    }

    public void GoToNextStep(Dictionary<string, object?>? parametersStep = null)
    {
        int index = m_CurrentRecipeStepIndex + 1;
        while (m_Recipe?.GetRecipeStep(index) is { } step && !step.AreRequirementsMet())
            index++;
        GoToStep(index, true, parametersStep);
    }

    public void GoToPreviousStep() => GoToStep(m_CurrentRecipeStepIndex - 1, false, null);

    public void ExitRecipe(bool playerAbandonned)
    {
        if (m_Recipe is not { } recipe || IsRecipeExiting)
            return;
        IsRecipeExiting = true;
        m_LastRecipeName = recipe.RecipeName;
        if (!playerAbandonned)
            recipe.IsFirstTimeUserExperience = false;
        else if (recipe.RecipeName == GameConstants.LunchboxRecipeName)
            LogGalleryLunchboxCompleted(false);
        else
        {
            if (_recipeFoodDuration < 0)
                _recipeFoodDuration = RecipeDuration;
            LogExitRecipe(false);
        }
        m_SavedItems.Clear();
        Dictionary<string, object?> parameters = new()
        {
            [RECIPE_END_EVENT_KEY] = playerAbandonned ? eEndEvents.STOPPED : eEndEvents.FINISHED,
            [SPECIAL_ORDER_STATUS] = m_CompletedSpecialOrder,
        };
        m_CompletedSpecialOrder = false;
        FlowManager.Instance.TriggerAction(
            string.IsNullOrEmpty(recipe.ExitAction) ? DEFAULT_END_FLOW_ACTION : recipe.ExitAction,
            parameters
        );
    }

    /// <summary>The scene that was left last is gone.</summary>
    public static void EndRecipe()
    {
        if (m_Instance != null)
        {
            m_Instance.UnloadRecipe();
            UnloadGameManagers();
        }
        IsRecipeExiting = false;
    }

    static void UnloadGameManagers()
    {
        BakingVOController.Present?.UnloadVOWindow();
        BakingPausePanelController.Present?.UnloadPausePanel();
    }

    public void UnloadRecipe()
    {
        if (IsLastStep())
            Foresight.Leave(); // the cafeteria follows
        else
            Foresight.Forget();
        m_Recipe = null;
        _recipeIngredients.Clear();
        _bowlPreparations.Clear();
        UnloadItems();
    }

    public void Dispose()
    {
        UnloadRecipe();
        UnloadGameManagers();
    }

    public void AddIngredientToRecipe(string ingredientType, float quantity, BakingEnums.eIngredientUnit unit, bool excludedFromMaxQuantity)
    {
        if (_recipeIngredients.TryGetValue(ingredientType, out var total))
            total.AddQuantity(quantity);
        else
            _recipeIngredients[ingredientType] = new RecipeIngredient(ingredientType, quantity, unit, excludedFromMaxQuantity);
    }

    public void RemoveIngredientFromRecipe(string ingredientType, float quantity)
    {
        if (!_recipeIngredients.TryGetValue(ingredientType, out var total))
            return;
        total.RemoveQuantity(quantity);
        if (total.Quantity <= 0)
            _recipeIngredients.Remove(ingredientType);
    }

    public static float GetIngredientUnitToMillimeter(string ingredient) =>
        Ingredients.TryGetValue(ingredient, out var known) ? known.UnitToMl : Ingredient.DEFAULT_ML_TO_UNIT_CONVERSION;

    public bool ContainsFoodColoring() =>
        _recipeIngredients.Keys.Any(static name => name.Contains(FOOD_COLORING_PREFIX, StringComparison.Ordinal));

    /// <summary>How much of a kind makes the current bowl full.</summary>
    public float GetRecipeCategoryMaxQuantity(BakingEnums.eIngredientCategory category) =>
        GetCurrentRecipeStep() is { } step
        && _bowlPreparations.TryGetValue(step.RecipeStepBowl(), out var preparation)
        && step is IAddsIngredients { CountsItsBowlOnly: true }
            ? preparation.GetExpectedQuantity(category)
            : BakingUtils.GetQuantity(_recipeIngredients, category);

    public void OnFoodRecipeCompleted() => _recipeFoodDuration = RecipeDuration;

    public void LogExitRecipe(bool isComplete) =>
        Corvel.Telemetry.RecipeCompleted(
            RecipeDuration,
            _recipeFoodDuration,
            isComplete ? TelemetryRecipeCompleteValue : TelemetryRecipeQuitValue,
            LastRecipeName
        );

    public void LogGalleryLunchboxStarted() => Corvel.Telemetry.GalleryLunchboxStarted();

    public void LogGalleryLunchboxCompleted(bool isComplete) =>
        Corvel.Telemetry.GalleryLunchboxCompleted(RecipeDuration, isComplete ? TelemetryRecipeCompleteValue : TelemetryRecipeQuitValue);
}
