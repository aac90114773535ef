namespace Corvel.Engine;

/// <summary>
/// Touches, keys and tilt, fixed while a frame runs. The mouse arrives as touches, so the game runs as on a touch screen.
/// </summary>
public static class Inputs
{
    enum What { Down, Move, Up, Cancel }

    readonly record struct Event(What What, Vector2 Position, Vector2 Raw);

    sealed class Track
    {
        public long Device;
        public int Id;
        public bool IsDown, Ending;
        public Vector2 Position, Raw;
        public int LastReport;
        public int Taps;
        public readonly List<Event> Waiting = [];
    }

    const long Mouse = -1, Second = -2;
    const float WheelStep = 8, WheelTurn = 7.5f, WheelReach = 100;
    const int WheelFrames = 24; // 0.4 s

    static readonly List<Track> tracks = [];
    static readonly List<Finger> fingers = [], visible = [];
    static readonly bool[] keys = new bool[Enum.GetValues<Key>().Length], wentDown = new bool[keys.Length], wentUp = new bool[keys.Length];
    static readonly List<(Key Key, bool Down)> keyEvents = [];
    static string typing = "";
    static int locks, wheelSince = -1, lastTapFrame = -1000, lastTaps;
    static float wheelDistance, wheelAngle;
    static Vector2 lastTap;
    static Stylus stylus;
    static readonly bool[] buttons = new bool[3], buttonsBefore = new bool[3], buttonsNow = new bool[3];

    static Inputs() => Statics.OnReset(() =>
    {
        tracks.Clear();
        fingers.Clear();
        visible.Clear();
        Array.Clear(keys);
        Array.Clear(wentDown);
        Array.Clear(wentUp);
        keyEvents.Clear();
        foreach (bool[] set in (bool[][])[buttons, buttonsBefore, buttonsNow]) Array.Clear(set);
        (Typed, typing, locks, wheelSince, lastTapFrame, MouseIsTouch, MousePosition, stylus, TiltSensor) = ("", "", 0, -1, -1000, true, default, default, null);
    });

    /// <summary>In the order in which they came down. An ended one stands in the list for one last frame.</summary>
    public static IReadOnlyList<Finger> Fingers => visible;
    public static int FingerCount => visible.Count;
    public static Finger GetFinger(int index) => visible[index];

    /// <summary>False while somebody holds the lock: then only the first finger is listed.</summary>
    public static bool MultiTouch => locks == 0;
    public static void LockMultiTouch() => locks++;
    public static void UnlockMultiTouch() => locks = Math.Max(0, locks - 1);

    /// <summary>The mouse is turned into touches here; game code asks this in place of the platform.</summary>
    public static bool MouseIsTouch { get; set; } = true;
    public static Vector2 MousePosition { get; private set; }
    public static bool MouseButton(int button) => buttonsNow[button];
    public static bool MouseWentDown(int button) => buttonsNow[button] && !buttonsBefore[button];
    public static bool MouseWentUp(int button) => !buttonsNow[button] && buttonsBefore[button];

    public static KeyState Key(Key key) => new(keys[(int)key], wentDown[(int)key], wentUp[(int)key]);
    public static bool AnyKeyWentDown => Array.IndexOf(wentDown, true) >= 0;
    /// <summary>Text of this frame; backspace is '\b', enter '\n'.</summary>
    public static string Typed { get; private set; } = "";

    /// <summary>Acceleration in units of gravity. Without a sensor the left arrow or Q tilts fully to the left.</summary>
    public static Vector3 Tilt => TiltSensor?.Invoke() ?? new Vector3(keys[(int)Engine.Key.Left] || keys[(int)Engine.Key.Q] ? -1 : 0, 0, -1);
    public static Func<Vector3>? TiltSensor { get; set; }

    /// <summary>Reading resets it.</summary>
    public static Stylus TakeStylus()
    {
        var taken = stylus;
        stylus = default;
        return taken;
    }

    // --- what the window or a script reports

    /// <summary>A finger of a device came down, moved or went; positions in screen points.</summary>
    public static void ReportDown(long device, Vector2 at) => Report(device, new Event(What.Down, at, at));
    public static void ReportMove(long device, Vector2 at) => Report(device, new Event(What.Move, at, at));
    public static void ReportUp(long device, Vector2 at) => Report(device, new Event(What.Up, at, at));
    public static void ReportCancel(long device) { if (Find(device) is { } t) Report(device, new Event(What.Cancel, t.Position, t.Raw)); }

    public static void ReportStylus(Stylus state) => stylus = state;
    public static void ReportKey(Key key, bool down) => keyEvents.Add((key, down));
    public static void ReportText(string text) => typing += text;

    public static void ReportMouse(Vector2 at)
    {
        MousePosition = at;
        if (Find(Mouse) is { IsDown: true } || Find(Mouse) is { Waiting.Count: > 0 }) ReportMove(Mouse, at);
        if (wheelSince >= 0) MoveWheelFinger();
    }

    public static void ReportMouseButton(int button, bool down, Vector2 at)
    {
        MousePosition = at;
        if (button < 3) buttons[button] = down;
        if (!MouseIsTouch || tracks.Exists(t => t.Device >= 0 && t.IsDown)) return; // a real finger wins
        if (button == 0)
        {
            if (down) ReportDown(Mouse, at);
            else
            {
                LiftWheelFinger();
                ReportUp(Mouse, at);
            }
        }
        else if (button == 1)
        {
            if (down) { if (Find(Mouse) is null) ReportDown(Second, at); }
            else if (wheelSince < 0) { if (Find(Second) is { } second) ReportUp(Second, second.Position); }
        }
    }

    /// <summary>While the left button is held the wheel adds a second finger: it moves away, or circles with Shift.</summary>
    public static void ReportWheel(float notches)
    {
        if (Find(Mouse) is not { } first || first.Ending) return;
        if (wheelSince < 0)
        {
            if (Find(Second) is not null) return;
            (wheelDistance, wheelAngle) = (WheelReach, 0);
            Report(Second, new Event(What.Down, WheelPlace(), Outside));
        }
        wheelSince = Time.FrameCount;
        if (keys[(int)Engine.Key.Shift]) wheelAngle += notches * WheelTurn;
        else wheelDistance = MathF.Max(WheelStep, wheelDistance + notches * WheelStep);
        MoveWheelFinger();
    }

    static readonly Vector2 Outside = new(-10000, -10000);

    static Vector2 WheelPlace()
    {
        var (sin, cos) = MathF.SinCos(wheelAngle * Numbers.ToRadians);
        return MousePosition + new Vector2(cos, sin) * wheelDistance;
    }

    static void MoveWheelFinger() => Report(Second, new Event(What.Move, WheelPlace(), Outside));

    static void LiftWheelFinger()
    {
        if (wheelSince < 0) return;
        wheelSince = -1;
        Report(Second, new Event(What.Up, WheelPlace(), Outside));
    }

    static Track? Find(long device)
    {
        for (int i = 0; i < tracks.Count; i++) if (tracks[i].Device == device) return tracks[i];
        return null;
    }

    static void Report(long device, Event e)
    {
        var track = Find(device);
        if (track is null)
        {
            if (e.What != What.Down) return;
            int id = 0;
            if (device == Second) id = 1;
            while (tracks.Exists(t => t.Id == id)) id++;
            tracks.Add(track = new Track { Device = device, Id = id });
        }
        var waiting = track.Waiting;
        if (e.What == What.Move && waiting.Count > 0 && waiting[^1].What == What.Move) waiting[^1] = e;
        else if (e.What == What.Up && waiting.Count > 0 && waiting[^1].What == What.Move) waiting[^1] = e;
        else waiting.Add(e);
    }

    /// <summary>Focus lost, paused, a dialog of the system: every finger ends as cancelled, once.</summary>
    public static void CancelAll()
    {
        wheelSince = -1;
        foreach (var track in tracks)
        {
            track.Waiting.Clear();
            if (track.IsDown) track.Waiting.Add(new Event(What.Cancel, track.Position, track.Raw));
        }
        tracks.RemoveAll(static t => !t.IsDown && !t.Ending && t.Waiting.Count == 0);
    }

    // --- the frame's fixed state

    internal static void Advance()
    {
        if (wheelSince >= 0 && Time.FrameCount - wheelSince > WheelFrames) LiftWheelFinger();
        fingers.Clear();
        for (int i = 0; i < tracks.Count; i++)
        {
            var track = tracks[i];
            if (track.Ending && track.Waiting.Count == 0) { tracks.RemoveAt(i--); continue; }
            Step(track);
        }
        visible.Clear();
        for (int i = 0; i < fingers.Count && (i == 0 || locks == 0); i++) visible.Add(fingers[i]);

        Array.Clear(wentDown);
        Array.Clear(wentUp);
        int taken = 0;
        foreach (var (key, down) in keyEvents)
        {
            if (wentDown[(int)key] && !down) break; // pressed and released in one frame: two frames
            taken++;
            if (keys[(int)key] == down) continue;
            keys[(int)key] = down;
            (down ? wentDown : wentUp)[(int)key] = true;
        }
        keyEvents.RemoveRange(0, taken);
        (Typed, typing) = (typing, "");
        Array.Copy(buttonsNow, buttonsBefore, 3);
        Array.Copy(buttons, buttonsNow, 3);
    }

    static void Step(Track track)
    {
        track.Ending = false;
        var finger = new Finger { Id = track.Id, Phase = FingerPhase.Stationary, Position = track.Position, RawPosition = track.Raw, TapCount = track.Taps };
        finger.Seconds = MathF.Max(1, Time.FrameCount - track.LastReport) / 60f;
        if (track.Waiting.Count > 0)
        {
            var e = track.Waiting[0];
            track.Waiting.RemoveAt(0);
            finger.Phase = e.What switch
            {
                What.Down => FingerPhase.Began,
                What.Up => FingerPhase.Ended,
                What.Cancel => FingerPhase.Canceled,
                _ => e.Position.Equals(track.Position) ? FingerPhase.Stationary : FingerPhase.Moved,
            };
            if (e.What == What.Down)
            {
                bool again = Time.FrameCount - lastTapFrame < 20 && (e.Position - lastTap).Length < 40;
                track.Taps = lastTaps = again ? lastTaps + 1 : 1;
                (lastTap, lastTapFrame, finger.TapCount, finger.Seconds) = (e.Position, Time.FrameCount, track.Taps, 1 / 60f);
            }
            else finger.Movement = e.Position - track.Position;
            (finger.Position, finger.RawPosition) = (track.Position, track.Raw) = (e.Position, e.Raw);
            track.IsDown = e.What is What.Down or What.Move;
            track.Ending = !track.IsDown;
            track.LastReport = Time.FrameCount;
        }
        fingers.Add(finger);
    }
}
