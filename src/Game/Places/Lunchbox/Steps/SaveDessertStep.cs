/*
 * Keeps what was made in a lunch recipe: the dish as photographs or as a soup colour, and the
 * lunch box pictures in the gallery. The step view does its saving in OnStepViewLoaded and then
 * only waits for the scene items to go. The recipe step's saveSoupColor chooses between
 * photographs and colour, and the scene setup gives the place for the dish. Photographs are taken
 * by the shared SaveDessertManager, whose routine waits, renders at the end of a frame and then
 * calls back.
 */
using System.Collections;
using System.Globalization;
using System.Xml.Linq;
using Corvel.QZB.Recipes;
using Corvel.Saving;

namespace Corvel.QZB;

public class SaveDessertRecipeStep(XElement element) : RecipeStep(element)
{
    bool saveSoupColor;
    public bool SaveSoupColor => saveSoupColor;

    protected override void LoadStep(XElement element)
    {
        base.LoadStep(element);
        saveSoupColor = element.Flag("saveSoupColor", false);
    }
}

public class SaveDessertSceneSetup : SceneSetup
{
    /// <summary>
    /// Gives the dish its position and scale; a BoxShape on it also gives the space the dish is
    /// made to fill.
    /// </summary>
    public Transform? m_SavedSceneItemAnchor;
    public Transform? SavedSceneItemAnchor => m_SavedSceneItemAnchor;
}

/// <summary>Keeps what was made for lunch and for the shelf. The child only sees it go.</summary>
public class SaveDessertStepView<T> : RecipeStepView<T>
    where T : SaveDessertRecipeStep
{
    const string SceneItem = "SceneItem";
    const string SavedSceneItem = "SavedSceneItem";

    public Transform? m_MainAnchor;
    List<RecipeItem> m_SceneItems = [];
    RecipeItem? m_SavedSceneItem;

    SaveDessertSceneSetup? CustomSceneSetup => SceneSetup as SaveDessertSceneSetup;

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        var recipe = RecipeManager.Instance;
        (m_SceneItems, m_SavedSceneItem) = (
            recipe.GetRecipeItemsFromCurrentStep(SceneItem),
            recipe.GetRecipeItemFromCurrentStep(SavedSceneItem)
        );
        if (m_SavedSceneItem != null)
            Save(m_SavedSceneItem);
        if (m_MainAnchor != null)
            foreach (var item in m_SceneItems)
            {
                // Lunch box shapes have their own centre offset, looked up by name; other items,
                // and names without an entry, get a zero offset.
                var offset = item is LunchboxManager { ShapeLayer: { } shape }
                    ? GameConstants.m_LunchBoxCenterOffsets.GetValueOrDefault(shape.LunchboxName)
                    : default;
                RegisterRecipeItem(item, m_MainAnchor.Position + offset, m_MainAnchor.LocalScale, true, true);
            }
        GalleryItemManager.Instance.SaveLunchboxPhotosToGallery(
            recipe.m_LunchBoxID,
            recipe.m_LunchBoxSurfaceThumbnail,
            recipe.m_LunchBoxSurface,
            recipe.m_LunchBoxSurfaceThumbnailStickers,
            recipe.m_LunchBoxSurfaceStickers,
            recipe.m_LunchBoxSurfaceGlitter
        );
        recipe.ForgetLunchboxPictures(); // else they would be kept once more with the next dish
    }

    void Save(RecipeItem dish)
    {
        if (CustomSceneSetup?.SavedSceneItemAnchor is { } place)
        {
            (dish.Transform.Position, dish.Transform.LocalScale) = (place.Position, place.LocalScale);
            if (place.Get<BoxShape>() is { } space)
                DishPlace.Fill(space.Bounds, dish.Owner);
        }
        (dish as Sandwich)?.ResetCocktailPickHeightClippers();
        // Without the soup switch the dish is photographed and that is all. The delay is zero and
        // no callback is given, so the step does not wait for the pictures.
        if (m_RecipeStep is not { SaveSoupColor: true })
        {
            SaveDessertManager.Instance.SaveDessert(0, null, dish.Owner);
            return;
        }
        // With the switch set, a dish that is not a Bowl gets neither colour nor photograph.
        if (dish is not Bowl soup)
            return;
        // The invariant culture below keeps the point in decimals; a comma, as in 0,5, would run
        // into the commas between the parts.
        var c = soup.GetAverageTint();
        SaveManager.Instance.Save(
            GameConstants.SOUP_SAVED_COLOR_KEY,
            string.Format(CultureInfo.InvariantCulture, "RGBA({0}, {1}, {2}, {3})", c.R, c.G, c.B, c.A)
        );
        SaveManager.Instance.Save(GameConstants.SOUP_SAVED_THERMOS_KEY, (soup as ThermosBowl)?.ThermosID ?? "Thermos1");
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        // With a positioner the finish is left to OnHideCompleted; without one the step finishes
        // at once.
        if (m_ItemPositionner != null)
            m_ItemPositionner.OnStepChange(true);
        else
            OnStepFinish();
    }

    protected override void OnHideCompleted()
    {
        // Hiding while the step still plays is what finishes it; in other states the base class
        // takes over.
        if (m_StepState == eStepState.PLAYING)
            OnStepFinish();
        else
            base.OnHideCompleted();
    }
}

public class SaveDessertStepView : SaveDessertStepView<SaveDessertRecipeStep>;

/// <summary>Photographs the dish for lunch: once whole, once only what is not eaten.</summary>
public class SaveDessertManager : Component
{
    public delegate void OnSaveCompleteDelegate();
    const string Folder = "Eating";
    const string Eatable = "Eatable";
    const string FoodProp = "FoodProp";

    static SaveDessertManager? s_instance;

    /// <summary>
    /// Drops the kept instance on a reset, so that the next use of Instance makes a new one.
    /// </summary>
    static SaveDessertManager() => Statics.OnReset(() => s_instance = null);

    public static SaveDessertManager Instance =>
        s_instance != null ? s_instance : s_instance = new SceneObject("SaveDessertManager").Add<SaveDessertManager>();

    OnSaveCompleteDelegate? m_OnSaveComplete;
    SceneObject? m_DessertObject;
    float m_InitialDelay;
    public float InitialDelay => m_InitialDelay;

    public void SaveDessert(float initialDelay, OnSaveCompleteDelegate? completed, SceneObject? dessert)
    {
        m_InitialDelay = initialDelay;
        m_OnSaveComplete = completed;
        m_DessertObject = dessert;
        StartRoutine(Save());
    }

    IEnumerator Save()
    {
        // The delay stands still while the game is paused. With zero the loop is skipped and only
        // the wait for the end of the frame remains.
        for (float left = m_InitialDelay; left > 0; )
        {
            yield return null;
            if (!PauseManager.Instance.IsPaused)
                left -= Time.Delta;
        }
        yield return Wait.EndOfFrame;
        SavePhoto();
        m_OnSaveComplete?.Invoke();
    }

    /// <summary>
    /// Both pictures are taken in the same frame, from the dish that SaveDessert stored: first both
    /// layers together, then FoodProp without the food.
    /// </summary>
    public void SavePhoto()
    {
        SaveFoodPhoto(Eatable, [Eatable, FoodProp]);
        SaveFoodPhoto(FoodProp, [FoodProp]);
    }

    public void SaveFoodPhoto(string suffix, List<string> layers)
    {
        if (
            Assets.ByPath<SceneObject>(GameConstants.PHOTO_CAMERA_PREFAB_PATH) is not { } template
            || Copy(template).Get<Camera>() is not { } camera
        )
            return;
        // The dish is switched on just for the render and off again below, so it stays hidden once
        // it is saved.
        m_DessertObject.Live?.Active = true;
        // Unknown layers are logged and left out; the photograph is still taken with the rest.
        camera.Mask = LayerMask.Of([.. layers.Where(Exists)]);
        if (CameraManager.Instance.MainCamera is { } main)
            (camera.Transform.Position, camera.OrthographicSize) = (main.Transform.Position, main.OrthographicSize);
        var (width, height) = ((int)GameConstants.SCREENSHOT_ASPECT.X, (int)GameConstants.SCREENSHOT_ASPECT.Y);
        if (BakingPhotoManager.RenderToTexture(camera, width, height) is { } picture)
        {
            SavePhotoTexture(picture, Path.Combine(Paths.Data, Folder), suffix);
            DestroyNow(picture);
        }
        Destroy(camera.Owner);
        m_DessertObject.Live?.Active = false;
    }

    static bool Exists(string layer)
    {
        if (Layers.ByName(layer) >= 0)
            return true;
        Log.Warning($"Layer '{layer}' not found!");
        return false;
    }

    public static void SavePhotoTexture(Texture texture, string folder, string suffix) =>
        GenericFunctions.SaveTexture(folder, $"{RecipeManager.Instance.Recipe?.RecipeName}_{suffix}", texture);
}
