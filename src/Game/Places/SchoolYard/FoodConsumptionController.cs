/*
 * Puts a meal into the lunchbox and tells the caller when it is finished. LoadConsumptionItem
 * chooses between soup, a drink in a glass and photographed food, makes a copy of the matching
 * template and observes it. The caller then shows it and enables it with a callback. Notifications
 * keep the dish and the hint up to date, until a completed one cleans up and calls back. Food is
 * held in m_RecipeEatingItem, soup and glass both in m_RecipeDrinkingItem, and the other methods
 * go by which of them is set.
 */
using Corvel.Colors;
using Corvel.Gameplay.Drawing.Evaluation;
using Corvel.QZB.Hints;

namespace Corvel.QZB;

/// <summary>The food in the open lunchbox: what it is, and when it is gone.</summary>
public class FoodConsumptionController : Observer
{
    public delegate void OnConsumptionComplete();
    public const string EATABLE_CANVAS_PATH = "Prefabs/LunchboxCustomization/EatableFoodCanvas";
    public const string DRINKABLE_ITEM_PATH = "Prefabs/LunchboxCustomization/DrinkableItem";
    const string GlassPath = "Prefabs/LunchboxCustomization/DrinkableGlass";
    public const string STOCK_DISH_PATH = "Textures/StockDish";
    public const string MATERIAL_TEXTURE_PROPERTY = "_SrcTex";
    public const float FOOD_INSIDE_LUNCH_BOX_Z = -2;
    static readonly int s_picture = Shaders.Property(MATERIAL_TEXTURE_PROPERTY);

    public LunchBoxEatingObjectLoader? m_EatingObjectLoader;

    [Authored]
    Hint? _hint;

    /// <summary>Soup wants a finger that stays.</summary>
    [Authored]
    Hint? _drinkHint;

    RecipeEatingData? m_RecipeEatingItem;
    LunchboxDrinkingItem? m_RecipeDrinkingItem;
    string m_RecipeName = "";
    OnConsumptionComplete? m_OnConsumptionComplete;

    public Hint? Hint => m_RecipeDrinkingItem == null ? _hint : _drinkHint;

    public SceneObject? GetConsumptionItem() => m_RecipeEatingItem.Live?.Owner ?? m_RecipeDrinkingItem.Live?.Owner;

    public void LoadConsumptionItem(string recipe, Transform parent)
    {
        m_RecipeName = recipe;
        // A soup that is kept comes before whatever recipe is named. TakeLunch is called only if
        // there is no soup.
        if (IsSoupKept || recipe == GameConstants.SOUP_RECIPE_NAME)
            CreateDrinkingItem(Assets.ByPath<SceneObject>(DRINKABLE_ITEM_PATH), parent);
        else if (RecipeManager.Instance.TakeLunch()?.Get<Drink>() is { } drink)
            Serve(drink, parent);
        else
            CreateEatingData(Assets.ByPath<SceneObject>(EATABLE_CANVAS_PATH), parent);
    }

    /// <summary>A soup is kept as its colour and its thermos, not as a photograph.</summary>
    static bool IsSoupKept => SaveManager.Instance.Load(GameConstants.SOUP_SAVED_COLOR_KEY, "") is { Length: > 0 };

    /// <summary>
    /// While a colour is saved, IsSoupKept turns every meal into soup, so it has to go once the
    /// soup is drunk.
    /// </summary>
    public static void ForgetSoup()
    {
        SaveManager.Instance.Remove(GameConstants.SOUP_SAVED_COLOR_KEY);
        SaveManager.Instance.Remove(GameConstants.SOUP_SAVED_THERMOS_KEY);
    }

    static TItem? Create<TItem>(SceneObject? template, Transform parent)
        where TItem : Component
    {
        if (template == null)
            return null;
        var made = Copy(template, parent);
        (made.Transform.LocalPosition, made.Transform.LocalScale) = (new(0, 0, FOOD_INSIDE_LUNCH_BOX_Z), Vector3.One);
        return made.Get<TItem>();
    }

    public void CreateEatingData(SceneObject? template, Transform parent)
    {
        m_RecipeEatingItem = Create<RecipeEatingData>(template, parent);
        if (m_RecipeEatingItem is not { } item)
            return;
        item.m_RecipeName = m_RecipeName;
        item.m_FoodCanvasEvaluation?.RegisterObserver(this);
        item.m_FoodEatingCanvas?.Disable(); // the lid opens before lunch begins
        LoadFood();
    }

    public void CreateDrinkingItem(SceneObject? template, Transform parent)
    {
        m_RecipeDrinkingItem = Create<LunchboxDrinkingItem>(template, parent);
        if (m_RecipeDrinkingItem is not { } item)
            return;
        item.m_RecipeName = m_RecipeName;
        item.RegisterObserver(this);
        // The loader gets its anchor before LoadDrink lets it load the assets.
        m_EatingObjectLoader.Live?.FoodAnchor = item.ToppingsAnchor;
        LoadDrink();
    }

    void Serve(Drink drink, Transform parent)
    {
        if (Create<LunchboxGlass>(Assets.ByPath<SceneObject>(GlassPath), parent) is not { } item)
            return;
        // A glass is a drinking item too, so enabling, the hint and completion work as for soup.
        // It skips LoadDrink, which deals with saved colour and thermos.
        m_RecipeDrinkingItem = item;
        item.m_RecipeName = m_RecipeName;
        item.RegisterObserver(this);
        item.Serve(drink);
        item.Owner.Active = false;
    }

    void LoadFood()
    {
        var item = m_RecipeEatingItem!;
        var food = Load(SaveDessertManager.Eatable);
        // If the photograph of the food is missing, none of the others is loaded, and the stock
        // dish is shown without them.
        Texture? LoadBeside(string which) => food == null ? null : Load(which);
        var dish = LoadBeside(SaveDessertManager.FoodProp);
        Show(item.m_FoodRenderer, food ?? Assets.ByPath<Texture>(STOCK_DISH_PATH)); // nobody goes hungry because a photograph is lost
        Show(item.m_OnFoodRenderer, LoadBeside(SaveDessertManager.OnFood));
        Show(item.m_CutleryRenderer, LoadBeside(SaveDessertManager.Cutlery));
        Show(item.Toppings, LoadBeside(SaveDessertManager.Topping));
        // The evaluation needs its pictures before ShowDish reads Rest and Dish, and before
        // Develop generates the checkpoints.
        if (item.m_FoodCanvasEvaluation is { } evaluation)
            (evaluation.Dish, evaluation.Inside, evaluation.Rest, evaluation.Morsels) = (
                dish,
                LoadBeside(SaveDessertManager.FoodInside),
                LoadBeside(SaveDessertManager.FoodRest),
                food == null ? [] : SaveDessertManager.MorselsOf(m_RecipeName)
            );
        ShowDish();
        Develop(item);
        item.Owner.Active = false;
    }

    /// <summary>
    /// The order matters: the photographed parts may switch their renderer off or give it another
    /// picture. The renderers come last, so that only what will be shown is read ahead.
    /// </summary>
    static void Develop(RecipeEatingData item)
    {
        item.m_FoodCanvasEvaluation?.GenerateReadableTextureCheckpoints();
        item.m_FoodCanvasEvaluation?.Dish?.ReadAhead();
        foreach (var teeth in item.m_FoodEatingCanvas?.m_EatingBrushes ?? [])
            _ = teeth.Pixels; // for the first bites
        foreach (var part in item.Owner.GetAllInChildren<IPhotographed>())
            part.Develop();
        foreach (var shown in item.Owner.GetAllInChildren<Renderer>())
            if (shown.Enabled)
                shown.SharedMaterial?.GetTexture(s_picture)?.ReadAhead();
    }

    /// <summary>With all that is not yet to be eaten.</summary>
    void ShowDish()
    {
        // Asked again at each notification of the evaluation, so that a changed Rest is seen. Dish
        // is only for when there is no Rest.
        if (m_RecipeEatingItem is { m_FoodCanvasEvaluation: { } evaluation } item)
            Show(item.m_FoodPropRenderer, evaluation.Rest ?? evaluation.Dish);
    }

    Texture? Load(string which) => GenericFunctions.LoadTexture(GameConstants.DIRECTORY_OF_FOOD_EATING_IMAGES, $"{m_RecipeName}_{which}");

    static void Show(Renderer? on, Texture? picture)
    {
        if (on == null)
            return;
        // A renderer without a picture is switched off, and StandsOnFood and Toppings then have
        // nothing to develop.
        on.Enabled = picture != null;
        if (picture == null)
            return;
        on.OwnMaterial?.SetTexture(s_picture, picture);
        // A picture of 300 by 200 gets the scale (300, 200, 1). StandsOnFood relies on this when
        // it turns shares of the photograph into lengths.
        on.Transform.LocalScale = new(picture.Width, picture.Height, 1);
    }

    void LoadDrink()
    {
        var drink = m_RecipeDrinkingItem!;
        // Black stands for no colour, and it is also the fallback if none is saved. Then toppings
        // and liquid are left out and the item isn't hidden here; the thermos gets its sprite in
        // both cases.
        var color = Color.White.Parse(SaveManager.Instance.Load(GameConstants.SOUP_SAVED_COLOR_KEY, "RGBA(0, 0, 0, 1)") ?? "");
        if (color != Color.Black)
        {
            m_EatingObjectLoader.Live?.LoadAssetsFor(m_RecipeName);
            drink.SetToppings();
            drink.ColorBowlLiquid(color);
            drink.Owner.Active = false;
        }
        drink.SoupThermos?.SwitchSprite(
            SaveManager.Instance.Load(GameConstants.SOUP_SAVED_THERMOS_KEY, ThermosBowl.Plain) ?? ThermosBowl.Plain
        );
    }

    public void GenerateEatingCanvasCheckpoints()
    {
        // Checkpoints are generated only while the canvas is enabled, but the hint is placed in
        // any case.
        if (m_RecipeEatingItem is { m_FoodEatingCanvas.IsEnabled: true, m_FoodCanvasEvaluation: { } evaluation })
            evaluation.GenerateReadableTextureCheckpoints();
        PlaceHint();
    }

    /// <summary>A hand that covers the last crumb shows nothing.</summary>
    void PlaceHint()
    {
        // Without a corner the hint stays where it is. Z is kept, so that its depth doesn't
        // change.
        if (_hint != null && m_RecipeEatingItem?.m_FoodCanvasEvaluation?.Corner is { } corner)
            _hint.Transform.Position = new Vector3(corner.X, corner.Y, _hint.Transform.Position.Z);
    }

    public void EnableConsumption(bool enable, OnConsumptionComplete? completed)
    {
        // Replaced when disabling too: a call with null drops the callback that was waiting.
        m_OnConsumptionComplete = completed;
        m_RecipeDrinkingItem.Live?.EnableDrinking(enable);
        if (m_RecipeEatingItem?.m_FoodEatingCanvas is not { } canvas)
            return;
        if (enable)
            canvas.Enable();
        else
            canvas.Disable();
    }

    public void DisplayConsumptionItem(bool display) => GetConsumptionItem()?.Active = display;

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is CanvasEvaluation evaluation)
        {
            ShowDish();
            PlaceHint();
            if (evaluation.IsCompleted)
                RecipeCompletedFood();
        }
        else if (subject is LunchboxDrinkingItem drink)
        {
            if (drink.IsCompleted)
                RecipeCompletedDrink();
        }
    }

    void Complete()
    {
        // Cleared before the call, so that a second completion calls nobody, and a callback that
        // enables the next meal keeps its own delegate.
        var completed = m_OnConsumptionComplete;
        m_OnConsumptionComplete = null;
        completed?.Invoke();
    }

    void RecipeCompletedFood()
    {
        var item = m_RecipeEatingItem!;
        // The enabled canvas is the sign that the meal still runs. It is disabled below, so
        // further completed notifications end here and neither delete photographs nor call back
        // again.
        if (item.m_FoodEatingCanvas is not { IsEnabled: true } canvas)
            return; // eaten already
        SaveDessertManager.DeletePhotos(m_RecipeName);
        if (item.m_FoodRenderer is { } food)
        {
            food.Enabled = false;
            food.OwnMaterial?.SetTexture(s_picture, null);
        }
        canvas.Disable();
        Complete();
    }

    void RecipeCompletedDrink()
    {
        // Comes before Complete, so that a callback which loads the next meal doesn't find the old
        // soup.
        ForgetSoup();
        Complete();
    }
}
