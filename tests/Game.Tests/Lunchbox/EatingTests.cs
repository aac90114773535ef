using Corvel.Gameplay.Drawing;
using Corvel.QZB;

namespace Corvel.Game.Tests.Lunchbox;

public sealed class EatingTests : IDisposable
{
    /// <summary>A letter stands for so much, and a bite takes three.</summary>
    const int Size = 32;

    const string Picture = FoodConsumptionController.MATERIAL_TEXTURE_PROPERTY;

    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>x has the dish behind it, o has not.</summary>
    static FoodEvaluation Serve(string rows)
    {
        string[] lines = rows.Split(' ');
        var (width, height) = (lines[0].Length, lines.Length);
        byte[] pixels = new byte[width * height * 4];
        for (int i = 0; i < width * height; i++)
            if (lines[height - 1 - i / width][i % width] is var letter and not '.')
                (pixels[i * 4], pixels[i * 4 + 3]) = (letter == 'x' ? byte.MaxValue : (byte)0, byte.MaxValue);
        var shown = new SceneObject("Food");
        shown.Transform.LocalScale = new Vector3(width * Size, height * Size, 1);
        shown.Add<UnitQuad>();
        var painter = shown.Get<MeshPainter>()!;
        painter.SharedMaterial = new Material();
        var canvas = shown.Add<Canvas>();
        canvas.BrushTexture = Texture.White;
        var food = new SceneObject("Left").Add<FoodEvaluation>();
        (food.Canvas, food.CompleteRatio, food.Interval) = (canvas, 1, 8);
        food.BrushWidthApproximation = 1;
        canvas.BrushScale = 3 * Size * 512f / (width * Size) / Texture.White.Width;
        painter.OwnMaterial!.SetTexture(Picture, new Texture(width, height, pixels));
        food.GenerateReadableTextureCheckpoints(painter, Picture, false, true);
        return food;
    }

    static IReadOnlyList<Vector2> Bite(FoodEvaluation food, Vector2 at)
    {
        food.TestHits(at, at, null, true);
        return food.TakeLoosePieces();
    }

    [Theory]
    [InlineData("xxxxxxxxx xxxxxxxxx xxxxxxxxx xxxxxxxxx xxxxxxxxx xxxxxxxxx xxxxxxxxx xxxxxxxxx xxxxxxxxx", 0, 0)]
    [InlineData("..ooooo.. ..ooooo.. ..ooooo.. ..ooooo.. ..ooooo.. ..ooooo.. ..ooooo.. ..xxxxx.. ..xxxxx..", 0, -130)]
    public void The_first_bite_leaves_no_hole_and_nothing_in_the_air(string dish, float x, float y)
    {
        var food = Serve(dish);
        var at = food.FindBite(new Vector2(x, y))!.Value;
        var gone = Bite(food, at);
        float right = dish[0] == '.' ? 2.5f * Size : 4.5f * Size;
        Assert.Contains(gone, square => MathF.Abs(square.X) > right - 8 || square.Y > 4.5f * Size - 8);
        Assert.InRange(gone.Count, 40, 200);
    }

    [Fact]
    public void What_rested_on_a_bite_goes_with_it()
    {
        var food = Serve("..ooooo.. ..ooooo.. ..ooooo.. ..ooooo.. ....o.... ....o.... ....o.... ..xxxxx.. ..xxxxx..");
        var gone = Bite(food, new Vector2(0, -Size));
        Assert.Contains(gone, square => square.Y > 4 * Size);
        Assert.DoesNotContain(gone, square => square.Y < -4 * Size);
    }

    [Fact]
    public void A_bite_leaves_the_neighbours_alone()
    {
        var food = Serve("xxx.xxx.xxx xxx.xxx.xxx xxx.xxx.xxx");
        var gone = Bite(food, food.FindBite(default)!.Value);
        Assert.All(gone, square => Assert.InRange(square.X, -1.5f * Size, 1.5f * Size));
    }
}
