using System.Globalization;

namespace Corvel.QZB;

/// <summary>Photographs a finished dish and writes down its recipe.</summary>
public sealed class RecipeGallerySaver
{
    public delegate void OnRecipeSavedDelegate();
    public const string LOCALIZED_KEY_INGREDIENTS_TITLE = "INGREDIENTS_TITLE";
    public const string LOCALIZED_KEY_INSTRUCTIONS_TITLE = "INSTRUCTIONS_TITLE";

    static RecipeGallerySaver? m_Instance;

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
        while (IsDishMoving || Moves.IsAnythingUnderWay)
            yield return Wait.EndOfFrame; // it may still be on its way to the plate
        BakingPhotoManager.Instance.TakeRecipePhoto();
        yield return Wait.EndOfFrame; // to write takes as long as to photograph
        if (BakingPhotoManager.Instance.RecipePhoto is not null)
            WriteDown(RecipeManager.Instance.Recipe!);
        m_OnRecipeSaved?.Invoke();
    }

    static bool IsDishMoving =>
        RecipeManager.Instance.DessertsInRecipe is { } dishes && dishes.Values.Any(d => d != null && !d.IsReadyToExit());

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
            RecipeStep.Localized(BakingEnums.AssetNameToEnum(recipe.RecipeName)),
            RecipeStep.Localized(LOCALIZED_KEY_INGREDIENTS_TITLE),
            ingredients,
            RecipeStep.Localized(LOCALIZED_KEY_INSTRUCTIONS_TITLE),
            instructions,
            recipe.RecipeName
        );
        SaveManager.Instance.Save();
    }

    /// <summary>The lines of a text whose numbered gaps the steps fill.</summary>
    static IEnumerable<string> Lines(string key, Recipe recipe, Func<RecipeStep, (int Index, string Text)> part)
    {
        string text = key.Length == 0 ? "" : RecipeStep.Localized(key);
        if (text.Length == 0)
            return [];
        foreach (var step in recipe.Steps)
            if (part(step) is { Index: >= 0 } p)
                text = text.Replace("{" + p.Index.ToString(CultureInfo.InvariantCulture) + "}", p.Text);
        return text.ReplaceLineEndings("\n").Replace('\r', '\n').Split('\n').Where(line => line.Trim().Length > 0);
    }
}
