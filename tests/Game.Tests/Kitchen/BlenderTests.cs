/*
 * Tests the automatic blender and the crank by letting simulated time pass and reading back the
 * states an Ears observer has heard. Listen registers the observer and runs a frame; the Blender
 * helper adds a Reset before handing out the pair. Timing tests hold and release the button, while
 * the crank test walks a point around a circle. The host is shared within a test and disposed
 * after it.
 */
using Corvel.QZB;

namespace Corvel.Game.Tests.Kitchen;

public sealed class BlenderTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    sealed class Crank : CrankingBehaviour
    {
        /// <summary>
        /// Puts the crank at an angle on a circle of radius 100 around the origin. Angles grow
        /// counter-clockwise, so To(0) followed by To(-30) is a clockwise turn of 30 degrees.
        /// </summary>
        public void To(float degrees) =>
            MoveTo(new Vector3(MathF.Cos(degrees * Numbers.ToRadians), MathF.Sin(degrees * Numbers.ToRadians)) * 100);
    }

    Ears Listen(Subject to)
    {
        var ears = new SceneObject("Ears").Add<Ears>();
        to.RegisterObserver(ears);
        host.Frame();
        return ears;
    }

    (AutomaticBlender, Ears) Blender()
    {
        var blender = new SceneObject("Blender").Add<AutomaticBlender>();
        var ears = Listen(blender);
        blender.Reset();
        return (blender, ears);
    }

    [Fact]
    public void Short_presses_add_up_to_enough()
    {
        var (blender, ears) = Blender();
        blender.OnBlend();
        host.Seconds(3);
        blender.OnStopBlend();
        Assert.Equal(BlenderBase.eState.IDLE, blender.CurrentState);
        // Three seconds were not enough, so 1.7 more can only reach BLENDING_ENOUGH if the blender
        // keeps its time across the release: 3 + 1.7 = 4.7. IDLE and BLENDING_ENOUGH show in
        // CurrentState but are absent from what the observer heard.
        blender.OnBlend();
        host.Seconds(1.7f);
        Assert.Equal(BlenderBase.eState.BLENDING_ENOUGH, blender.CurrentState);
        blender.OnStopBlend();
        Assert.Equal([BlenderBase.eState.BLENDING, BlenderBase.eState.BLENDING, BlenderBase.eState.SUCCESS], ears.Heard);
    }

    [Fact]
    public void Too_much_ends_in_another_try()
    {
        var (blender, ears) = Blender();
        host.Expect("Ingredients.xml"); // no recipe here, hence no bowl
        host.Expect("Bowl ID is invalid.");
        blender.OnBlend();
        host.Seconds(8.1f);
        Assert.Equal(BlenderBase.eState.FAILED, ears.Heard[^1]);
        host.Seconds(0.7f);
        Assert.Equal(BlenderBase.eState.IDLE, blender.CurrentState);
        Assert.Equal(0, blender.Transform.Position.X);
    }

    [Fact]
    public void Only_turning_the_right_way_counts()
    {
        var crank = new SceneObject("Crank").Add<Crank>();
        crank.m_CenterPositionAnchor = new SceneObject("Centre").Transform;
        crank.m_RotationDirection = CrankingBehaviour.eRotationDirection.COUNTER_CLOCKWISE;
        crank.m_NumRevolutionsToComplete = 2;
        var ears = Listen(crank);
        crank.To(0);
        ears.Heard.Clear();
        crank.To(-30);
        Assert.Equal([CrankingBehaviour.eStates.STOPPED], ears.Heard);
        crank.To(-70); // whoever goes on like that is shown the right way
        Assert.Equal(CrankingBehaviour.eStates.MOVING_CLOCKWISE, ears.Heard[^1]);
        // 24 steps of 30 degrees make 720, the two revolutions asked for, and completion may be
        // reported just once.
        for (int turned = 0; turned <= 720; turned += 30)
            crank.To(turned);
        Assert.Single(ears.Heard, CrankingBehaviour.eStates.COMPLETED_REQUIRED_REVOLUTIONS);
        Assert.Equal(30, crank.LastDeltaAngle(), 2);
        ears.Heard.Clear();
        host.Seconds(1); // the finger rests on it
        Assert.Equal([CrankingBehaviour.eStates.STOPPED], ears.Heard);
    }

    /// <summary>
    /// The result lies above -180 and up to 180 inclusive: 181 becomes 181 - 360 = -179, while 180
    /// stays as it is.
    /// </summary>
    [Theory, InlineData(180, 180), InlineData(181, -179), InlineData(-90, -90), InlineData(270, -90)]
    public void A_turn_takes_the_short_way(float degrees, float wrapped) => Assert.Equal(wrapped, CrankingBehaviour.Wrapped(degrees));
}
