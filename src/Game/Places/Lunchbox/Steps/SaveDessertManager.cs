/*
 * Turns a finished dish into image files by layer, and keeps its toppings and mouthfuls in memory
 * as lists of pixels. SaveDessert stores the request and starts Save, which waits out the delay,
 * runs SavePhoto and then calls back. SavePhoto deletes the recipe's old images, moves toppings to
 * their own layer and takes the due photographs, one to a frame. SaveFoodPhoto works with a copied
 * camera, and its Eatable and Topping passes also fill the static lists. The dish is switched on
 * for each photograph and off after it.
 */
using System.Collections;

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

    static readonly List<PhotographedThing> s_things = [];
    static readonly List<PhotographedThing> s_morsels = [];
    static string s_dishOfMorsels = "";
    static SaveDessertManager? s_instance;

    /// <summary>From back to front.</summary>
    public static IReadOnlyList<PhotographedThing> Things => s_things;

    /// <summary>From back to front; none if another dish was photographed since.</summary>
    public static IReadOnlyList<PhotographedThing> MorselsOf(string recipe) => recipe == s_dishOfMorsels ? [.. s_morsels] : [];

    public static SaveDessertManager Instance =>
        s_instance != null ? s_instance : s_instance = new SceneObject("SaveDessertManager").Add<SaveDessertManager>();

    OnSaveCompleteDelegate? m_OnSaveComplete;
    SceneObject? m_DessertObject;
    float m_InitialDelay;
    public float InitialDelay => m_InitialDelay;

    /// <summary>
    /// One request is held at a time: Save reads the dish and the callback after its waits, so let
    /// it finish before asking for the next. With a null dessert only Eatable and FoodProp are due.
    /// </summary>
    public void SaveDessert(float initialDelay, OnSaveCompleteDelegate? completed, SceneObject? dessert)
    {
        m_InitialDelay = initialDelay;
        m_OnSaveComplete = completed;
        m_DessertObject = dessert;
        StartRoutine(Save());
    }

    IEnumerator Save()
    {
        // Only frames without a pause use up the delay; zero or less skips the loop.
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
        // A photograph that is not due this time would otherwise stay from an earlier dish of the
        // same recipe.
        DeletePhotos(RecipeManager.Instance.Recipe?.RecipeName ?? "");
        TellToppingsFromFood();
        foreach (string photo in s_photos.Where(IsDue))
        {
            yield return Wait.EndOfFrame;
            SaveFoodPhoto(photo, photo is Eatable or FoodRest ? [photo, FoodProp] : [photo]);
        }
    }

    /// <summary>
    /// Only pictures on the Eatable layer move; parts on other layers keep theirs. The change stays
    /// on the dish: it takes toppings out of the Eatable photograph and makes the Topping one due.
    /// </summary>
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
            if (layers.Contains(FoodProp))
            {
                // The food is rendered a second time without the dish, to compare the two pixel by
                // pixel. The FoodProp photograph has no food in it, so null marks all of it as
                // dish.
                camera.Mask = LayerMask.Of(suffix);
                var alone = suffix == FoodProp ? null : BakingPhotoManager.RenderToTexture(camera, width, height);
                MarkFood(picture, alone);
                DestroyNow(alone);
            }
            SavePhotoTexture(picture, Path.Combine(Paths.Data, Folder), suffix);
            DestroyNow(picture);
        }
        // The close-ups come after the whole photograph, since they move the camera and change its
        // mask.
        if (suffix == Topping && m_DessertObject != null)
            PhotographThings(camera);
        if (suffix == Eatable && m_DessertObject != null)
            PhotographMorsels(camera);
        Destroy(camera.Owner);
        m_DessertObject.Live?.Active = false;
    }

    /// <summary>Whether a pixel of a photograph is food, not the dish or a shadow on it.</summary>
    public static bool IsOpaqueFood(ReadOnlySpan<byte> pixel) => (pixel[2] & 1) == 1;

    /// <summary>A cake may be as blue as its plate. So the blue of food is made odd and all other blue even, which nobody sees.</summary>
    public static void MarkFood(Texture picture, Texture? alone)
    {
        byte[] pixels = picture.Pixels;
        byte[]? food = alone?.LookAtPixels();
        for (int i = 0; i < pixels.Length; i += 4)
        {
            var pixel = pixels.AsSpan(i, 4);
            // Food must be fully opaque when alone and look the same with the dish in the picture;
            // where the dish or a shadow covers it, the bytes differ. Blue 200 becomes 201 as food
            // and stays 200 as dish; blue 201 stays 201 as food and becomes 200 as dish.
            bool isFood = food != null && food[i + 3] == byte.MaxValue && pixel.SequenceEqual(food.AsSpan(i, 4));
            pixel[2] = (byte)(isFood ? pixel[2] | 1 : pixel[2] & ~1);
        }
    }

    void PhotographThings(Camera camera)
    {
        s_things.Clear();
        PhotographEach<DroppedItem>(camera, s_things, static (item, isAlone) =>
            item.Owner.SetLayer(Layers.ByName(isAlone ? FoodRest : Topping), true)
        );
    }

    void PhotographMorsels(Camera camera)
    {
        s_morsels.Clear();
        s_dishOfMorsels = RecipeManager.Instance.Recipe?.RecipeName ?? "";
        PhotographEach<Morsel>(camera, s_morsels, static (morsel, isAlone) =>
        {
            // Only renderers on the from layer change, so other parts of a morsel keep their
            // layer. The second call brings the parts back to Eatable.
            var (from, to) = isAlone ? (Eatable, FoodRest) : (FoodRest, Eatable);
            foreach (var part in morsel.GetAllInChildren<Renderer>())
                if (part.Owner.Layer == Layers.ByName(from))
                    part.Owner.Layer = Layers.ByName(to);
        });
    }

    /// <summary>Each alone, since one sees what it hid when it is eaten.</summary>
    void PhotographEach<TThing>(Camera camera, List<PhotographedThing> into, Action<TThing, bool> setAlone)
        where TThing : Component
    {
        var (width, height) = ((int)GameConstants.SCREENSHOT_ASPECT.X, (int)GameConstants.SCREENSHOT_ASPECT.Y);
        float depth = camera.Transform.Position.Z;
        // Lower left corner of the whole photograph in the world, read before the loop moves the
        // camera. One world unit counts as one pixel here.
        var corner = (Vector2)camera.Transform.Position - GameConstants.SCREENSHOT_ASPECT / 2;
        camera.Mask = LayerMask.Of(FoodRest); // what has things on it fills no paper
        // Greater Z is farther back, so the list comes out from back to front.
        foreach (var item in m_DessertObject!.GetAllInChildren<TThing>().OrderByDescending(item => item.Transform.Position.Z))
        {
            if (DishPlace.SeenBounds(item.Owner) is not { } seen)
                continue;
            var (left, low) = ((int)(seen.Min.X - corner.X), (int)(seen.Min.Y - corner.Y));
            // Two spare pixels make up for the cut fractions: with the corner at 0, bounds from
            // 10.6 with a size of 5.7 start at 10 and get 7 pixels, which reach 17 and cover the
            // end at 16.3.
            var size = new Vector2((int)seen.Size.X + 2, (int)seen.Size.Y + 2);
            camera.Transform.Position = ((Vector3)(corner + new Vector2(left, low) + size / 2)).WithZ(depth);
            camera.OrthographicSize = size.Y / 2;
            setAlone(item, true);
            var picture = BakingPhotoManager.RenderToTexture(camera, (int)size.X, (int)size.Y);
            // Put back before the null check, so a failed picture leaves no piece on the wrong
            // layer.
            setAlone(item, false);
            if (picture == null)
                continue;
            byte[] pixels = picture.LookAtPixels();
            PhotographedThing thing = new([], []);
            for (int i = 0; i < pixels.Length / 4; i++)
            {
                // From the close-up's pixel to the whole photograph's: with left 10, low 20 and a
                // picture 7 wide, pixel 15 is column 1 of row 2, so x is 11 and y is 22.
                var (x, y) = (left + i % picture.PixelWidth, low + i / picture.PixelWidth);
                if (pixels[i * 4 + 3] == 0 || x < 0 || x >= width || y < 0 || y >= height)
                    continue;
                // Places and Colors run side by side: the four bytes at 4 * k belong to place k.
                // Clear pixels and those beyond the photograph's edge are in neither.
                thing.Places.Add(y * width + x);
                thing.Colors.AddRange(pixels.AsSpan(i * 4, 4));
            }
            into.Add(thing);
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
