/*
 * Gathers static helpers for message boxes, saved offline warnings, starting anew, dish pictures,
 * shuffled indices and a few lookups. Most hand their work to a manager or to a service from
 * CoreServices, and do without a service that is missing. What the class itself remembers between
 * calls is the shuffled order for each key, kept until the program ends. Recipe names tie the
 * parts together: they select what is reset, name the picture files and decide what IsRecipe
 * accepts.
 */
using System.Collections;
using Corvel.Analytics;
using Corvel.Configurations;
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;
using Corvel.Images;
using Corvel.Localization.Services;
using Corvel.Networking;
using Corvel.UI.Dialogs;

namespace Corvel.QZB;

/// <summary>Small functions that the whole game shares.</summary>
public static class GenericFunctions
{
    /// <summary>
    /// Repeats the constant of Recipe instead of its text, so that both build the same save keys.
    /// </summary>
    public const string IS_FIRST_TIME_USER_EXPERIENCE_SAVE_KEY_SUFFIX = Recipe.IS_FIRST_TIME_USER_EXPERIENCE_SAVE_KEY_SUFFIX;
    public const string RESET_ALL_COMPLETE_KEY = "RESET_ALL_COMPLETE";
    public const string OFFLINE_WARNING_TELEMETRY_EVENT_KEY = "RequiredInternetDisplay";

    /// <summary>
    /// ResetGame goes through this list. The four seasonal cakes are added only to the set below,
    /// so their flags are left as they are.
    /// </summary>
    static readonly string[] s_recipesThatStartAnew =
    [
        GameConstants.SANDWICH_RECIPE_NAME,
        GameConstants.SOUP_RECIPE_NAME,
        GameConstants.CUPCAKE_RECIPE_NAME,
        GameConstants.KEBABS_RECIPE_NAME,
        GameConstants.PIZZA_RECIPE_NAME,
        GameConstants.BURGER_RECIPE_NAME,
        GameConstants.SUSHI_RECIPE_NAME,
        GameConstants.MILKSHAKE_RECIPE_NAME,
        GameConstants.CAKE_RECIPE_NAME,
        GameConstants.COOKIE_RECIPE_NAME,
    ];
    static readonly HashSet<string> s_recipes =
    [
        .. s_recipesThatStartAnew,
        GameConstants.CAKE_CHRISTMAS_RECIPE_NAME,
        GameConstants.CAKE_EASTER_RECIPE_NAME,
        GameConstants.CAKE_HALLOWEEN_RECIPE_NAME,
        GameConstants.CAKE_VALENTINE_RECIPE_NAME,
    ];

    // ---- messages ----

    /// <param name="isDark">What lies behind it is darkened already, as behind a photograph.</param>
    public static void ShowMessageBox(string message, string title, bool isDark = false) =>
        Show(
            new DialogBuilder
            {
                IsLocalized = true,
                TitleText = title,
                MessageText = message,
                ConfirmButtonText = DialogBuilder.ConfirmText,
                IsOverlayEnabled = !isDark,
            }
        );

    /// <summary>Several texts in one message.</summary>
    public static void ShowMessageBox(IEnumerable<string>? messages, string separator, string title)
    {
        // The dialog isn't marked as localized here, because the texts are translated one by one
        // before they are joined. Without the service or the messages the box still opens, with an
        // empty message.
        var texts = CoreServices.Get<ILocalizationService>();
        string message = texts is null || messages is null ? "" : string.Join(separator, messages.Select(m => texts.GetText(m)));
        Show(
            new DialogBuilder
            {
                TitleText = title,
                MessageText = message,
                ConfirmButtonText = texts?.GetText(DialogBuilder.ConfirmText),
            }
        );
    }

    /// <summary>
    /// Both kinds of message box end here, so each closes itself when confirmed. The handler is
    /// attached before the dialog is shown.
    /// </summary>
    static void Show(DialogBuilder dialog)
    {
        dialog.Confirmed += CloseMessageBoxPopup;
        dialog.ShowDialog();
    }

    public static void ShowNoWifiPopup() =>
        ShowMessageBox(
            NetworkReachabilityDialog.LocalizationKeys.NetworkUnreachableDialogMessage,
            NetworkReachabilityDialog.LocalizationKeys.NetworkUnreachableDialogTitle
        );

    public static void CloseMessageBoxPopup() => DialogBuilder.Close();

    // ---- the warning that the game was played without the internet ----

    public static bool ShouldUseOfflineWarning() => false;

    /// <summary>Tells of the warnings that were shown while nobody could be told.</summary>
    public static void SendSavedEvents()
    {
        // Leaving here keeps the saved number, so a later call with a connection can still report
        // it.
        if (!CorvelInternetReachability.Instance.IsInternetReachable)
            return;
        // Sends one event for each saved view: a count of 3 gives three events, and 0 gives none.
        for (int left = CustomSaveManager.Instance.SavedOfflineWarningViews; left > 0; left--)
            CorvelTelemetry.LogEvent(OFFLINE_WARNING_TELEMETRY_EVENT_KEY);
        // Cleared after sending, or the next call would report the same views again.
        CustomSaveManager.Instance.SavedOfflineWarningViews = 0;
    }

    // ---- begin anew ----

    public static void ResetGame()
    {
        CoreServices.Get<IRewardsService>()?.ResetProgression();
        GalleryItemManager.Instance.ResetGallery();
        RecipeManager.m_GalleryItemIndex = -1; // no kept one is carried any more
        foreach (string recipe in s_recipesThatStartAnew)
            ResetRecipe(recipe);
        ShowMessageBox(RESET_ALL_COMPLETE_KEY, "");
    }

    /// <summary>
    /// Sets the recipe's first-time flag to true again; nothing else stored for the recipe is
    /// touched.
    /// </summary>
    public static void ResetRecipe(string recipeName) =>
        SaveManager.Instance.Save(recipeName + IS_FIRST_TIME_USER_EXPERIENCE_SAVE_KEY_SUFFIX, true);

    // ---- pictures of finished dishes ----

    static string FileOf(string recipeName) => recipeName + ".png";

    /// <summary>
    /// The file is named after the recipe alone, "Cake" giving "Cake.png", so one location has one
    /// picture for each recipe. Saving, loading and deleting all use FileOf and must keep doing so
    /// to mean the same file.
    /// </summary>
    public static void SaveTexture(string location, string recipeName, Texture texture) =>
        ImageManager.SaveTextureLater(location, FileOf(recipeName), texture);

    public static Texture? LoadTexture(string location, string recipeName) =>
        ImageManager.LoadTextureFromDisk(location, FileOf(recipeName));

    public static void DeleteTexture(string location, string recipeName) => ImageManager.ForgetTexture(location, FileOf(recipeName));

    /// <summary>
    /// The key has to be the recipe name the picture was saved under, and only the eating folder is
    /// looked at.
    /// </summary>
    public static void DeleteTextures(string key) => DeleteTexture(GameConstants.DIRECTORY_OF_FOOD_EATING_IMAGES, key);

    // ---- changing order without repeats ----

    sealed class Shuffler
    {
        /// <summary>
        /// A permutation of 0 to count - 1. It is only ever changed by swaps, so no number can be
        /// lost or doubled.
        /// </summary>
        readonly List<int> m_Indeces;
        int m_CurrentIndex;

        public Shuffler(int count)
        {
            m_Indeces = [.. Enumerable.Range(0, count)];
            Shuffle();
        }

        /// <summary>
        /// Reads the number before moving on, since the step that wraps to 0 shuffles the list at
        /// once and would put another number in its place.
        /// </summary>
        public int Next()
        {
            int next = m_Indeces[m_CurrentIndex];
            m_CurrentIndex = (m_CurrentIndex + 1) % m_Indeces.Count;
            if (m_CurrentIndex == 0)
                Shuffle();
            return next;
        }

        void Shuffle()
        {
            // After a full round this is the number Next is about to return, so it must be read
            // before the swaps. In the constructor it is count - 1, which therefore doesn't come
            // first when the count is above 1.
            int last = m_Indeces[^1];
            // Each position takes a number from itself or from those after it, so positions
            // already drawn stay as they are.
            for (int i = 0; i < m_Indeces.Count; i++)
                Swap(i, Random.Range(i, m_Indeces.Count));
            // Keeps the new round from opening with the number that closed the old one. If [0, 1,
            // 2] becomes [2, 0, 1], the ends are swapped to give [1, 0, 2]. With a count of 1 the
            // swap changes nothing and the index is 0 each time.
            if (m_Indeces[0] == last)
                Swap(0, m_Indeces.Count - 1);
        }

        void Swap(int a, int b) => (m_Indeces[a], m_Indeces[b]) = (m_Indeces[b], m_Indeces[a]);
    }

    static readonly Dictionary<string, Shuffler> m_ShuffledList = [];

    /// <summary>Each of the numbers below the count once, then all again in another order; never one twice in a row. The first call for a key decides the count.</summary>
    public static int GetShuffledIndex(string key, int indexCount)
    {
        if (!m_ShuffledList.TryGetValue(key, out var shuffler))
        {
            // Checked only for a new key, as an empty list has no last element for Shuffle to
            // read. For a known key the count passed in is ignored.
            ArgumentOutOfRangeException.ThrowIfLessThan(indexCount, 1);
            m_ShuffledList[key] = shuffler = new Shuffler(indexCount);
        }
        return shuffler.Next();
    }

    // ---- questions ----

    public static Hashtable? LoadValues(string name) =>
        ConfigurationManager.Instance.GetValue(name, GameConstants.STEP_DEFAULT_VALUES[name] as Hashtable);

    /// <summary>
    /// Seasonal cakes count as recipes too. The comparison minds case, so "cake" is refused, and
    /// null gives false.
    /// </summary>
    public static bool IsRecipe(string? name) => name is not null && s_recipes.Contains(name);

    /// <summary>
    /// A negative id is taken to mean that the atlas lacks the sprite; without atlas data the
    /// answer is false.
    /// </summary>
    public static bool SpriteExistsInAtlasData(CorvelSpriteAtlasData? atlasData, string spriteName) =>
        atlasData != null && atlasData.IdOf(spriteName) >= 0;

    /// <summary>
    /// A missing service or storage device also gives 0, so the caller can't tell that from a full
    /// disk.
    /// </summary>
    public static long GetAvailableFreeSpace() => CoreServices.Get<IHardwareService>()?.GetDevice<IStorage>()?.AvailableFreeSpace ?? 0;
}
