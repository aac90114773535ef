/*
 * Holds shared names and keys as compile-time constants, and tables that are built once by the
 * static initialiser. GenericFunctions builds its recipe lists from the recipe names here and
 * hands a step's default table to the configuration as the fallback. The tables are readonly only
 * as references: their contents can still be changed, and such a change would be seen by everyone
 * who reads them.
 */
using System.Collections;

namespace Corvel.QZB;

/// <summary>Names, keys and small tables that many parts of the game share.</summary>
public static class GameConstants
{
    public const string GO_TO_MAIN_MENU_ACTION = "GO_TO_MAIN_MENU";
    public const string GO_TO_SCHOOL_YARD_ACTION = "GO_TO_SCHOOL_YARD";
    public const string MAIN_MENU = "MAIN_MENU";
    public const string GO_TO_PAUSE_POPUP = "GO_TO_PAUSE_POPUP";
    public const string GO_TO_QUIT_POPUP = "GO_TO_QUIT_POPUP";
    public const string WHATS_HOT_POPUP = "WHATS_HOT_POPUP";
    public const string AMBIANCE_LOOPING_SFX = "AMBIANCE_LOOPING_SFX";
    public const string MESSAGE_BOX_POPUP_KEY = "MESSAGE_BOX";
    public const string NO_MEMORY_KEY = "NoMemory_PopUp";
    public const string LOCKED_FOLDER_KEY = "LUNCHBOX_REFUSED";
    public const string FROM_LAUNCH = "LAUNCH_ACTIVATED";
    public const string FULL_CYCLE_KEY = "FULL CYCLE";
    public const string GO_TO_GALLERY_POLAROID = "GO_TO_GALLERY_POLAROID";
    public const string GALLERY_TEXTURE_INDEX = "GALLERY_TEXTURE_INDEX";
    public const string FOOD_KEY = "FoodKey";

    public const string MENU_BACKGROUND_MUSIC = "Music_MM_Music";
    public const string IN_GAME_BACKGROUND_MUSIC = "Music_IG_Music";

    public const string SOUP_SAVED_COLOR_KEY = "SoupSavedColor";
    public const string SOUP_SAVED_THERMOS_KEY = "SoupSavedThermos";
    public const string LAST_REWARD_GAINED_ITEM_ID = "LastRewardId";

    public const string PHOTO_CAMERA_PREFAB_PATH = "Prefabs/Cameras/InGamePhotoCamera";

    /// <summary>
    /// These names are more than labels: GenericFunctions joins them with a suffix to make save
    /// keys and with ".png" to make file names. If one is renamed, flags and pictures stored under
    /// the old name are no longer found.
    /// </summary>
    public const string SANDWICH_RECIPE_NAME = "Sandwich";
    public const string CUPCAKE_RECIPE_NAME = "Cupcake";
    public const string SOUP_RECIPE_NAME = "Soup";
    public const string KEBABS_RECIPE_NAME = "Kebabs";
    public const string PIZZA_RECIPE_NAME = "Pizza";
    public const string BURGER_RECIPE_NAME = "Burger";
    public const string SUSHI_RECIPE_NAME = "Sushi";
    public const string MILKSHAKE_RECIPE_NAME = "Milkshake";
    public const string CAKE_RECIPE_NAME = "Cake";
    public const string CAKE_CHRISTMAS_RECIPE_NAME = "CakeChristmas";
    public const string CAKE_EASTER_RECIPE_NAME = "CakeEaster";
    public const string CAKE_HALLOWEEN_RECIPE_NAME = "CakeHalloween";
    public const string CAKE_VALENTINE_RECIPE_NAME = "CakeValentine";
    public const string COOKIE_RECIPE_NAME = "Cookie";
    /// <summary>
    /// Not among the recipes that GenericFunctions.IsRecipe knows, so that method answers false for
    /// it.
    /// </summary>
    public const string LunchboxRecipeName = "Lunchbox";

    public const int THUMBNAIL_PHOTO_HEIGHT = 256;
    /// <summary>
    /// A writable field among constants: it starts at 0 with each run of the program, and nothing
    /// in this class raises or stores it.
    /// </summary>
    public static int RECIPES_COMPLETED_THIS_SESSION;
    public static readonly Vector2 SCREENSHOT_ASPECT = new(1024, 768);
    public const float CUPCAKE_TIME_TO_ZOOM = 1;

    /// <summary>
    /// The keys of the inner tables that Rates builds; a reader of STEP_DEFAULT_VALUES picks the
    /// step first and then one of these four.
    /// </summary>
    public const string OK_START = "OkStart";
    public const string FAIL_START = "FailStart";
    public const string BASIC_RATE_PER_SECOND = "BasicRatePerSecond";
    public const string IMPROVED_RATE_PER_SECOND = "ImprovedRatePerSecond";

    /// <summary>
    /// Put together anew at each read, so it follows Paths.Data instead of keeping the value from
    /// class start-up.
    /// </summary>
    public static string DIRECTORY_OF_FOOD_EATING_IMAGES => Path.Combine(Paths.Data, "Eating");

    /// <summary>What a step's numbers are when the configuration does not say.</summary>
    public static readonly Hashtable STEP_DEFAULT_VALUES = new()
    {
        ["Oven"] = Rates(0.6f, 0.85f, 0.25f, 0.45f),
        ["Freezer"] = Rates(0.52f, 0.72f, 0.1f, 0.18f),
    };

    /// <summary>
    /// The order of the arguments matters, as all four are floats and a swap would compile. For
    /// "Oven", OkStart becomes 0.6, FailStart 0.85, and the basic and improved rates 0.25 and 0.45.
    /// A Hashtable holds them as boxed floats, so a reader must cast to float; a direct cast to int
    /// or double throws.
    /// </summary>
    static Hashtable Rates(float ok, float fail, float basic, float improved) =>
        new()
        {
            [OK_START] = ok,
            [FAIL_START] = fail,
            [BASIC_RATE_PER_SECOND] = basic,
            [IMPROVED_RATE_PER_SECOND] = improved,
        };

    /// <summary>Where the food's middle lies in each box.</summary>
    public static readonly ShapeTable<Vector3> m_LunchBoxCenterOffsets = new(static shape => shape.CenterOffset);

    /// <summary>
    /// Names are matched with their case, and the indexer throws for one that is missing. Some
    /// names share a colour, such as "Heart" with "Pink" and "HotPink" with "SalmonPink", so a
    /// colour can't be traced back to a single name.
    /// </summary>
    public static readonly Dictionary<string, ColorPalette> GAME_COLORS = new()
    {
        ["Black"] = Shade(10, 9, 5),
        ["Blue"] = Shade(0, 121, 194),
        ["Caramel"] = Shade(220, 140, 68),
        ["Chocolate"] = Shade(130, 69, 30),
        ["DarkChocolate"] = Shade(78, 30, 20),
        ["Gold"] = Shade(249, 215, 149),
        ["Gray"] = Shade(65, 78, 78),
        ["Green"] = Shade(81, 185, 72),
        ["Heart"] = Shade(236, 81, 157),
        ["HotPink"] = Shade(239, 128, 179),
        ["LightPink"] = Shade(248, 185, 212),
        ["LightPurple"] = Shade(178, 150, 190),
        ["OliveGreen"] = Shade(193, 215, 45),
        ["Orange"] = Shade(248, 152, 29),
        ["Pink"] = Shade(236, 81, 157),
        ["Purple"] = Shade(125, 65, 153),
        ["Red"] = Shade(229, 24, 55),
        ["SalmonPink"] = Shade(239, 128, 179),
        ["Silver"] = Shade(162, 183, 207),
        ["Strawberry"] = Shade(227, 52, 78),
        ["Teal"] = Shade(25, 188, 185),
        ["Vanilla"] = Shade(240, 201, 136),
        ["White"] = Shade(255, 255, 255),
        ["Yellow"] = Shade(255, 224, 27),
    };

    /// <summary>
    /// Channels are given as whole numbers up to 255, and the fourth value is 255 for every entry.
    /// </summary>
    static ColorPalette Shade(int r, int g, int b) => new(new Color(r, g, b, 255));
}
