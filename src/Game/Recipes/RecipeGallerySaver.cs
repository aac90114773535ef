using System.Globalization;
using System.Xml.Linq;
using Corvel.Localization.Services;
using Corvel.QZB.Recipes;

namespace Corvel.QZB;

/// <summary>A finished dish in words: what was in it and how it was made.</summary>
public class CompletedRecipeData
{
    string m_RecipeTitle = "";
    string m_Ingredients = "";
    string m_IngredientsTitle = "";
    string m_Instructions = "";
    string m_InstructionsTitle = "";
    string m_Key = "";
    string m_RecipeLang = "en";
    string? m_Friend;
    bool m_IsSpecialOrder;

    public CompletedRecipeData(
        string title,
        string ingredientsTitle,
        string ingredients,
        string instructionsTitle,
        string instructions,
        string key
    )
    {
        m_RecipeTitle = title;
        m_IngredientsTitle = ingredientsTitle;
        m_Ingredients = ingredients;
        m_InstructionsTitle = instructionsTitle;
        m_Instructions = instructions;
        m_Key = key;
        m_RecipeLang = CoreServices.Get<ILocalizationService>()?.Locale?.ID ?? "en";
    }

    public CompletedRecipeData(string path) => Load(path);

    public string RecipeTitle => m_RecipeTitle;
    public string Ingredients => m_Ingredients;
    public string IngredientsTitle => m_IngredientsTitle;
    public string Instructions => m_Instructions;
    public string InstructionsTitle => m_InstructionsTitle;
    public bool IsSpecialOrder => m_IsSpecialOrder;
    public string? SpecialOrderFriend => m_Friend;
    public string RecipeLang => m_RecipeLang;
    public string Key => m_Key;

    public void Load(string path)
    {
        string text = File.ReadAllText(path);
        if (text.Length == 0)
        {
            Log.Error("The path of the completed recipe doesn't exist");
            return;
        }
        var root = XDocument.Parse(text).Root!;
        m_RecipeLang = root.Text("lang") is { Length: > 0 } language ? language : "FR";
        m_RecipeTitle = root.Element("title")?.Value ?? m_RecipeTitle;
        if (root.Element("ingredients") is { } ingredients)
        {
            m_IngredientsTitle = ingredients.Text("title") ?? "";
            m_Ingredients = ingredients.Value;
        }
        if (root.Element("instructions") is { } instructions)
        {
            m_InstructionsTitle = instructions.Text("title") ?? "";
            m_Instructions = instructions.Value;
        }
        if (root.Element("specialOrder") is { } order)
        {
            m_IsSpecialOrder = true;
            m_Friend = order.Element("friend")?.Value;
        }
        m_Key = root.Element("key")?.Value ?? m_Key;
    }

    public void Save(string path)
    {
        var root = new XElement(
            "CompletedRecipe",
            new XAttribute("lang", m_RecipeLang),
            new XElement("title", m_RecipeTitle),
            new XElement("ingredients", new XAttribute("title", m_IngredientsTitle), m_Ingredients),
            new XElement("instructions", new XAttribute("title", m_InstructionsTitle), m_Instructions)
        );
        if (m_IsSpecialOrder)
            root.Add(new XElement("specialOrder", new XElement("friend", m_Friend)));
        root.Add(new XElement("key", m_Key));
        SafeFile.Write(path, new XDocument(root).ToString());
    }
}

/// <summary>Photographs a finished dish and writes down its recipe.</summary>
public sealed class RecipeGallerySaver
{
    public delegate void OnRecipeSavedDelegate();
    public const string LOCALIZED_KEY_INGREDIENTS_TITLE = "INGREDIENTS_TITLE";
    public const string LOCALIZED_KEY_INSTRUCTIONS_TITLE = "INSTRUCTIONS_TITLE";

    static RecipeGallerySaver? m_Instance;

    static RecipeGallerySaver() => Statics.OnReset(() => m_Instance = null);

    CompletedRecipeData? m_CompletedRecipeData;
    OnRecipeSavedDelegate? m_OnRecipeSaved;

    public static RecipeGallerySaver Instance => m_Instance ??= new RecipeGallerySaver();
    public CompletedRecipeData? CompletedRecipeData => m_CompletedRecipeData;

    public void SaveToGallery(Component view, OnRecipeSavedDelegate? onRecipeSavedCallback)
    {
        string? missing =
            RecipeManager.IsInstanceNull ? "but RecipeManager is not instantiated yet. Skipping."
            : RecipeManager.Instance.GetCurrentRecipeStep() is null ? "but there is curently no step instantiated. Skipping."
            : null;
        if (missing is not null)
        {
            Log.Warning("Trying to Save completed recipe data, " + missing);
            onRecipeSavedCallback?.Invoke();
            return;
        }
        if (onRecipeSavedCallback is not null)
            m_OnRecipeSaved = onRecipeSavedCallback;
        else
            Log.Error(
                "SaveCompletedRecipeData cannot be called without a callback assigned. Data may be corrupted if saving occurs in between two scenes."
            );
        view.StartRoutine(Save());
    }

    System.Collections.IEnumerator Save()
    {
        yield return Wait.EndOfFrame;
        while (IsDishMoving || Moves.IsAnythingArriving)
            yield return Wait.EndOfFrame; // it may still be on its way to the plate
        BakingPhotoManager.Instance.TakeRecipePhoto();
        if (BakingPhotoManager.Instance.RecipePhoto is not null)
            WriteDown(RecipeManager.Instance.Recipe!);
        m_OnRecipeSaved?.Invoke();
    }

    static bool IsDishMoving =>
        RecipeManager.Instance.DessertsInRecipe is { } dishes && dishes.Values.Any(d => d != null && !d.IsReadyToExit());

    static string Localized(string key) => CoreServices.Get<ILocalizationService>()?.GetText(key) ?? "";

    void WriteDown(Recipe recipe)
    {
        string ingredients = string.Concat(
            Lines(recipe.IngredientKey, recipe, s => (s.IngredientSectionIndex, s.GetIngredientText())).Select(line => line + "\n/\n")
        );
        string instructions = string.Concat(
            Lines(recipe.InstructionKey, recipe, s => (s.InstructionSectionIndex, s.GetInstruction()))
                .Select((line, i) => string.Format(CultureInfo.InvariantCulture, "{0}. {1}\n/\n", i + 1, line))
        );
        m_CompletedRecipeData = new CompletedRecipeData(
            Localized(BakingEnums.AssetNameToEnum(recipe.RecipeName)),
            Localized(LOCALIZED_KEY_INGREDIENTS_TITLE),
            ingredients,
            Localized(LOCALIZED_KEY_INSTRUCTIONS_TITLE),
            instructions,
            recipe.RecipeName
        );
        SaveManager.Instance.Save();
    }

    /// <summary>The lines of a text whose numbered gaps the steps fill.</summary>
    static IEnumerable<string> Lines(string key, Recipe recipe, Func<RecipeStep, (int Index, string Text)> part)
    {
        string text = key.Length == 0 ? "" : Localized(key);
        if (text.Length == 0)
            return [];
        foreach (var step in recipe.Steps)
            if (part(step) is { Index: >= 0 } p)
                text = text.Replace("{" + p.Index.ToString(CultureInfo.InvariantCulture) + "}", p.Text);
        return text.ReplaceLineEndings("\n").Replace('\r', '\n').Split('\n').Where(line => line.Trim().Length > 0);
    }
}
