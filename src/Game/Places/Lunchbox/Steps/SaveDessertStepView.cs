/*
 * Keeps the finished dish and the lunch box pictures as soon as the step's view loads, and then
 * lets the scene items go. OnStepViewLoaded fetches the items first, because Save looks among them
 * for the lunch box into which the dish is packed. Save prepares the dish and then takes one of
 * three ways: a drink is handed to RecipeManager, a soup step stores colour and thermos, and other
 * dishes are photographed by SaveDessertManager. The step ends when hiding is completed, or at
 * once without a positioner.
 */
using System.Globalization;

namespace Corvel.QZB;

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
                RegisterRecipeItem(item, m_MainAnchor.Position + LunchboxManager.CenterOffset(item), m_MainAnchor.LocalScale, true, true);
        GalleryItemManager.Instance.SaveLunchboxPhotosLater(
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
            // Packing comes after the anchor's place and scale are set; without a lunch box that
            // has a shape, those stand as they are.
            if (m_SceneItems.OfType<LunchboxManager>().FirstOrDefault()?.CurrentShape is { } box)
                LunchboxRoom.Pack(dish, box, place.Position, 1);
        }
        if (dish is Sandwich sandwich)
        {
            sandwich.UpdateMasks();
            sandwich.ResetCocktailPickHeightClippers();
        }
        foreach (var drink in dish.GetAllInChildren<DynamicLiquidMixture>(true))
            drink.ForceUpdateLiquid(); // its picture is taken before the next frame
        FoodConsumptionController.ForgetSoup(); // of a lunch that was left
        // Asked before the soup switch: a drink is neither photographed nor its colour saved,
        // whatever the step says.
        if (dish.Get<Drink>() is not null)
        {
            RecipeManager.Instance.KeepForLunch(dish);
            return;
        }
        if (m_RecipeStep is not { SaveSoupColor: true })
        {
            SaveDessertManager.Instance.SaveDessert(0, null, dish.Owner);
            return;
        }
        if (dish is not Bowl soup)
            return;
        // The invariant culture is used below, since a decimal comma could not be told from the
        // commas between the parts.
        var c = soup.GetAverageTint();
        SaveManager.Instance.Save(
            GameConstants.SOUP_SAVED_COLOR_KEY,
            string.Format(CultureInfo.InvariantCulture, "RGBA({0}, {1}, {2}, {3})", c.R, c.G, c.B, c.A)
        );
        SaveManager.Instance.Save(GameConstants.SOUP_SAVED_THERMOS_KEY, (soup as ThermosBowl)?.ThermosID ?? ThermosBowl.Plain);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        if (m_ItemPositionner != null)
            m_ItemPositionner.OnStepChange(true);
        else
            OnStepFinish();
    }

    protected override void OnHideCompleted()
    {
        // Only a hide that completes while the step is playing finishes it.
        if (m_StepState == eStepState.PLAYING)
            OnStepFinish();
        else
            base.OnHideCompleted();
    }
}

public class SaveDessertStepView : SaveDessertStepView<SaveDessertRecipeStep>;
