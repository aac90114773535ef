/*
 * Plays touch scripts against a small scene and checks what they did to it. The constructor sets
 * up a camera and four boxes, each with a component that follows a finger and counts taps. A
 * script's touches arrive as fingers in Inputs, the component turns them into Taps, Pressed and a
 * new position, and the script's own expect lines read those back. A failed expectation surfaces
 * as an InvalidOperationException from host.Play, so a script that returns has passed.
 */
namespace Corvel.Engine.Tests.Play;

/// <summary>Follows the finger that came down on it, and counts taps.</summary>
public sealed class Magnet : Component
{
    public int Taps;
    public int Turns;
    public float Pressed;
    /// <summary>
    /// Id of the finger being followed, or -1 for none; a second finger landing on the box
    /// meanwhile is neither counted nor followed.
    /// </summary>
    int held = -1;

    protected internal override void OnFrame()
    {
        foreach (var finger in Inputs.Fingers)
        {
            var at = Camera.Main!.ScreenToWorld(finger.Position);
            // The box's own Z is put into the point, so only X and Y decide whether the finger hit
            // it.
            if (
                finger.Phase == FingerPhase.Began
                && held < 0
                && Get<BoxShape>()!.Bounds.Contains(new Vector3(at.X, at.Y, Transform.Position.Z))
            )
            {
                held = finger.Id;
                Taps = Taps + 1;
            }
            if (finger.Id != held)
                continue;
            Pressed += Time.Delta;
            Transform.Position = new Vector3(at.X, at.Y, Transform.Position.Z);
            // Relies on the order of the enum: Ended and whatever follows it let go. The last
            // frame still counts into Pressed and moves the box, as this comes after both.
            if (finger.Phase >= FingerPhase.Ended)
                held = -1;
        }
    }
}

public sealed class TouchScriptTests : IDisposable
{
    readonly TestHost host = new();

    public TouchScriptTests()
    {
        TouchScript.RealPatience = 0; // nothing is loaded here
        var camera = new SceneObject("Camera").Add<Camera>();
        (camera.IsMain, camera.Transform.Position) = (true, new Vector3(0, 0, -100));
        // The camera looks at the origin, which is pixel 512,384, and one unit is one pixel: x =
        // 900 lands at 1412. Two objects share the name Pot to test "#2", and "(Clone)" must not
        // be needed to find the Spoon.
        foreach (var (name, x) in new[] { ("Pot", -200f), ("Spoon(Clone)", 0f), ("Pot", 200f), ("Far Away", 900f) })
        {
            var o = new SceneObject(name, new SceneObject("Table"));
            o.Add<BoxShape>().Size = new Vector3(40, 40, 10);
            o.Add<Magnet>().Transform.Position = new Vector3(x, 0, 0);
        }
    }

    public void Dispose()
    {
        // The value is static and would otherwise stay at 0 for the tests that follow.
        TouchScript.RealPatience = 5;
        host.Dispose();
    }

    [Fact]
    public void Things_are_touched_dragged_and_asked_by_name()
    {
        // Taps of the first Pot add up to 2 + 1 for the drag + 3 from the loop = 6. Its Y is 500 -
        // 384 = 116. The Spoon ends at 200 + 10 + 30 = 240, because it centres itself on the
        // finger at 210 before the second offset is counted from it.
        host.Play(
            """
            # a comment
            touch Table/Pot times 2
            expect value Pot Magnet.Taps = 2
            hold Spoon 1
            expect value Spoon Magnet.Pressed > 0.9
            drag Spoon to Pot #2 0,-50 to Pot #2 in 0.5
            expect value Spoon Transform.Position.X = 200
            drag Pot to 512,500 in 0.2
            and drag Spoon +10,0 to Spoon +30,0
            expect value Pot Transform.Position.Y = 116
            expect value Spoon Transform.Position.X = 240
            repeat 3
              touch Pot
            end
            expect value Pot Magnet.Taps = 6
            wait not object Fork
            """
        );
        Assert.Equal(0, Inputs.FingerCount);
    }

    [Theory]
    [InlineData("touch Pot\nexpect object Fork", "script(2): expect object Fork: there is no active 'Fork'")]
    [InlineData("touch Far Away", "lies outside the picture, at 1412,384")]
    [InlineData("wait value Pot Magnet.Taps = 1 within 0.1", "not within 0.1 s: it is '0'")]
    [InlineData("expect mood good", "nobody knows what 'mood' is")]
    [InlineData("juggle Pot", "'juggle' is not understood")]
    [InlineData("drag Pot in 1", "where to?")]
    [InlineData("drag Pot to Spoon in soon", "'soon' is no number")]
    [InlineData("key Banana", "there is no key 'Banana'")]
    public void Failures_name_the_line_and_what_is_the_case(string script, string fault) =>
        Assert.Contains(fault, Assert.Throws<InvalidOperationException>(() => host.Play(script)).Message);

    [Fact]
    public void The_game_adds_questions_and_scripts_say_how_to_start()
    {
        string view = "YARD";
        // A question answers null when the case holds and otherwise says what is the case, which
        // becomes the message; "not" turns that round.
        ScriptQuestions.Add("view", name => name == view ? null : $"the view is {view}");
        Assert.Contains("the view is YARD", Assert.Throws<InvalidOperationException>(() => host.Play("expect view MENU")).Message);
        host.Play("wait view YARD\nexpect not view MENU");
        string file = Path.Combine(host.DataFolder, "first.touches");
        File.WriteAllText(file, "start --scene Yard --seed 3\ntouch Pot");
        File.WriteAllText(
            Path.Combine(host.DataFolder, "second.touches"),
            "play first.touches\nallow \"too hot\"\nexpect value Pot Magnet.Taps = 1"
        );
        var script = TouchScript.FromFile(Path.Combine(host.DataFolder, "second.touches"));
        // The options stand in first.touches, so they have to be found through the play line of
        // the second file.
        Assert.Equal(["--scene", "Yard", "--seed", "3"], script.StartOptions);
        Assert.Equal(["too hot"], script.Allowed);
        host.Play(Path.Combine(host.DataFolder, "second.touches"));
    }

    [Fact]
    public void Each_start_of_the_game_plays_its_own_part_of_a_script()
    {
        string file = Path.Combine(host.DataFolder, "starts.touches");
        File.WriteAllText(file, "touch Pot\nrestart\nexpect value Pot Magnet.Taps = 1\nrestart\ntouch Pot times 2");
        // Two restart lines make three parts, and only the last has no next run.
        Assert.Equal([true, true, false], Enumerable.Range(0, 3).Select(run => TouchScript.FromFile(file, run).HasNextRun));
        // The scene stays the same over the three runs, so the taps add up: 1 + 0 + 2 = 3.
        for (int run = 0; run < 3; run++)
            host.Play(TouchScript.FromFile(file, run));
        host.Play("expect value Pot Magnet.Taps = 3");
    }
}
