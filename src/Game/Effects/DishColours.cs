using Corvel.Colors;

namespace Corvel.QZB;

/// <summary>The kitchen wears the colours of the dish that is made in it; each recipe names its own.</summary>
public class DishColours : Component
{
    [Authored]
    CorvelSprite[] _walls = [];

    [Authored]
    CorvelSprite[] _tables = [];

    protected override void OnWake()
    {
        var recipe = RecipeManager.Present?.Recipe;
        Paint(_walls, recipe?.WallColour ?? Recipe.UsualWallColour);
        Paint(_tables, recipe?.TableColour ?? Recipe.UsualTableColour);
    }

    static void Paint(CorvelSprite[] sprites, string colour)
    {
        foreach (var sprite in sprites)
            sprite.Color = ColorExtensions.FromHex(colour.TrimStart('#'));
    }
}
