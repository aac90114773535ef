/*
 * Tests the kebab dish from bare sticks to candies, first as a prefab by itself and then inside
 * its recipe steps. Make copies a prefab and hands out one of its components, which is enough for
 * states, tray contents and burning. The tests of threading, icing and candy open the recipe at a
 * step and play gestures, some with a second finger that rests on the screen. They then read the
 * same dish out of RecipeManager or the anchors in the scene.
 */
using Corvel.Gameplay.Beading;
using Corvel.Gameplay.Drawing;
using Corvel.QZB;
using Corvel.Sprites;

namespace Corvel.Game.Tests.Play;

/// <summary>The dish itself, without a child.</summary>
public sealed class KebabsTests : IDisposable
{
    readonly CookingGame game = new();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Works on a copy, so that what a test changes does not touch the loaded prefab. Both the
    /// prefab and the component must exist.
    /// </summary>
    static M Make<M>(string path)
        where M : Component => EngineObject.Copy(Assets.ByPath<SceneObject>("Prefabs/GameScene/" + path)!).Get<M>()!;

    [Fact]
    public void It_goes_from_its_sticks_to_its_candies_without_its_plate_in_the_freezer()
    {
        var dish = Make<Kebabs>("Dessert/Kebabs");
        List<bool> hasPlate = [];
        // The index is 0 each time and the dish still comes to COMPLETE, so a call moves it on
        // from where it stands. The 0.7 seconds let each change finish before the plate is looked
        // at.
        for (int i = 0; i < 7; i++)
        {
            dish.UpdateState(0);
            game.Host.Seconds(0.7f);
            hasPlate.Add(dish.m_PlateAnchor!.Active);
        }
        // Only the fourth call, the one for the freezer, takes the plate away, and the fifth
        // brings it back.
        Assert.Equal([true, true, true, false, true, true, true], hasPlate);
        Assert.Equal(Kebabs.eState.COMPLETE, dish.CurrentState);
        Assert.Equal(Kebabs.SKEWERS_POSITION, dish.m_Skewers!.Transform.LocalPosition);
        // The message is announced before the call that causes it. Index 7 lies beyond the seven
        // stages.
        game.Host.Expect("Invalid state index (7).");
        dish.UpdateState(7);
        // Setting the state directly must hide the plate as well, not only the way through
        // UpdateState.
        dish.State = Kebabs.eState.FREEZING;
        game.Host.Seconds(0.7f);
        Assert.False(dish.m_PlateAnchor!.Active);
    }

    [Fact]
    public void The_tray_offers_what_was_cut_in_its_order_and_what_is_always_there()
    {
        CookingGame.Open("Kebabs", "Cutting");
        var cutting = (IngredientCuttingRecipeStep)RecipeManager.Instance.GetCurrentRecipeStep()!;
        // Peach comes before Apple, against the alphabet, so the tray is seen to keep the order of
        // cutting and not to sort.
        foreach (string fruit in (string[])["Peach", "Apple"])
            cutting.AddIngredientsForStep(fruit, 1, BakingEnums.eIngredientUnit.UNIT);
        var tray = Make<KebabScrollData>("Tray/ScrollData/KebabScrollData");
        // The cut fruits have to be recorded by now, because the list is read right after this
        // call. The three names behind them were not cut.
        tray.Initialization(true);
        Assert.Equal(["Peach", "Apple", "Blueberry", "Grape", "Marshmallow"], tray.ComponentList.Select(i => i.ItemID));
    }

    [Fact]
    public void A_second_finger_that_rests_does_not_keep_a_piece_from_its_stick()
    {
        CookingGame.Open("Kebabs", "Threading");
        // The last gesture runs together with the one before it: one finger rests at the lower
        // place for a second while another pulls a piece to the stick.
        game.Host.Play(
            "wait view THREADING within 15\nwait 2\nhold 512,60 for 1\nand drag ItemContainer0 to BottomPath/Third in 0.8\nwait 2"
        );
        var sticks = RecipeManager.Instance.GetRecipeItem("Kebabs")!.Get<ThreadController>()!.ThreadingLaces;
        // Counts over all sticks, so a piece that was lost fails the test, and so does one that
        // was threaded twice.
        Assert.Single(sticks.SelectMany(stick => stick.ThreadableObjectsList));
    }

    [Fact]
    public void A_hand_that_rests_beside_the_pieces_does_not_end_a_stroke_over_them()
    {
        CookingGame.Open("Kebabs", "Threading");
        // Ten touches, each with time for its piece to arrive, fill the first stick; its last
        // piece is then followed through icing and sprinkles.
        game.Host.Play("wait view THREADING within 15\nwait 2\nrepeat 10\ntouch ItemContainer0\nwait 1.2\nend");
        var last = (KebabThreadableObject)
            RecipeManager.Instance.GetRecipeItem("Kebabs")!.Get<ThreadController>()!.ThreadingLaces[0].ThreadableObjects[^1];
        foreach (
            var (view, canvas) in ((string, TouchableCanvas)[])
                [("CUSTOM_ICING", last.m_GlazeCanvas!), ("SPRINKLES", last.m_SprinkleCanvas!)]
        )
        {
            game.Host.Play($"touch Next/Button\nwait view {view} within 15\nwait 3\ntouch ItemContainer1\nwait 1");
            game.Host.Play("drag TopPath/Start to TopPath/End in 1\nand hold 512,60 for 1");
            // The stroke runs along the whole path beside a resting finger. A position other than
            // 0 shows that it was still alive when it reached this last piece.
            Assert.NotEqual(0, canvas.LastCanvasPosition.X);
        }
    }

    /// <summary>
    /// The rows build on each other. The bear takes the upper tip; the fish falls at the same
    /// place, finds that tip taken and gets the lower one. For the star no tip is free, and it
    /// replaces the fish while the bear stays.
    /// </summary>
    [Fact]
    public void A_candy_that_falls_onto_the_fruits_comes_to_the_nearest_free_tip()
    {
        CookingGame.Open("Kebabs", "Candy");
        game.Host.Play("wait view ADD_TO_ANCHORS_AND_ASSEMBLE within 15\nwait 2");
        string[] tips = ["TopCandy", "BottomCandy"];
        foreach (
            var (drag, expected) in ((string, string[])[])
                [
                    ("ItemContainer2 to BottomPath/Start", ["CandyBear", ""]),
                    ("ItemContainer3 to BottomPath/Start", ["CandyBear", "CandyFish"]),
                    ("ItemContainer0 to TopPath/Third", ["CandyBear", "CandyStar"]),
                ]
        )
        {
            game.Host.Play($"drag {drag}\nwait 1");
            Assert.Equal(expected, tips.Select(tip => SceneObject.Find(tip)!.Get<RecipeItemAnchor>()!.ItemId));
        }
    }

    /// <summary>
    /// The rows fit a line that begins at a ratio of 0.5: 0.4 gives 0, 0.75 gives (0.75 - 0.5) /
    /// 0.5 = 0.5, and 1 gives 1.
    /// </summary>
    [Theory]
    [InlineData(0.4f, 0), InlineData(0.75f, 0.5f), InlineData(1, 1)]
    public void A_piece_burns_late_and_keeps_its_size_when_it_has_only_one(float ratio, float alpha)
    {
        var piece = Make<KebabThreadableObject>("Kebabs/Piece");
        // The Frost sprite of the same prefab serves as the burned picture, so that there is an
        // alpha to read.
        piece.m_BurnedAsset = piece.Owner.Child("Frost")!.Get<CorvelSprite>();
        piece.OnGrilling(ratio);
        Assert.Equal(alpha, piece.m_BurnedAsset!.Alpha, 3);
        // A smaller size of zero means that the piece has only one, and the switch must then leave
        // the box at 7, 8, 1 instead of shrinking it to nothing.
        piece.SmallerColliderSize = default;
        piece.Get<BoxShape>()!.Size = new Vector3(7, 8, 1);
        piece.SwitchToSmallCollider();
        Assert.Equal(new Vector3(7, 8, 1), piece.Get<BoxShape>()!.Size);
    }
}
