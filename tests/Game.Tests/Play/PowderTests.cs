/*
 * Follows the yeast in the pizza dough bowl: each tap has to show one more portion, mixing has to
 * hide them, and taking the yeast out has to remove its entry. The taps are played as touches,
 * while mixing and removal are called directly on the bowl and its contents.
 */
using Corvel.QZB;
using Corvel.Sprites;

namespace Corvel.Game.Tests.Play;

public sealed class PowderTests : IDisposable
{
    readonly CookingGame game = new();

    public void Dispose() => game.Dispose();

    [Fact]
    public void Each_tap_leaves_yeast_in_the_bowl_until_it_is_stirred_in_or_taken_out_again()
    {
        Assert.True(RecipeManager.Instance.LoadRecipe("Pizza"));
        game.Host.Play("wait view ADD_INGREDIENTS within 15\nwait 1\ndrag Yeast/Handle to DoughBowl\nwait 1.5");
        var bowl = (Bowl)RecipeManager.Instance.BowlsInRecipe!["DoughBowl"];
        var contents = bowl.BowlContentController!;
        // Counts only the portions that are almost at full size and not transparent, so one that
        // is still growing or has faded out is left out.
        int Seen() =>
            contents
                .SpecialIngredients["Yeast"][0]
                .Owner.Children.Count(c => c.Transform.LocalScale.X > 0.9f && c.Get<CorvelSprite>()!.Alpha > 0);
        foreach (int taps in (int[])[1, 2, 3])
        {
            game.Host.Play("touch Yeast/Handle\nwait 1");
            Assert.Equal(taps, Seen());
        }
        // Mixing to 1 hides the portions but keeps the entry, which Seen still looks up; it goes
        // only when the ingredient is taken out below.
        contents.OnMixingAction(1);
        Assert.Equal(0, Seen());
        bowl.AddIngredient("Yeast", -1, false);
        Assert.DoesNotContain("Yeast", contents.SpecialIngredients.Keys);
    }
}
