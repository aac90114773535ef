/*
 * Checks the slush that runs through a line of joints, and the colour of the mixture it fills. A
 * line is copied from a sleeping template, woken, initialised and then started and stopped, while
 * an observer records its events. Times are checked from both sides: 0.1 seconds early nothing may
 * have happened, 0.1 seconds late it must have. The colour test fills two glasses in a row.
 */
using Corvel.QZB;
using Line = Corvel.QZB.SlushLineMovementController;

namespace Corvel.Game.Tests.Kitchen;

public sealed class SlushTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>Templates are as asleep as those of the content.</summary>
    static SceneObject Template(Action<SceneObject> fill)
    {
        SceneObject template = new("Template") { Active = false };
        fill(template);
        return template;
    }

    static SceneObject LineTemplate()
    {
        var piece = Template(o =>
        {
            o.Add<LineStrip>();
            o.Add<SlushLineRenderer>();
        });
        return Template(o => o.Add<Line>().m_MovingLinePrefab = piece);
    }

    static T Awake<T>(T made)
        where T : Component
    {
        made.Owner.Active = true;
        return made;
    }

    /// <summary>
    /// Three stretches of 100 make 300, which takes 2 seconds at the usual speed. A time above 0
    /// sets the whole duration, whatever the length.
    /// </summary>
    [Theory]
    [InlineData(0, 300, 2)] // the usual speed: 150 a second
    [InlineData(1, 300, 1)]
    [InlineData(0.5f, 30, 0.5f)]
    public void A_line_runs_through_all_its_joints_and_out_again(float time, float length, float seconds)
    {
        var line = Awake(EngineObject.Copy(LineTemplate()).Get<Line>()!);
        // The piece template is woken as well, so that the copies made of it are awake.
        line.m_MovingLinePrefab!.Active = true;
        line.Initialize([default, new(length / 3, 0), new(length / 3, length / 3), new(0, length / 3)], Color.Red, 30, time);
        var ears = new SceneObject("Ears").Add<Ears>();
        line.RegisterObserver(ears);
        var pieces = SceneObject.FindAll<SlushLineRenderer>().Where(p => p.Positions.Count == 2).ToArray();
        // Four joints give three stretches, one piece each.
        Assert.Equal(3, pieces.Length);
        line.StartSlush();
        host.Seconds(seconds - 0.1f);
        Assert.Empty(ears.Heard);
        host.Seconds(0.2f);
        Assert.Equal([Line.eSlushLineMovementEvent.STARTED], ears.Heard);
        Assert.Contains(pieces, p => p.Positions[0] == new Vector3(0, length / 3));
        line.StopSlush();
        // The tail needs as long to run out as the front took to come in; then the line reports
        // STOPPED and is destroyed.
        host.Seconds(seconds - 0.1f);
        Assert.False(line.IsDestroyed);
        host.Seconds(0.2f);
        Assert.Equal([Line.eSlushLineMovementEvent.STARTED, Line.eSlushLineMovementEvent.STOPPED], ears.Heard);
        Assert.True(line.IsDestroyed);
    }

    [Fact]
    public void The_first_colour_counts_at_once_and_the_next_one_blends_in()
    {
        var canvas = new SceneObject("Canvas").Add<SlushCanvas>();
        var slush = new SceneObject("Slush").Add<SlushMixture>();
        slush.m_SlushCanvas = canvas;
        void Fill(float seconds)
        {
            for (; seconds > 0; seconds -= Time.Delta)
            {
                host.Frame();
                slush.SetMixtureRatio(slush.CurrentMixtureRatio + 0.001f);
            }
        }
        for (int glass = 0; glass < 2; glass++)
        {
            slush.SetNextColor(Color.Blue);
            // No frame has passed: the first colour of a glass is set directly, without blending.
            Assert.Equal(Color.Blue, canvas.BrushColor);
            Fill(0.1f);
            slush.SetNextColor(Color.Red);
            Fill(0.3f);
            Assert.NotEqual(Color.Blue, canvas.BrushColor);
            Assert.NotEqual(Color.Red, canvas.BrushColor);
            Fill(0.4f);
            Assert.Equal(Color.Red, canvas.BrushColor);
            // After Reset the next colour counts as a first one again, which the second round
            // relies on.
            slush.Reset(0);
        }
    }
}
