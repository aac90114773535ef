/*
 * Feeds made-up device reports to the static Inputs and checks what a game would read back. The
 * theory cuts a script at '|' into frames, Play turns the words of one frame into Report calls,
 * host.Frame() lets Inputs take them in, and Listed writes the fingers out as text to compare.
 * Fingers, keys and the wheel are therefore read after a frame has run on the reports, while the
 * stylus is taken straight after its report. The test class is built anew for each test, so each
 * one has its own host and disposes it.
 */
namespace Corvel.Engine.Tests.Input;

public sealed class InputTests : IDisposable
{
    readonly TestHost host = new();

    public void Dispose() => host.Dispose();

    /// <summary>One letter for what a device does, its number, and where along the x axis; "f" is a frame.</summary>
    void Play(string script)
    {
        // Words must be parted by exactly one space, since an empty word would fail at word[0].
        foreach (string word in script.Split(' '))
        {
            // 'd5130' gives device 5 and x 130; the device is a single digit. Mouse words need the
            // digit as a filler too, so 'L0200' is a press at 200.
            int device = word.Length > 1 ? word[1] - '0' : 0;
            int x = word.Length > 2 ? int.Parse(word[2..]) : 100;
            var at = new Vector2(x, 50);
            switch (word[0])
            {
                case 'd':
                    Inputs.ReportDown(device, at);
                    break;
                case 'm':
                    Inputs.ReportMove(device, at);
                    break;
                case 'u':
                    Inputs.ReportUp(device, at);
                    break;
                case 'L':
                    Inputs.ReportMouseButton(0, true, at);
                    break;
                case 'l':
                    Inputs.ReportMouseButton(0, false, at);
                    break;
                case 'R':
                    Inputs.ReportMouseButton(1, true, at);
                    break;
                case 'r':
                    Inputs.ReportMouseButton(1, false, at);
                    break;
                case 'M':
                    Inputs.ReportMouse(at);
                    break;
                case 'w':
                    Inputs.ReportWheel(1);
                    break;
                case 'c':
                    Inputs.CancelAll();
                    break;
                case '+':
                    Inputs.LockMultiTouch();
                    break;
                case '-':
                    Inputs.UnlockMultiTouch();
                    break;
            }
        }
    }

    /// <summary>
    /// Id, first letter of the phase and rounded x: '0B100' is finger 0 put down at 100. By the
    /// scripts below, M has moved, S has stayed, E is lifted and C is cancelled.
    /// </summary>
    static string Listed => string.Join(' ', Inputs.Fingers.Select(f => $"{f.Id}{f.Phase.ToString()[0]}{f.Position.X:0}"));

    /// <summary>
    /// The burst 'd5100 m5105 m5110 u5110' is spread over three frames, and its two moves merge
    /// into one at 110. Fingers are listed in the order they began and not by id, so '1S200 0B300'
    /// shows the freed id 0 given to a newer finger. In the last row the wheel plants a second
    /// finger at 300, 100 to the right of the held mouse; a step moves it by 8, to 308 and then
    /// 316, and it is lifted together with the button.
    /// </summary>
    [Theory]
    // one event a finger and frame; a tap within one frame becomes two
    [InlineData("d5100 | m5110 | | u5110 |", "0B100 | 0M110 | 0S110 | 0E110 | ")]
    [InlineData("d5100 m5105 m5110 u5110 | | | |", "0B100 | 0M110 | 0E110 | | ")]
    [InlineData("d5100 u5100 m5120 | | |", "0B100 | 0E100 | | ")]
    [InlineData("d5100 | m5100 |", "0B100 | 0S100 | 0S100")]
    // ids are small, stable, and free again
    [InlineData("d7100 d8200 | u7100 | d9300 | |", "0B100 1B200 | 0E100 1S200 | 1S200 0B300 | 1S200 0S300")]
    // cancelled once, and silent until put down anew
    [InlineData("d5100 | c | m5120 | u5120 d5130 |", "0B100 | 0C100 | | 0B130")]
    [InlineData("d5100 c | | ", " | | ")]
    // locked: the others end, and come back only when they are put down anew
    [InlineData("d1100 d2200 | + | m2220 | u1100 | - | u2220 d2230 | |", "0B100 1B200 | 0S100 1C200 | 0S100 | 0E100 | | | 1B230")]
    [InlineData("+ d1100 d2200 | u1100 d3300 | | -", "0B100 | 0E100 2B300 | 2S300 | 2S300")]
    // the mouse is finger 0; the right button plants a second one; real fingers win
    [InlineData("M0100 | L0100 | M0110 | l0110 |", " | 0B100 | 0M110 | 0E110 | ")]
    [InlineData("R0300 | M0100 | L0100 | r0100 | l0100 |", "1B300 | 1S300 | 1S300 0B100 | 1E300 0S100 | 0E100 ")]
    [InlineData("d1100 | L0200 | l0200 | u1100 |", "0B100 | 0S100 | 0S100 | 0E100")]
    [InlineData("L0200 | d1100 | l0200 | u1100 |", "0B200 | 0S200 1B100 | 0E200 1S100 | 1E100")]
    [InlineData("L0200 w | | w | l0200 | ", "0B200 1B300 | 0S200 1M308 | 0S200 1M316 | 0E200 1E316 | ")]
    public void Fingers_are_listed_frame_by_frame(string script, string expected)
    {
        // Empty parts are kept, because '| |' stands for a frame without reports.
        string[] frames = script.Split('|', StringSplitOptions.TrimEntries);
        string[] wanted = expected.Split('|', StringSplitOptions.TrimEntries);
        // The expected text sets the number of frames, so script frames beyond it are not played.
        for (int i = 0; i < wanted.Length; i++)
        {
            // Play would fail on an empty string, so a silent frame just runs.
            if (i < frames.Length && frames[i].Length > 0)
                Play(frames[i]);
            host.Frame();
            // The index goes into the comparison so that a failure names the frame.
            Assert.Equal((i, wanted[i]), (i, Listed));
        }
    }

    [Fact]
    public void The_wheel_moves_turns_and_lifts_a_second_finger_that_presses_nothing()
    {
        Play("L0200 w");
        host.Frames(2);
        // Position lies on the screen near 300, but the raw place is left of it, where the finger
        // can press nothing.
        Assert.True(Inputs.GetFinger(1).RawPosition.X < 0);
        Inputs.ReportKey(Key.Shift, true);
        host.Frame();
        for (int i = 0; i < 12; i++)
            Inputs.ReportWheel(1); // a quarter turn
        host.Frame();
        // One step of the wheel had moved the finger to 108 right of the mouse at (200, 50).
        // Twelve steps with Shift turn that by 90 degrees, which gives (200, 50 + 108).
        Assert.Equal((200, 158), (MathF.Round(Inputs.GetFinger(1).Position.X), MathF.Round(Inputs.GetFinger(1).Position.Y)));
        // Without further wheel steps the second finger is gone after half a second, though the
        // button is still held.
        host.Seconds(0.5f);
        Assert.Equal("0S200", Listed);
        Play("l0200");
        host.Frames(2);
        // With no button held the same step plants no finger and arrives as Wheel instead.
        Play("w");
        host.Frame();
        Assert.Equal((1, 0), (Inputs.Wheel, Inputs.FingerCount));
    }

    [Fact]
    public void Times_movements_and_taps_are_counted()
    {
        Play("d1100");
        host.Frames(3);
        Assert.True(Inputs.GetFinger(0) is { TapCount: 1, Movement.X: 0, Seconds: > 0.03f });
        Play("m1130");
        host.Frame();
        // The time counts from the frame in which the finger began: four frames have run, so three
        // sixtieths have passed.
        Assert.Equal((30, 3 / 60f), (Inputs.GetFinger(0).Movement.X, Inputs.GetFinger(0).Seconds));
        // Lift and new press take a frame each. The press is soon after and 2 away from the first,
        // so it counts as the second tap.
        Play("u1100 d1102");
        host.Frames(2);
        Assert.Equal(2, Inputs.GetFinger(0).TapCount);
    }

    [Fact]
    public void Keys_pressed_and_released_at_once_take_two_frames_and_are_up_after_the_focus_went()
    {
        Inputs.ReportKey(Key.C, true);
        Inputs.ReportKey(Key.C, false);
        Inputs.ReportText("c\b");
        host.Frame();
        // The press shows in the first frame and the release in the second, so a game that looks
        // once a frame misses neither. The typed text is there for one frame.
        Assert.Equal((new KeyState(true, true, false), "c\b"), (Inputs.Key(Key.C), Inputs.Typed));
        host.Frame();
        Assert.Equal((new KeyState(false, false, true), ""), (Inputs.Key(Key.C), Inputs.Typed));
        Inputs.ReportKey(Key.Left, true);
        Inputs.ReportMouseButton(1, true, default);
        host.Frame();
        Assert.Equal((-1, true, true), (Inputs.Tilt.X, Inputs.MouseWentDown(1), Inputs.MouseButton(1)));
        // No release was reported for the key or the button; losing the focus lets go of both.
        App.SetFocus(false);
        host.Frame();
        Assert.Equal((0, true, false), (Inputs.Tilt.X, Inputs.Key(Key.Left).WentUp, Inputs.MouseButton(1)));
    }

    /// <summary>
    /// Leans and expected angles are in degrees, while the pen holds radians, hence the division by
    /// ToRadians. An upright pen has no direction and gives 0.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0, 0)]
    [InlineData(0, 45, 45, 0)] // leaning towards the user it points up
    [InlineData(-30, 0, 30, 90)] // leaning to the left it points to the right
    [InlineData(30, 0, 30, -90)]
    public void A_pen_tells_its_tilt_and_where_it_points(float leanX, float leanY, float tilt, float orientation)
    {
        var pen = WindowEvents.StylusOf(0.5f, leanX, leanY, default);
        Assert.Equal((tilt, orientation), (MathF.Round(pen.Tilt / Numbers.ToRadians), MathF.Round(pen.Orientation / Numbers.ToRadians)));
        Inputs.ReportStylus(pen);
        // The tuple is filled from left to right: the first call takes the pen's state away, so
        // the second finds a pressure of 0.
        Assert.Equal((0.5f, 0), (Inputs.TakeStylus().Pressure, Inputs.TakeStylus().Pressure));
    }
}
