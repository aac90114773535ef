/*
 * Drives a particle emitter through simulated frames and checks its count, playing state and
 * bounds. Emitter sets a rate of 10 a second without spread, so the counts can be worked out
 * beforehand; 30 frames make half a second and bring 5 particles. Tests that need single particles
 * switch Emitting off and call Emit.
 */
namespace Corvel.Engine.Tests.Drawing;

public sealed class ParticleTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    static Particles Emitter(float lifetime = 0.5f, float duration = 1, bool loop = false)
    {
        var p = new SceneObject("a").Add<Particles>();
        p.Rate = 10;
        p.Lifetime = lifetime;
        p.Duration = duration;
        p.Loop = loop;
        p.Spread = 0;
        return p;
    }

    [Fact]
    public void They_live_exactly_their_time()
    {
        var p = Emitter();
        host.Frames(30);
        Assert.Equal(5, p.Count);
        // At 1.4 seconds emission has ended at 1, but the last particles live on until about 1.5,
        // so it still plays.
        host.Seconds(0.9f);
        Assert.True(p.IsPlaying);
        host.Seconds(0.2f);
        Assert.False(p.IsPlaying);
        p.Play();
        Assert.True(p.IsPlaying);
    }

    [Fact]
    public void Playing_again_and_again_neither_restarts_nor_stacks()
    {
        var p = Emitter(lifetime: 5);
        for (int i = 0; i < 120; i++)
        {
            p.Play();
            host.Frame();
        }
        // One duration of 1 second at rate 10, although two seconds have passed.
        Assert.Equal(10, p.Count);
        p.Stop();
        // Stop ends only the emission; with living particles left it still counts as playing.
        Assert.True(p.IsPlaying);
        p.Play();
        host.Frames(30);
        Assert.Equal(15, p.Count);
    }

    [Fact]
    public void The_switch_of_new_ones_leaves_the_time_and_the_living_alone()
    {
        var p = Emitter(lifetime: 10, loop: true);
        host.Seconds(1);
        p.Emitting = false;
        host.Seconds(2);
        Assert.Equal((10, true), (p.Count, p.IsPlaying));
        p.Emitting = true;
        host.Seconds(1);
        // One more second brings 10 more; the two seconds switched off are not made up for.
        Assert.Equal(20, p.Count);
        p.Pause();
        host.Seconds(1);
        Assert.Equal((20, false), (p.Count, p.IsPlaying));
        // Emit adds particles even while paused.
        p.Emit(3);
        p.Play();
        Assert.Equal((23, true), (p.Count, p.IsPlaying));
    }

    [Theory]
    [InlineData(1, 100)]
    [InlineData(-1, -100)]
    public void The_objects_scale_stretches_and_mirrors_the_shape_only(float scale, float expected)
    {
        var p = Emitter(lifetime: 10);
        p.Direction = 0;
        p.Speed = 100;
        p.Emitting = false;
        // The huge Y scale would magnify any drift off the axis, yet the particle has to stay at
        // the object's Y of 50.
        p.Transform.LocalScale = new Vector3(scale, 300, 1);
        p.Emit(1);
        host.Seconds(1);
        p.Transform.Position = new Vector3(0, 50);
        Assert.Equal(expected, expected < 0 ? p.Bounds.Min.X : p.Bounds.Max.X, 2f);
        Assert.Equal(50, p.Bounds.Max.Y, 0.01f);
    }

    [Fact]
    public void A_stream_breaks_off_into_drops_when_no_more_come()
    {
        var p = Emitter(lifetime: 1, loop: true);
        (p.Rate, p.Outline) = (100, 4);
        host.Seconds(1);
        int flowing = p.Count;
        p.Emitting = false;
        host.Frame();
        // By age only about two of the hundred would die in one frame, so a drop to around half
        // comes from the stream breaking up.
        Assert.InRange(p.Count, flowing / 3, flowing * 2 / 3);
    }

    [Fact]
    public void They_fall_down_to_their_ground_also_when_it_rises()
    {
        var p = Emitter();
        p.Direction = -90;
        p.Speed = 0;
        p.Gravity = 1;
        p.Emitting = false;
        Assert.InRange(LowestOfFall(-400), -400.5f, -370);
        // Rising by 5 a frame, the ground reaches -200 after 40 frames: -400 + 40 * 5.
        Assert.InRange(LowestOfFall(-400, rising: 5), -215, -185);

        float LowestOfFall(float ground, float rising = 0)
        {
            float lowest = 0;
            p.LandOn(ground);
            for (p.Emit(1); p.Count == 1; host.Frame())
            {
                // Read before the next frame, so it holds the last place before the particle
                // vanished, which may be a frame's fall above the ground.
                lowest = p.Bounds.Min.Y;
                p.LandOn(ground += rising);
            }
            return lowest;
        }
    }
}
