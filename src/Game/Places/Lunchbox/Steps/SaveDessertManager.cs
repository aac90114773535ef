using System.Collections;
using Corvel.UI.Scrollers.Draggable;

namespace Corvel.QZB;

/// <summary>Photographs the dish for lunch: whole, and by layers what is not eaten, what stands on the food and what is inside.</summary>
public class SaveDessertManager : Component
{
    public delegate void OnSaveCompleteDelegate();
    const string Folder = "Eating";
    public const string Eatable = "Eatable";
    public const string FoodProp = "FoodProp";
    public const string OnFood = "OnFood";
    public const string Cutlery = "Cutlery";
    public const string FoodInside = "FoodInside";

    /// <summary>What fills a paper until all above it is eaten.</summary>
    public const string FoodRest = "FoodRest";

    /// <summary>What a child has put on a dish: each piece is one mouthful.</summary>
    public const string Topping = "Topping";
    static readonly string[] s_photos = [Eatable, FoodProp, OnFood, Cutlery, FoodInside, FoodRest, Topping];

    static int[] s_things = [];
    static SaveDessertManager? s_instance;

    static SaveDessertManager() =>
        Statics.OnReset(() =>
        {
            s_instance = null;
            s_things = [];
        });

    /// <summary>The number of the thing that a pixel of the photograph of toppings shows.</summary>
    public static int ThingAt(int pixel) => pixel < s_things.Length ? s_things[pixel] : 0;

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
        for (float left = m_InitialDelay; left > 0; )
        {
            yield return null;
            if (!PauseManager.Instance.IsPaused)
                left -= Time.Delta;
        }
        yield return SavePhoto();
        m_OnSaveComplete?.Invoke();
    }

    /// <summary>One in a frame: each takes a good part of it.</summary>
    public IEnumerator SavePhoto()
    {
        DeletePhotos(RecipeManager.Instance.Recipe?.RecipeName ?? "");
        TellToppingsFromFood();
        foreach (string photo in s_photos.Where(IsDue))
        {
            yield return Wait.EndOfFrame;
            SaveFoodPhoto(photo, photo is Eatable or FoodRest ? [photo, FoodProp] : [photo]);
        }
    }

    void TellToppingsFromFood()
    {
        if (m_DessertObject == null)
            return;
        var (food, topping) = (Layers.ByName(Eatable), Layers.ByName(Topping));
        foreach (var item in m_DessertObject.GetAllInChildren<DroppedItem>(true))
        foreach (var picture in item.Owner.GetAllInChildren<Renderer>(true))
            if (picture.Owner.Layer == food)
                picture.Owner.Layer = topping;
    }

    /// <summary>Few dishes have something on them, or show what is inside.</summary>
    bool IsDue(string photo) =>
        photo is Eatable or FoodProp
        || m_DessertObject != null
            && m_DessertObject.GetAllInChildren<Renderer>(true).Exists(part => part.Owner.Layer == Layers.ByName(photo));

    public static void DeletePhotos(string recipe)
    {
        foreach (string photo in s_photos)
            GenericFunctions.DeleteTextures($"{recipe}_{photo}");
    }

    public void SaveFoodPhoto(string suffix, List<string> layers)
    {
        if (
            Assets.ByPath<SceneObject>(GameConstants.PHOTO_CAMERA_PREFAB_PATH) is not { } template
            || Copy(template).Get<Camera>() is not { } camera
        )
            return;
        m_DessertObject.Live?.Active = true;
        camera.Mask = LayerMask.Of([.. layers.Where(Exists)]);
        if (CameraManager.Instance.MainCamera is { } main)
            (camera.Transform.Position, camera.OrthographicSize) = (main.Transform.Position, main.OrthographicSize);
        var (width, height) = ((int)GameConstants.SCREENSHOT_ASPECT.X, (int)GameConstants.SCREENSHOT_ASPECT.Y);
        if (BakingPhotoManager.RenderToTexture(camera, width, height) is { } picture)
        {
            SavePhotoTexture(picture, Path.Combine(Paths.Data, Folder), suffix);
            DestroyNow(picture);
        }
        if (suffix == Topping && m_DessertObject != null)
            TellThingsApart((Vector2)camera.Transform.Position);
        Destroy(camera.Owner);
        m_DessertObject.Live?.Active = false;
    }

    /// <summary>What is nearer hides what is behind it.</summary>
    void TellThingsApart(Vector2 middle)
    {
        var (width, height) = ((int)GameConstants.SCREENSHOT_ASPECT.X, (int)GameConstants.SCREENSHOT_ASPECT.Y);
        s_things = new int[width * height];
        var corner = middle - GameConstants.SCREENSHOT_ASPECT / 2;
        int thing = 0;
        foreach (var item in m_DessertObject!.GetAllInChildren<DroppedItem>().OrderByDescending(item => item.Transform.Position.Z))
        {
            thing++;
            if (DishPlace.SeenBounds(item.Owner) is not { } seen)
                continue;
            var (left, low) = ((int)(seen.Min.X - corner.X), (int)(seen.Min.Y - corner.Y));
            var size = new Vector2((int)seen.Size.X + 2, (int)seen.Size.Y + 2);
            if (
                BakingPhotoManager.TakePictureOf(item.Owner, (Vector3)(corner + new Vector2(left, low) + size / 2), size, 1)
                is not { } picture
            )
                continue;
            byte[] pixels = picture.LookAtPixels();
            for (int i = 0; i < pixels.Length / 4; i++)
                if (
                    pixels[i * 4 + 3] > 0
                    && (left + i % picture.PixelWidth, low + i / picture.PixelWidth) is var (x, y)
                    && x >= 0
                    && x < width
                    && y >= 0
                    && y < height
                )
                    s_things[y * width + x] = thing;
            DestroyNow(picture);
        }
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
