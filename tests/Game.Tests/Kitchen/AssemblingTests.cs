/*
 * Checks how the top layer of a dish is put on by swipe, drag or touch notice. Dish builds a bun
 * at height 200 with its goal at height 0 and an observer that records events; the tests then feed
 * touches in directly and let time pass. Bun opens the touch handlers to the tests, and Way only
 * notes that a hint was shown.
 */
using Corvel.QZB;
using Corvel.TouchInput;

namespace Corvel.Game.Tests.Kitchen;

public sealed class AssemblingTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    sealed class Bun : AssembleController
    {
        /// <summary>
        /// The three calls follow each other without a frame in between, so the whole gesture
        /// happens in one moment.
        /// </summary>
        public void Swipe(Vector3 from, Vector3 to)
        {
            OnTouchBegan(from);
            OnTouchMoved(to);
            OnTouchEnded(to);
        }
    }

    sealed class Way : HintAnimation
    {
        public bool IsSeen { get; private set; }

        public override void ShowItems() => IsSeen = true;
    }

    (Bun, Ears) Dish(AssembleController.eMoveType type)
    {
        SceneObject At(string name, float y)
        {
            var made = new SceneObject(name);
            made.Transform.Position = new Vector3(0, y);
            return made;
        }
        var bun = At("Bun", 200).Add<Bun>();
        // The bun is its own top layer, so its position tells how far the assembling has come.
        bun.Owner.Add<BoxShape>().Size = new Vector3(80, 50, 20);
        (bun.m_TopLayer, bun.m_TopLayerSeparatedAnchor, bun.m_TopLayerAssembledAnchor, bun.m_MoveType) = (
            bun.Owner,
            At("Apart", 200),
            At("Together", 0),
            type
        );
        var ears = new SceneObject("Ears").Add<Ears>();
        bun.RegisterObserver(ears);
        // The parts get one frame to start before any touch reaches them.
        host.Frame();
        return (bun, ears);
    }

    /// <summary>
    /// The dish lies straight down. The first swipe points there but is only 15 long, and the
    /// second goes away from it. The last two are both about 50 long: (43, -25) is some 60 degrees
    /// off and fails, (25, -43) is some 30 degrees off and counts.
    /// </summary>
    [Theory, InlineData(0, -15, false), InlineData(0, 50, false), InlineData(43, -25, false), InlineData(25, -43, true)]
    public void Only_a_real_swipe_towards_the_dish_counts(float x, float y, bool counts)
    {
        var (bun, ears) = Dish(AssembleController.eMoveType.SWIPE);
        bun.Swipe(default, new Vector3(x, y));
        host.Seconds(2);
        Assert.Equal(counts, bun.IsAssembled);
        Assert.Equal(
            counts ? [AssembleController.eAssemblingEvent.ASSEMBLING, AssembleController.eAssemblingEvent.ASSEMBLED] : [],
            ears.Heard
        );
        Assert.Equal(counts ? 0 : 200, bun.Transform.Position.Y, 1);
    }

    [Fact]
    public void A_drag_that_arrives_before_the_glide_is_told_once()
    {
        var (bun, ears) = Dish(AssembleController.eMoveType.DRAG);
        // This drag has no length, yet the bun is put on. The 2 s that follow would reveal a
        // second ASSEMBLED sent at the end of the glide.
        bun.Swipe(default, new Vector3(0, 0));
        host.Seconds(2);
        Assert.Single(ears.Heard, AssembleController.eAssemblingEvent.ASSEMBLED);
    }

    [Theory, InlineData(false), InlineData(true)]
    public void Only_a_place_with_something_in_it_can_be_pushed_home(bool isFilled)
    {
        var (bun, _) = Dish(AssembleController.eMoveType.DRAG);
        var place = bun.Owner.Add<RecipeItemAnchor>();
        if (isFilled)
            place.SetItem("Candy", new SceneObject("Candy"));
        // The move is sent as a notice from the touchable object, so no real touch is needed. The
        // anchor sits on the bun itself, and while it is empty the move must do nothing.
        bun.OnNotify(bun.m_TouchableObject!, TouchableComponentState.TouchMoved);
        Assert.Equal(isFilled, bun.IsAssembled);
    }

    [Fact]
    public void A_tap_that_moves_nothing_brings_the_arrow()
    {
        var (bun, _) = Dish(AssembleController.eMoveType.DRAG);
        var way = new SceneObject("Way").Add<Way>();
        way.ShowWhile(() => bun.IsHandAwaited);
        bun.SharedHint = way;
        // One frame passes before the touch to show that the hint does not come by itself. Began
        // and ended without a move is what makes the bun wait for a hand.
        host.Frame();
        Assert.False(way.IsSeen);
        bun.OnNotify(bun.m_TouchableObject!, TouchableComponentState.TouchBegan);
        bun.OnNotify(bun.m_TouchableObject!, TouchableComponentState.TouchEnded);
        host.Frame();
        Assert.True(way.IsSeen);
    }
}
