/*
 * Tests how bites are taken out of a dish given as a pixel mask. Serve turns a drawing made of
 * letters into Leftovers, Bite takes a round bite, and the tests look at which pixels went and
 * what is left. The meals with random taps use a fixed seed, so a failure can be repeated.
 */
using Corvel.QZB;

namespace Corvel.Game.Tests.Lunchbox;

public class EatingTests
{
    /// <summary>So many pixels for a letter.</summary>
    const int Size = 12;

    const string Cake = "......... .xxxxxxx. .xxxxxxx. .xxxxxxx. .xxxxxxx. .xxxxxxx. .xxxxxxx. .xxxxxxx. .........";
    const string Burger = "......... .ooooooo. .ooooooo. .ooooooo. .ooooooo. .ooooooo. .ooooooo. .xxxxxxx. .........";
    const string Rolls = "............. .xxx.xxx.xxx. .xxx.xxx.xxx. .xxx.xxx.xxx. .............";

    static readonly Vector2 s_middle = new(4.5f * Size, 4.5f * Size);

    /// <summary>x has the dish behind it, o has not.</summary>
    static Leftovers Serve(string rows, int height = 0)
    {
        // The drawings are written from top to bottom while pixel rows count from the bottom, so
        // the lines are reversed. Each letter becomes a square of 12 by 12 pixels.
        string[] lines = [.. rows.Split(' ').Reverse()];
        int width = lines[0].Length * Size;
        char[] letters = [.. Enumerable.Range(0, width * lines.Length * Size).Select(i => lines[i / width / Size][i % width / Size])];
        return new Leftovers(width, Array.ConvertAll(letters, c => c != '.'), Array.ConvertAll(letters, c => c == 'x')) { Height = height };
    }

    static IReadOnlyList<int> Bite(Leftovers food, Vector2 at) => food.Bite(at, place => place.SquaredLength <= 1);

    [Theory]
    [InlineData(Cake)]
    [InlineData(Burger)]
    public void A_bite_begins_at_an_edge(string dish)
    {
        var food = Serve(dish);
        var gone = Bite(food, s_middle);
        // The tap is in the very middle, yet the bite must reach a pixel with empty space to its
        // right, its left or above it. Adding the width goes up one row.
        Assert.Contains(gone, pixel => food.Areas[pixel + 1] == 0 || food.Areas[pixel - 1] == 0 || food.Areas[pixel + food.Width] == 0);
        Assert.InRange(gone.Count, food.Size / 20, food.Size / 4);
    }

    [Fact]
    public void A_bite_leaves_the_neighbours_alone()
    {
        var food = Serve(Rolls);
        // The tap is on the middle roll. Single also fails on an empty bite, so something must
        // have been eaten, and from one area only.
        Assert.Single(Bite(food, new Vector2(6.5f * Size, 1.5f * Size)).Select(pixel => food.Areas[pixel]).Distinct());
    }

    [Theory]
    [InlineData(Cake)]
    [InlineData(Burger)]
    [InlineData(Rolls)]
    public void However_a_child_taps_all_is_eaten_soon_and_nothing_hangs_in_the_air(string dish)
    {
        var random = new System.Random(1);
        for (int meal = 0; meal < 8; meal++)
        {
            var food = Serve(dish);
            // Pixel indices below this belong to the two lowest rows of letters: the empty margin
            // and the bottom of the food, the burger's only row with the dish behind it.
            int foot = 2 * Size * food.Width;
            for (int bites = 0; food.Left > 0; bites++)
            {
                Assert.InRange(bites, 0, 20);
                Bite(food, new Vector2(random.Next(food.Width), random.Next(food.Areas.Length / food.Width)));
                // Every part still left must reach down to that bottom row; otherwise it would
                // float.
                if (dish == Burger)
                    Assert.All(PixelGroups.Find(food.Width, food.Areas.Length, i => food.IsLeft[i]), part =>
                        Assert.Contains(part, i => i < foot)
                    );
            }
        }
    }

    [Fact]
    public void What_comes_off_a_high_cake_stays_standing_only_if_it_is_wide()
    {
        const int Height = 3 * Size;
        var random = new System.Random(1);
        for (int meal = 0; meal < 8; meal++)
        {
            var food = Serve(Cake, Height);
            while (food.Left > 0)
            {
                Bite(food, new Vector2(random.Next(food.Width), random.Next(food.Areas.Length / food.Width)));
                var slices = PixelGroups.Find(food.Width, food.Areas.Length, i => food.IsLeft[i]);
                // A single remaining piece may have any size. Once there are several, each needs
                // at least 36 * 36 = 1296 pixels to stay standing.
                Assert.True(slices.Count < 2 || slices.TrueForAll(slice => slice.Count >= Height * Height));
            }
        }
    }
}
