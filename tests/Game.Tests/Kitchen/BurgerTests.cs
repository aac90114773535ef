/*
 * Drives a copy of the burger prefab through its states with UpdateState and checks which parts
 * are visible, how high the lid sits and what returning to an earlier state undoes. Seen turns the
 * visible parts into one string, and Put marks parts as assembled without any dragging. Tests
 * therefore combine three moves: advance, assemble, and write back a saved State.
 */
using Corvel.Game.Tests.Play;
using Corvel.QZB;
using Corvel.QZB.Desserts;

namespace Corvel.Game.Tests.Kitchen;

public sealed class BurgerTests : IDisposable
{
    /// <summary>
    /// Field initialisers run from top to bottom, so the game is set up before the burger prefab is
    /// looked up. Keep this order.
    /// </summary>
    readonly CookingGame game = new();
    readonly Burger burger = EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/GameScene/Dessert/Burger")!).Get<Burger>()!;

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Searches inactive children too, since most parts are hidden at first. First throws if the
    /// name is missing.
    /// </summary>
    SceneObject Part(string name) => burger.Owner.GetAllInChildren<Transform>(true).First(t => t.Owner.Name == name).Owner;

    /// <summary>
    /// The words follow the order of this list, not that of the scene, so expected strings must be
    /// written from bottom bun to fries.
    /// </summary>
    string Seen() =>
        string.Join(
            ' ',
            ((string[])["BottomBun", "Patty", "Topping1", "Topping2", "Topping3", "TopBun", "Fries"]).Where(n => Part(n).ActiveInScene)
        );

    void Put(params string[] parts)
    {
        foreach (string part in parts)
            Part(part).Get<AssembleController>()!.IsAssembled = true;
    }

    [Fact]
    public void Grows_from_below_and_ends_with_fries()
    {
        string[] looks =
        [
            "",
            "BottomBun",
            "BottomBun",
            "BottomBun Patty",
            "BottomBun Patty Topping1",
            "BottomBun Patty Topping1 Topping2",
            "BottomBun Patty Topping1 Topping2 Topping3",
            "BottomBun Patty Topping1 Topping2 Topping3 TopBun",
            "BottomBun Patty Topping1 Topping2 Topping3 TopBun",
            "BottomBun Patty Topping1 Topping2 Topping3 TopBun Fries",
        ];
        // The look is compared before the update, so looks[i] belongs to i updates. Repeated
        // entries are states that change no visible part listed here, and the tenth update goes
        // past the last look, which must then stay.
        foreach (string look in looks)
        {
            Assert.Equal(look, Seen());
            burger.UpdateState(0);
        }
        Assert.Equal(looks[^1], Seen());
    }

    [Theory, InlineData(0, 104), InlineData(1, 126), InlineData(2, 144), InlineData(3, 162)]
    public void The_lid_rests_on_the_toppings(int toppings, float height)
    {
        Put([.. ((string[])["Topping1", "Topping2", "Topping3"]).Take(toppings)]);
        // Seven updates reach the look in which the top bun appears. Toppings not put on add no
        // height: the first raises the lid by 22, from 104 to 126, and the next two by 18 apiece.
        for (int i = 0; i < 7; i++)
            burger.UpdateState(0);
        Assert.Equal(height, Part("OnTop").Transform.LocalPosition.Y);
    }

    [Fact]
    public void A_child_who_goes_back_finds_later_parts_waiting_above_again()
    {
        for (int i = 0; i < 4; i++)
            burger.UpdateState(0);
        Put("Patty", "Topping1");
        // Saved after four updates, with patty and first topping in place. What follows changes
        // visibility, assembled flags, an anchor's item and the height of Food, so that restoring
        // has something to undo in each of them.
        object afterOneTopping = burger.State;
        for (int i = 0; i < 4; i++)
            burger.UpdateState(0);
        Part("Topping2").Get<RecipeItemAnchor>()!.SetItem("ToppingEgg", new SceneObject("Egg"));
        Put("Topping2", "TopBun");
        game.Host.Seconds(1);
        Assert.NotEqual(0, Part("Food").Transform.LocalPosition.Y);
        // No time passes between here and the checks, so the setter must put everything back at
        // once, including the height of Food, rather than animate it.
        burger.State = afterOneTopping;
        Assert.Equal("BottomBun Patty Topping1", Seen());
        Assert.Equal(
            ["Patty", "Topping1"],
            burger.Owner.GetAllInChildren<AssembleController>(true).Where(p => p.IsAssembled).Select(p => p.AssemblingType)
        );
        Assert.True(Part("Topping2").Get<RecipeItemAnchor>()!.IsAvailable);
        // Among the parts that can be assembled, just the current one may keep an enabled box, or
        // a later part could be touched too early.
        Assert.Equal(
            ["Topping1"],
            burger
                .Owner.GetAllInChildren<BoxShape>(true)
                .Where(b => b.Enabled && b.Get<AssembleController>() is not null)
                .Select(b => b.Owner.Name)
        );
        Assert.Equal(0, Part("Food").Transform.LocalPosition.Y);
    }

    [Theory, InlineData(2, null), InlineData(1, "BunPoppy")]
    public void Wears_the_bun_that_was_cut(int colour, string? seeds)
    {
        burger.BunCut.SetBunVisuals(colour, seeds);
        Assert.Equal((colour, seeds), (burger.BunRampIndex, burger.TopBunDetailsSpriteName));
    }
}
