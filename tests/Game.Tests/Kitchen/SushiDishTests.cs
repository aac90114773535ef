/*
 * Tests three kitchen parts through direct calls: a mat rolled up by a finger, sushi slices that
 * take their sprites from the fillings, and a dessert plate that opens its places in turn. Each
 * test gets its own kitchen, and TestHost.Author fills the parts' fields by name before they are
 * used. The mat tests build their scene with Mat and their touches with At, and a touch counts
 * only after Setup and IsEnabled. Finished rolls are counted in prepared through the event handler
 * added by the constructor.
 */
using Corvel.QZB;
using Corvel.QZB.GameEvents;
using Corvel.Sprites;
using Corvel.TouchInput;

namespace Corvel.Game.Tests.Kitchen;

public sealed class SushiDishTests : IDisposable
{
    readonly Recipes.Kitchen kitchen = new();
    int prepared;

    /// <summary>
    /// The kitchen field is initialised before this body runs, so the handler joins once the game
    /// around it exists. xUnit makes a new instance for each test case, so prepared starts at 0
    /// each time.
    /// </summary>
    public SushiDishTests() => GameEventDispatcher.AddEventHandler<PreparationEvent>(_ => prepared++);

    public void Dispose() => kitchen.Dispose();

    Transform Place(float y) => kitchen.Thing<BowlContent>("Place", p => p.Transform.Position = new Vector3(0, y)).Transform;

    /// <summary>
    /// Takes a height in world units and converts it through the camera, so a test can give finger
    /// and mat positions on the same scale.
    /// </summary>
    TouchEvent At(float y, FingerPhase phase = FingerPhase.Moved)
    {
        var at = kitchen.Camera.WorldToScreen(new Vector3(0, y));
        return new TouchEvent(0, new Vector2(at.X, at.Y), default, 0, 1, phase);
    }

    (SushiRollController Controller, Transform Roll) Mat()
    {
        // The roll starts on the lower limit, 0. The way to the upper limit is 200 long but needs
        // only 100 of finger travel, so the roll moves twice as far as the finger.
        var roll = Place(0);
        var controller = kitchen.Thing<SushiRollController>("Roll");
        TestHost.Author(controller, "_visualContainer", roll);
        TestHost.Author(controller, "_lowerLimit", Place(0));
        TestHost.Author(controller, "_upperLimit", Place(200));
        TestHost.Author(controller, "_distanceRequiredToRoll", 100f);
        return (controller, roll);
    }

    [Fact]
    public void The_mat_rolls_up_with_the_finger_and_never_back()
    {
        var (controller, roll) = Mat();
        kitchen.Host.Frame();
        // Before Setup and IsEnabled the mat must refuse the touch.
        Assert.False(controller.OnTouchBegan(At(0)));
        controller.Setup();
        controller.IsEnabled = true;

        Assert.True(controller.OnTouchBegan(At(0, FingerPhase.Began)));
        foreach (float y in (float[])[50, 50, 50])
            controller.OnTouchMoved(At(y));
        // The finger has gone 50 of the required 100, so the roll stands halfway between 0 and
        // 200.
        Assert.Equal(100, roll.Position.Y, 0.5f);
        // Moving the finger back down must not unroll anything: the roll keeps its 100.
        foreach (float y in (float[])[0, 0, 0])
            controller.OnTouchMoved(At(y));
        Assert.Equal(100, roll.Position.Y, 0.5f);
        controller.OnTouchEnded(At(0, FingerPhase.Ended));

        // A second stroke adds to the first: 50 and 50 make the full 100. The event still waits
        // for the finger to lift, hence 0 before OnTouchEnded and 1 after it.
        controller.OnTouchBegan(At(0, FingerPhase.Began));
        foreach (float y in (float[])[50, 50, 50])
            controller.OnTouchMoved(At(y));
        Assert.Equal(0, prepared);
        controller.OnTouchEnded(At(50, FingerPhase.Ended));
        Assert.Equal((200, 1), (roll.Position.Y, prepared));
        // A finished mat takes no more touches until Setup, which also brings the roll back to 0
        // within half a second.
        Assert.False(controller.OnTouchBegan(At(0)));
        controller.Setup();
        kitchen.Host.Seconds(0.5f);
        Assert.Equal(0, roll.Position.Y);
    }

    [Fact]
    public void A_finger_that_comes_while_the_mat_curls_up_is_not_held_back()
    {
        var (controller, roll) = Mat();
        // Taken before Setup, because the curling changes the scale and the test needs the resting
        // size to compare with.
        var size = roll.LocalScale;
        kitchen.Host.Frame();
        controller.Setup();
        controller.IsEnabled = true;
        kitchen.Host.Frame();
        Assert.NotEqual(size, roll.LocalScale);

        // The touch comes while the scale is still changing. Both must come out right: the roll
        // follows the finger to 100, and the curl still ends at the full size.
        controller.OnTouchBegan(At(0, FingerPhase.Began));
        foreach (float y in (float[])[50, 50, 50])
            controller.OnTouchMoved(At(y));
        kitchen.Host.Seconds(0.5f);
        Assert.Equal(100, roll.Position.Y, 0.5f);
        Assert.Equal(size, roll.LocalScale);
    }

    /// <summary>
    /// The slots fill strictly in the order protein, first vegetable, second vegetable. In the
    /// second row Cucumber comes too early and is ignored, Salmon takes the first slot, and Carrot
    /// is ignored because the cucumber slot is still open. In the third, CookedRice belongs to no
    /// slot and the late Tofu does not replace Salmon.
    /// </summary>
    [
        Theory,
        InlineData("Salmon Cucumber Carrot", "Salmon Cucumber Carrot"),
        InlineData("Cucumber Salmon Carrot", "Salmon - -"),
        InlineData("CookedRice Salmon Cucumber Carrot Tofu", "Salmon Cucumber Carrot")
    ]
    public void Slices_show_what_was_put_in_in_its_order(string bowl, string shown)
    {
        var atlas = kitchen.Thing<CorvelSpriteAtlasData>("Atlas");
        CorvelSprite Sprite() => kitchen.Thing<CorvelSprite>("Sprite", s => s.AtlasData = atlas);
        foreach (string name in (string[])["-", "PieceSalmon", "PieceTofu", "PieceCucumber", "PieceCarrot"])
            atlas.Sprites.Add(name);
        CorvelSprite[] parts = [Sprite(), Sprite(), Sprite()];
        var slice = kitchen.Thing<SushiPiece>("Slice");
        // Zip pairs the fields with parts by position, so the joined text below reads protein,
        // first vegetable, second vegetable.
        foreach (var (field, part) in new[] { "_proteinSprite", "_veggieASprite", "_veggieBSprite" }.Zip(parts))
            TestHost.Author(slice, field, part);
        var controller = kitchen.Thing<SushiPieceController>("Pieces");
        TestHost.Author(controller, "_sushiPieces", new[] { slice });
        TestHost.Author(
            controller,
            "_orderedIngredientDatas",
            new SushiPieceController.IngredientSpriteData[]
            {
                new()
                {
                    IngredientType = SushiPiece.IngredientSprite.Protein,
                    SpritePrefixName = "Piece",
                    IngredientIds = ["Salmon", "Tofu"],
                },
                new()
                {
                    IngredientType = SushiPiece.IngredientSprite.VeggieA,
                    SpritePrefixName = "Piece",
                    IngredientIds = ["Cucumber"],
                },
                new()
                {
                    IngredientType = SushiPiece.IngredientSprite.VeggieB,
                    SpritePrefixName = "Piece",
                    IngredientIds = ["Carrot"],
                },
            }
        );
        foreach (string filling in bowl.Split(' '))
            controller.ChangeSprite(filling);
        // An empty slot reads as "-" whether its sprite is null or the atlas entry of that name.
        Assert.Equal(shown, string.Join(' ', parts.Select(p => (p.CurrentSprite ?? "-").Replace("Piece", ""))));
    }

    [Fact]
    public void A_plate_opens_one_place_after_the_other_and_begins_anew()
    {
        var places = new DessertDisplayItem[3];
        for (int i = 0; i < places.Length; i++)
        {
            places[i] = kitchen.Thing<DessertDisplayItem>("Place");
            TestHost.Author(places[i], "_collider", places[i].Owner.Add<FlatBox>());
        }
        var plate = kitchen.Thing<DessertDisplay>("Plate");
        TestHost.Author(plate, "_orderedAnchors", places);
        bool[] Open() => Array.ConvertAll(places, p => p.TargetCollider!.Enabled);
        plate.HideHints();
        Assert.Equal([false, false, false], Open());
        plate.StartHintDisplay();
        plate.UpdateHintDisplay();
        // Starting opens the first place and the update moves on to the second, closing the first
        // behind it.
        Assert.Equal([false, true, false], Open());
        Assert.Same(places[1].TargetCollider, plate.ActiveCollider);
        plate.StartHintDisplay();
        Assert.Equal([true, false, false], Open());
        // Three updates lead from the first place past the last one, after which no collider is
        // active.
        for (int i = 0; i < places.Length; i++)
            plate.UpdateHintDisplay();
        Assert.Null(plate.ActiveCollider);
        plate.ShowHints();
        plate.HideHint(places[2].Transform);
        Assert.Equal([true, true, false], Open());
    }
}
