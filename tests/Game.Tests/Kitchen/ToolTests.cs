/*
 * Tests single kitchen tools on a bare test host, without a whole kitchen: the oven timer, the
 * cheese grater, the blender jar, a dipped skewer, cups and jars that play clips, and the place
 * for a bread. Each test builds its own scene objects, drives the tool by calls or by letting the
 * host run, and reads back positions, events or states. Moving supplies the tests of animated
 * tools with a clip whose progress shows in the x position.
 */
using Corvel.QZB;
using Corvel.QZB.GameEvents;
using Corvel.Sprites;

namespace Corvel.Game.Tests.Kitchen;

public sealed class ToolTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    sealed class Dial : BakingConventionnalTimerHandle
    {
        /// <summary>
        /// Turns a handle angle into a point 50 from the centre. The added 90 degrees make angle 0
        /// point straight up, at (0, 50), and -90 to the right, at (50, 0), so negative angles run
        /// clockwise.
        /// </summary>
        static Vector3 At(float handleAngle) =>
            new Vector3(MathF.Cos((handleAngle + 90) * Numbers.ToRadians), MathF.Sin((handleAngle + 90) * Numbers.ToRadians)) * 50;

        public void Touch(float angle) => Take(At(angle));

        public void Move(float angle) => Turn(At(angle));

        public void LetGo() => Release();
    }

    /// <summary>
    /// A minute is 6 degrees clockwise: 12.5 minutes give -75. A full hour comes back to 0 instead
    /// of -360.
    /// </summary>
    [Theory, InlineData(30, -180), InlineData(12.5f, -75), InlineData(60, 0)]
    public void Minutes_are_angles(float minutes, float angle) => Assert.Equal(angle, KitchenTimer.AngleOf(minutes));

    /// <summary>
    /// 15 minutes lie at -90. A finger that goes on to -120 leaves the handle at -90 and the timer
    /// set; one that stops a degree short, at -89, leaves it there and only releases it.
    /// </summary>
    [Theory, InlineData(-120, -90, true), InlineData(-89, -89, false)]
    public void The_dial_stops_at_the_time_of_the_recipe(float finger, float rests, bool set)
    {
        var dial = new SceneObject("Dial").Add<Dial>();
        dial.m_TimerHandleAsset = new SceneObject("Handle").Add<CorvelSprite>();
        var ears = new SceneObject("Ears").Add<Ears>();
        dial.RegisterObserver(ears);
        dial.Init(15);
        host.Frame();
        dial.Touch(0);
        // Goes one degree at a time, as a finger does, instead of jumping to the end.
        for (float angle = 0; angle >= finger; angle--)
            dial.Move(angle);
        host.Seconds(1);
        Assert.Equal(rests, KitchenTimer.Standard(dial.m_TimerHandleAsset.Transform.Euler.Z));
        dial.LetGo();
        Assert.Equal(
            [
                BakingConventionnalTimerHandle.events.TIMER_TOUCHED,
                set ? BakingConventionnalTimerHandle.events.TIMER_SET : BakingConventionnalTimerHandle.events.TIMER_RELEASED,
            ],
            ears.Heard
        );
    }

    [Fact]
    public void Cheese_is_used_up_stroke_by_stroke()
    {
        // Starts inactive so that the fields can be filled before the grater wakes up; it is
        // activated below.
        var grater = new SceneObject("Grater") { Active = false }.Add<CheeseGraterTool>();
        var cheese = new SceneObject("Cheese").Add<BakingTouchableObject>();
        foreach (
            var (name, value) in new (string, object)[]
            {
                ("_touchReceiver", cheese),
                ("_maxX", 100f),
                ("_minX", -100f),
                ("_cheesePortions", Enumerable.Range(0, 4).Select(i => new SceneObject($"{i}")).ToList()),
            }
        )
            TestHost.Author(grater, name, value);
        grater.Owner.Active = true;
        var ratios = new List<float>();
        int done = 0;
        GameEventDispatcher.AddEventHandler<CheeseGratingEvent>(e => ratios.Add(e.Ratio));
        GameEventDispatcher.AddEventHandler<CheeseShreddedEvent>(_ => done++);
        foreach (float x in new float[] { 0, 50, -96, -120, -90, 101, -100, 100 })
            grater.OnTouchMoved(x);
        // Each of the four portions is worth 0.25 and takes one stroke across the 200 between the
        // limits, first towards -100, then back. At 0 half the stroke is done, 0.125; 50 is a step
        // back and sends no event; -96 gives 0.98 * 0.25 = 0.245. -120 is held to the limit and
        // ends the portion, and -90 is then 10 of 200 into the next, 0.2625.
        Assert.Equal([0.125f, 0.245f, 0.25f, 0.2625f, 0.5f, 0.75f, 1], ratios.Select(r => MathF.Round(r, 4)));
        Assert.Equal(1, done);
    }

    [Fact]
    public void A_jar_that_is_full_has_room_again_once_it_is_empty()
    {
        var stack = new SceneObject("Jar").Add<BlenderLayerController>();
        (stack.m_MinLayer, stack.m_MaxLayer) = (new SceneObject("Bottom").Transform, new SceneObject("Top").Transform);
        stack.m_MaxLayer.Position = new Vector3(0, 2.5f);
        BlenderLayer Add(float height)
        {
            var layer = new SceneObject("Fruit").Add<BlenderLayer>();
            // The box needs its height before AddLayer, which places the layer by it.
            layer.Owner.Add<BoxShape>().Size = new Vector3(1, height, 1);
            stack.AddLayer(layer);
            return layer;
        }
        BlenderLayer first = Add(2);
        BlenderLayer second = Add(1);
        Assert.Equal(1, first.Transform.Position.Y, 3);
        // The second fruit sinks a little into the first: 1 high around 2.1, it begins at 1.6
        // although the first ends at 2. Its top at 2.6 is above the mark of 2.5, so the jar is too
        // full even for a layer of height 0.
        Assert.Equal((2.1f, -0.5f), (MathF.Round(second.Transform.Position.Y, 3), second.Transform.Position.Z));
        Assert.True(stack.IsExceedingOnAdd(0));
        stack.RemoveLayer(second);
        stack.RemoveLayer(first);
        Assert.False(stack.IsExceedingOnAdd(1));
    }

    [Fact]
    public void A_dipped_tool_carries_its_coating_as_a_picture()
    {
        var skewer = new SceneObject("Skewer").Add<DippingTool>();
        skewer.m_Chunk = new SceneObject("Coat", skewer.Owner).Add<CorvelSprite>();
        skewer.HideDippingLayer();
        Assert.False(skewer.IsDipped);
        skewer.RevealDippingLayer(Color.White);
        Assert.True(skewer.IsDipped);
        // Putting the tool away also ends its being dipped, without a call to HideDippingLayer.
        skewer.Owner.Active = false;
        Assert.False(skewer.IsDipped);
    }

    /// <summary>
    /// The clip moves x evenly from 0 to the given value within one second, so x tells how far it
    /// has played.
    /// </summary>
    static ClipPlayer Moving(string clip, float to)
    {
        var player = new SceneObject("Moving").Add<ClipPlayer>();
        player.Clips =
        [
            new Clip
            {
                Name = clip,
                Length = 1,
                Tracks = [new ClipTrack { Member = "at.x", Curve = Curve.Linear(0, 0, 1, to) }],
            },
        ];
        return player;
    }

    [Fact]
    public void A_cup_fills_once_until_it_is_emptied()
    {
        var cup = new SceneObject("Cup").Add<SpoonTransferAnchorAnimation>();
        cup.m_Animation = Moving("fill", 100);
        cup.m_AnimationName = "fill";
        foreach (bool plays in (bool[])[true, false])
        {
            cup.OnTransferStarted();
            Assert.Equal(plays, cup.m_Animation.IsPlaying());
            // Longer than the clip's one second, so the first run is over and the second check
            // shows that no new one was started.
            host.Seconds(1.1f);
        }
        cup.Reset();
        cup.OnTransferStarted();
        Assert.True(cup.m_Animation.IsPlaying());
    }

    [Fact]
    public void The_jar_for_the_spoon_has_been_blended_already()
    {
        var jar = new SceneObject("Jar").Add<SpoonBowlBlender>();
        jar.m_Animation = Moving(SpoonBowlBlender.END_ANIMATION_NAME, 100);
        // Two frames are far too short to play the clip, so x = 100 means that the jar was put
        // straight at its end.
        host.Frames(2);
        Assert.Equal(100, jar.m_Animation.Transform.LocalPosition.X);
    }

    [Fact]
    public void A_bread_stays_where_it_lies_on_its_place()
    {
        var place = new SceneObject("Place") { Transform = { Position = new Vector3(100, 0) } }.Add<CustomBreadRecipeItemAnchor>();
        var bread = new SceneObject("Bread") { Transform = { Position = new Vector3(130, 20), LocalAngle = 30 } };
        place.SetItem("WhiteBread", bread);
        // The bread becomes a child of the place and keeps its world position, but loses its tilt
        // of 30 degrees.
        Assert.Equal((place.Owner, new Vector3(130, 20), 0f), (bread.Parent, bread.Transform.Position, bread.Transform.LocalAngle));
    }
}
