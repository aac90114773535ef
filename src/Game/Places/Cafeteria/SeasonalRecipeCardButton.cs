/*
 * Gives the cake card its recipe name and shows the picture that belongs to it. Cakes and the
 * pictures are matched by index alone.
 */
namespace Corvel;

/// <summary>Offers one of the cakes.</summary>
public class SeasonalRecipeCardButton : Component
{
    /// <summary>Their recipes, in the order of the pictures.</summary>
    public static readonly string[] Cakes =
    [
        GameConstants.CAKE_RECIPE_NAME,
        GameConstants.CAKE_CHRISTMAS_RECIPE_NAME,
        GameConstants.CAKE_EASTER_RECIPE_NAME,
        GameConstants.CAKE_HALLOWEEN_RECIPE_NAME,
        GameConstants.CAKE_VALENTINE_RECIPE_NAME,
    ];

    [Authored]
    RecipeCardButton? _recipeCardButton;

    [Authored]
    SceneObject? _defaultFood;

    [Authored]
    SceneObject? _christmasFood;

    [Authored]
    SceneObject? _easterFood;

    [Authored]
    SceneObject? _halloweenFood;

    [Authored]
    SceneObject? _valentineFood;

    public void SetSeasonalValues(string recipeName)
    {
        _recipeCardButton.Live?.m_RecipeName = recipeName;
        // Must keep the order of Cakes and be no longer than it, as the loop reads both with one
        // index.
        SceneObject?[] pictures = [_defaultFood, _christmasFood, _easterFood, _halloweenFood, _valentineFood];
        // A name that is not among Cakes switches every picture off.
        for (int i = 0; i < pictures.Length; i++)
            pictures[i].Live?.Active = Cakes[i] == recipeName;
    }
}
