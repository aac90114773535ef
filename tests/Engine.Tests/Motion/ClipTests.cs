/*
 * Checks how a ClipPlayer poses objects over time and calls their methods by name. The constructor
 * writes the clip 'Open' to the host's data folder, loads it and gives it to a player on an object
 * that also carries Ears, which the clip drives and calls. Tests change the state got by
 * player["Open"], play, step the host at 60 frames a second and read Ears. The first frame after
 * Play shows the clip's start, so time t is reached after 60 * t + 1 frames. Further clips go
 * through Write before they are asked for by path.
 */
namespace Corvel.Engine.Tests.Motion;

/// <summary>
/// The target that clips drive and call; the state tests use it as well. Members are reached by
/// text such as 'Ears.Volume', so renaming one here means changing the clip texts too.
/// </summary>
public sealed class Ears : Component
{
    public List<string> Heard = [];
    public float Volume;

    /// <summary>
    /// Events find this method by its name, although it is private, and pass it their text.
    /// </summary>
    [Callable]
    void Hear(string what) => Heard.Add(what);

    [Callable]
    void Count(int n) => Heard.Add("n" + n);

    [Callable]
    void Do() => Act?.Invoke();

    public Action? Act;
    public Color Tint;
    public string Word = "";

    /// <summary>
    /// Private on purpose of the test: the track 'Ears.flag' must reach it, and HasFlag lets the
    /// test read it.
    /// </summary>
    [Authored]
    bool flag;
    public bool HasFlag => flag;

    /// <summary>
    /// Keeps the x that is seen late in the frame. A test that reads Late thus proves that the pose
    /// was in place by then, and not just after the frame.
    /// </summary>
    protected internal override void OnLateFrame() => Late = Transform.LocalPosition.X;

    [NotAuthored]
    public float Late;
}

public sealed class ClipTests : IDisposable
{
    readonly TestHost host = new();
    readonly ClipPlayer player;
    readonly Ears ears;

    public ClipTests()
    {
        var o = new SceneObject("a");
        ears = o.Add<Ears>();
        player = o.Add<ClipPlayer>();
        new SceneObject("Lid", o);
        Directory.CreateDirectory(host.DataFolder + "/r/Clips");
        // The events stand out of order in time, and no object is called 'Nobody'. Tests rely on
        // both: events must be heard by time, and the track without a target must not stop the
        // others.
        File.WriteAllText(
            host.DataFolder + "/r/Clips/Open.clip.xml",
            """
            <clip length="1">
              <track set="at.x" ease="linear">0:0 1:60</track>
              <track at="Lid" set="active">0:1 0.5:0</track>
              <track set="Ears.Volume">0:0 1:1</track>
              <track at="Nobody" set="at.x">0:0</track>
              <event time="1" call="Hear" text="end"/><event time="0" call="Hear" text="start"/><event time="0.5" call="Count" int="3"/>
            </clip>
            """
        );
        // Comes after the file is written, so that ByPath can find the clip by its path without
        // the ending.
        Assets.AddRoot(host.DataFolder + "/r");
        player.Add(Assets.ByPath<Clip>("Clips/Open")!);
    }

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_clip_plays_once_with_all_its_events_and_keeps_its_last_pose()
    {
        Assert.False(player.Play("Close"));
        player.Play();
        // 31 frames reach 0.5 seconds, where x is halfway to 60 and the Lid has just been switched
        // off.
        host.Frames(31);
        Assert.Equal(30, ears.Late, 2);
        Assert.False(player.Owner.Child("Lid")!.Active);
        // 60 frames in total end at 59/60 of a second, so the clip still plays. The next one
        // reaches 1, fires 'end' and stops it.
        host.Frames(29);
        Assert.True(player.IsPlaying("Open"));
        host.Frames(1);
        Assert.False(player.IsPlaying());
        Assert.Equal(["start", "n3", "end"], ears.Heard);
        Assert.Equal((60f, 1f), (ears.Late, ears.Volume));
    }

    [Fact]
    public void Speed_zero_holds_a_time_and_negative_speed_runs_back()
    {
        var state = player["Open"]!;
        // A time set before Play is where the clip stands: 0.25 of the way to 60 is 15.
        state.Time = 0.25f;
        state.Speed = 0;
        player.Play("Open");
        host.Frame();
        Assert.Equal(15, ears.Late, 2);
        state.Time = 0.75f;
        host.Frames(5);
        Assert.Equal(45, ears.Late, 2);
        Assert.True(player.IsPlaying("Open"));
        player.Stop();
        ears.Heard.Clear();
        // Played backwards after a Stop, the clip begins at its end. At speed -2 it needs about 30
        // of the 40 frames, and its events come in reverse order.
        state.Speed = -2;
        player.Play("Open");
        host.Frames(40);
        Assert.Equal(0, ears.Late, 2);
        Assert.Equal(["end", "n3", "start"], ears.Heard);
    }

    [Fact]
    public void Loops_fire_their_events_on_every_pass_and_players_keep_their_own_lists()
    {
        player["Open"]!.Wrap = ClipWrap.Loop;
        // The time 5 lies beyond the clip's single second, so the event fires at the end of a
        // pass.
        player["Open"]!.Events.Add(
            new ClipEvent
            {
                Time = 5,
                Operation = "Hear",
                Argument = "late",
            }
        );
        player["Open"]!.Speed = 4;
        player.Play("Open");
        // At speed 4 a pass takes 15 frames, so 31 frames stand exactly at the end of the second
        // pass. That makes two ends but three starts, as the third pass begins there.
        host.Frames(31);
        Assert.Equal(2, ears.Heard.Count(h => h == "late"));
        Assert.Equal(2, ears.Heard.Count(h => h == "end"));
        Assert.Equal(3, ears.Heard.Count(h => h == "start"));
        // The event was added to the player's own list; the shared clip keeps its three.
        Assert.Equal(3, Assets.ByPath<Clip>("Clips/Open")!.Events.Count);
    }

    /// <summary>
    /// The constructor has already added this folder, so it is added again with true to take in the
    /// new file. Call this before ByPath asks for the clip.
    /// </summary>
    void Write(string path, string text)
    {
        File.WriteAllText(host.DataFolder + "/r/Clips/" + path, text);
        Assets.AddRoot(host.DataFolder + "/r", true);
    }

    [Fact]
    public void Colours_steps_and_texts_are_driven_through_members()
    {
        Write(
            "Look.clip.xml",
            """
            <clip length="1">
              <track set="Ears.Tint" ease="linear">0:#000000 1:#FFFFFF</track>
              <track set="Ears.Word">0:one 0.5:2</track>
              <track set="Ears.flag">0:0 0.5:1</track>
              <track set="at.y" ease="step">0:1 0.5:7</track>
              <track set="Ears.Nothing">0:0</track>
            </clip>
            """
        );
        player.Add(Assets.ByPath<Clip>("Clips/Look")!);
        player.Play("Look");
        // No frame has run yet: Play itself sets the pose of time 0. The track for the unknown
        // member 'Nothing' does not disturb the rest.
        Assert.Equal(("one", false, 1f), (ears.Word, ears.HasFlag, ears.Transform.LocalPosition.Y));
        host.Frames(40);
        Assert.Equal(("2", true, 7f), (ears.Word, ears.HasFlag, ears.Transform.LocalPosition.Y));
        // 40 frames stand at 39/60, which is 0.65 of the way from black to white. Texts do not
        // blend but change at their key, and '2' stays a text.
        Assert.Equal(0.65f, ears.Tint.R, 2);
        ears.Word = "game";
        // Play on a running clip starts it over and writes the first key again, over the value the
        // game had put there.
        player.Play("Look");
        Assert.Equal("one", ears.Word);
    }

    [Fact]
    public void Times_set_in_a_frame_are_posed_in_it_and_scrubbing_calls_nothing()
    {
        var state = player["Open"]!;
        state.Wrap = ClipWrap.Loop;
        state.Speed = 0;
        player.Play("Open");
        // A share of 1 must show the end, 60, although the clip loops and could wrap round to 0.
        foreach (var (share, x) in ((float, float)[])[(0, 0), (0.5f, 30), (1, 60)])
        {
            state.Share = share;
            host.Frame();
            Assert.Equal(x, ears.Late, 3);
        }
        // With speed 0 even the events at the very times that were set stay silent.
        Assert.Empty(ears.Heard);
        player.Stop();
        state.Time = 0.4f;
        // Pose applies the time without a frame and without playing: 0.4 * 60 is 24.
        player.Pose();
        Assert.Equal(24, ears.Transform.LocalPosition.X, 3);
    }

    [Fact]
    public void Clips_follow_one_another_and_replace_what_drives_the_same()
    {
        Write(
            "Back.clip.xml",
            """<clip length="0.5"><track set="at.x" ease="linear">0:60 0.5:0</track><event time="0" call="Hear" text="back"/></clip>"""
        );
        Write("Blink.clip.xml", """<clip length="0.2" wrap="Loop"><track at="Lid" set="scale">0:1 0.1:0 0.2:1</track></clip>""");
        player.Add(Assets.ByPath<Clip>("Clips/Back")!);
        player.Add(Assets.ByPath<Clip>("Clips/Blink")!);
        player.Play("Blink");
        // Blink drives the scale of the Lid and Open does not, so starting Open leaves it running.
        player.Play("Open");
        player.PlayNext("Back");
        host.Frames(60);
        Assert.Equal((true, false, true), (player.IsPlaying("Open"), player.IsPlaying("Back"), player.IsPlaying("Blink")));
        // The one frame ends Open and shows the start of Back. Fifteen more are 0.25 seconds, half
        // of the way from 60 to 0.
        host.Frames(1 + 15);
        Assert.Equal((false, true, true), (player.IsPlaying("Open"), player.IsPlaying("Back"), player.IsPlaying("Blink")));
        Assert.Equal(30, ears.Late, 2);
        Assert.Equal(["start", "n3", "end", "back"], ears.Heard);
        // Open and Back both drive at.x, so the one that is played drops the other.
        player.Play("Open");
        Assert.False(player.IsPlaying("Back"));
        player["Open"]!.Speed = 0;
        player.FadeTo("Back", 0.5f); // from 0 towards a clip that runs from 60 to 0
        player["Back"]!.Speed = 0;
        // Both clips stand still at their starts, Open at 0 and Back at 60. Half of the fade has
        // passed, so the mix is 30.
        host.Frames(15);
        Assert.Equal(30, ears.Late, 2);
    }

    [Fact]
    public void Events_may_replay_switch_off_and_add()
    {
        player["Open"]!.Events.Add(new ClipEvent { Time = 0.2f, Operation = "Do" });
        player["Open"]!.Events.Add(new ClipEvent { Time = 1, Operation = "Do" });
        int count = 0;
        // Runs inside the player's own event calls. The first call adds an event that lies just
        // ahead in the same pass, the second replays the clip from its last event, and the fourth
        // switches off the object that carries the player.
        ears.Act = () =>
        {
            if (++count == 1)
                player["Open"]!.Events.Add(
                    new ClipEvent
                    {
                        Time = 0.3f,
                        Operation = "Hear",
                        Argument = "added",
                    }
                );
            else if (count == 2)
                player.Play("Open");
            else if (count == 4)
                ears.Owner.Active = false;
        };
        player.Play("Open");
        host.Frames(61);
        Assert.True(player.IsPlaying("Open"));
        // 'added' is really heard between 'start' and 'n3'; the comparer moves it to the end and
        // leaves the others in the order heard.
        Assert.Equal(
            ["start", "n3", "end", "added"],
            ears.Heard.Order(
                Comparer<string>.Create(
                    (a, b) =>
                        a == "added" ? 1
                        : b == "added" ? -1
                        : 0
                )
            )
        );
        host.Frames(70);
        Assert.False(player.IsPlaying());
        // Switching the object on again does not take up the clip, so no fifth call comes.
        ears.Owner.Active = true;
        host.Frames(5);
        Assert.False(player.IsPlaying());
        Assert.Equal(4, count);
    }

    [Fact]
    public void Nobody_waits_for_what_is_gone()
    {
        player.Play();
        host.Frames(5);
        player.Enabled = false; // the pause of the game
        host.Frames(5);
        // Disabled, the player still counts as playing but its time stands at 4/60. Had it gone
        // on, it would be at 9/60, beyond the limit.
        Assert.True(player.IsPlaying() && player["Open"]!.Time < 0.1f);
        player.Enabled = true;
        host.Frames(5);
        Assert.InRange(player["Open"]!.Time, 0.1f, 0.2f);
        EngineObject.DestroyNow(player.Owner);
        // Asking a destroyed player must answer false and not throw.
        Assert.False(player.IsPlaying() || player.IsPlaying("Open"));
    }

    [Fact]
    public void Broken_clips_tell_where()
    {
        List<string> faults = [];
        Faults.Reported = faults.Add;
        Write(
            "Bad.clip.xml",
            "<clip length='x'>\n<track set='at.x'>0:a</track>\n<track set='at.x'>1:1 0:0</track>\n<event time='0'/>\n<wave/></clip>"
        );
        // One load reports five faults, so reading goes on after a bad part. The places are line
        // and column: (1,7) is the attribute 'length', and column 2 is the element's name after
        // its bracket.
        Assets.ByPath<Clip>("Clips/Bad");
        Assert.Equal(
            ["(1,7)", "(2,2)", "(3,2)", "(4,2)", "(5,2)"],
            faults.Select(f => f[f.IndexOf('(')..(f.IndexOf(')') + 1)]).Order(StringComparer.Ordinal)
        );
    }

    /// <summary>
    /// The box has a Lid but no Ears, so the track on at.x and the one on the Lid are fine and the
    /// others are reported.
    /// </summary>
    [Fact]
    public void The_content_check_finds_clips_that_drive_nothing()
    {
        List<string> faults = [];
        Faults.Reported = faults.Add;
        File.WriteAllText(
            host.DataFolder + "/r/Box.template.xml",
            """
            <object name="Box">
              <ClipPlayer Clips="Clips/Open"/>
              <object name="Lid"/>
            </object>
            """
        );
        Assets.AddRoot(host.DataFolder + "/r", true);
        Assets.ByPath<SceneObject>("Box");
        Assert.All(faults, f => Assert.Contains("Box.template.xml(2,4): the clip 'Open' ", f));
        // The order counts here: events are reported as they stand in the file, with both 'Hear'
        // before 'Count', and not by time.
        Assert.Equal(
            [
                "finds no 'Ears.Volume' at ''",
                "finds no 'at.x' at 'Nobody'",
                "calls 'Hear', which",
                "calls 'Hear', which",
                "calls 'Count', which",
            ],
            faults.Select(f => f.Split("'Open' ")[1]).Select(f => f.Split(" 'Box'")[0])
        );
    }
}
