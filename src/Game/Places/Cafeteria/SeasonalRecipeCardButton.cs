namespace Corvel
{
    /// <summary>The cake of the season.</summary>
    public class SeasonalRecipeCardButton : Component
    {
        [Authored]
        QZB.RecipeCardButton? _recipeCardButton;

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
            Show(_defaultFood, recipeName == "Cake");
            Show(_christmasFood, recipeName == "CakeChristmas");
            Show(_easterFood, recipeName == "CakeEaster");
            Show(_halloweenFood, recipeName == "CakeHalloween");
            Show(_valentineFood, recipeName == "CakeValentine");
        }

        static void Show(SceneObject? food, bool visible) => food.Live?.Active = visible;
    }
}
