namespace Corvel.Engine;

/// <summary>
/// Touches, keys and tilt, fixed while a frame runs. The mouse arrives as touches, so the game runs as on a touch screen.
/// Positions are screen points.
/// </summary>
public static partial class Inputs
{
    readonly record struct Report(FingerPhase Phase, Vector2 Position, Vector2 Raw);

    sealed class Track
    {
        public long Device;
        public Finger Finger;

        /// <summary>As reported so far: the frames may not have come to it yet.</summary>
        public bool IsDown;
        public bool IsListed;
        public bool IsHidden;
        public int ReportedIn;
        public Vector2 Last;
        public readonly List<Report> Waiting = []; // a frame takes one of them

        /// <summary>Its end has been listed.</summary>
        public bool IsOver => !IsListed && Waiting.Count == 0;
    }

    const float TapReach = 40;
    const int TapFrames = 20;

    static readonly List<Track> tracks = [];
    static readonly List<Finger> fingers = [];
    static int locks;
    static int lastTapFrame = -1000;
    static int lastTaps;
    static Vector2 lastTap;
    static Stylus stylus;

    static Inputs() =>
        Statics.OnReset(() =>
        {
            tracks.Clear();
            fingers.Clear();
            locks = 0;
            lastTapFrame = -1000;
            stylus = default;
            TiltSensor = null;
            Compass = null;
            Gyroscope = null;
            ResetMouse();
            ResetKeys();
        });

    /// <summary>In the order in which they came down. An ended one stands in the list for one last frame.</summary>
    public static IReadOnlyList<Finger> Fingers => fingers;
    public static int FingerCount => fingers.Count;

    public static Finger GetFinger(int index) => fingers[index];

    /// <summary>False while somebody holds the lock: then only one finger at a time is listed, the others end as cancelled.</summary>
    public static bool MultiTouch => locks == 0;

    public static void LockMultiTouch() => locks++;

    public static void UnlockMultiTouch() => locks = Math.Max(0, locks - 1);

    /// <summary>Acceleration in units of gravity. Without a sensor the left arrow or Q tilts fully to the left.</summary>
    public static Vector3 Tilt =>
        TiltSensor?.Invoke() ?? new Vector3(Key(Engine.Key.Left).IsDown || Key(Engine.Key.Q).IsDown ? -1 : 0, 0, -1);
    public static Func<Vector3>? TiltSensor { get; set; }

    /// <summary>None on most desktops.</summary>
    public static Compass? Compass { get; set; }
    public static Gyroscope? Gyroscope { get; set; }

    /// <summary>What the pen did since the last call.</summary>
    public static Stylus TakeStylus()
    {
        var taken = stylus;
        stylus = default;
        return taken;
    }

    /// <summary>The longest held finger, also one that only developers' windows see.</summary>
    internal static Finger? First => tracks.Count > 0 && tracks[0].Finger.Seconds > 0 ? tracks[0].Finger : null;

    // --- what the window or a script reports

    /// <summary>The device is any number from 0 that tells this finger from others.</summary>
    public static void ReportDown(long device, Vector2 at) => Take(device, new Report(FingerPhase.Began, at, at));

    public static void ReportMove(long device, Vector2 at) => Take(device, new Report(FingerPhase.Moved, at, at));

    public static void ReportUp(long device, Vector2 at) => Take(device, new Report(FingerPhase.Ended, at, at));

    public static void ReportCancel(long device)
    {
        if (Find(device) is { } t)
            Take(device, new Report(FingerPhase.Canceled, t.Last, t.Last));
    }

    public static void ReportStylus(Stylus state) => stylus = state;

    static Track? Find(long device)
    {
        foreach (var track in tracks)
            if (track.Device == device)
                return track;
        return null;
    }

    static bool IsDown(long device) => Find(device) is { IsDown: true };

    static void Take(long device, Report report)
    {
        var track = Find(device);
        if (track is { IsDown: true })
        {
            if (report.Phase == FingerPhase.Began)
                report = report with { Phase = FingerPhase.Moved }; // its end was lost
            if (report.Phase == FingerPhase.Moved && report.Position.Equals(track.Last))
                return;
        }
        else if (report.Phase != FingerPhase.Began)
            return; // cancelled meanwhile
        if (track is { IsOver: true })
        {
            tracks.Remove(track);
            track = null;
        }
        if (track is null)
            tracks.Add(track = new Track { Device = device, Finger = { Id = FreeId(device == Second ? 1 : 0) } });
        track.IsDown = report.Phase < FingerPhase.Ended;
        track.Last = report.Position;
        var waiting = track.Waiting;
        if (report.Phase == FingerPhase.Moved && waiting.Count > 0 && waiting[^1].Phase == FingerPhase.Moved)
            waiting[^1] = report;
        else
            waiting.Add(report);
    }

    static int FreeId(int id)
    {
        foreach (var track in tracks)
            if (track.Finger.Id == id && !track.IsOver)
                return FreeId(id + 1);
        return id;
    }

    /// <summary>Focus lost, paused, a dialog of the system: every finger ends as cancelled, once, and every key is up.</summary>
    public static void CancelAll()
    {
        foreach (var track in tracks)
        {
            track.IsDown = false;
            track.Waiting.Clear();
            if (track.IsListed)
                track.Waiting.Add(new Report(FingerPhase.Canceled, track.Finger.Position, track.Finger.RawPosition));
        }
        ReleaseKeys();
    }

    // --- the frame's fixed state

    internal static void Advance()
    {
        AdvanceWheel();
        AdvanceKeys();
        fingers.Clear();
        bool isTaken = false;
        for (int i = 0; i < tracks.Count; i++)
        {
            var track = tracks[i];
            if (track.IsOver)
            {
                tracks.RemoveAt(i--);
                continue;
            }
            Step(track);
            ref var finger = ref track.Finger;
            if (finger.Phase == FingerPhase.Began)
                track.IsHidden = locks > 0 && isTaken || DebugGui.Covers(finger.Position);
            else if (locks > 0 && isTaken && !track.IsHidden)
            {
                track.IsHidden = true; // who holds it is told; it comes back when it is put down anew
                fingers.Add(finger with { Phase = FingerPhase.Canceled });
                continue;
            }
            if (track.IsHidden)
                continue;
            fingers.Add(finger);
            isTaken |= track.IsListed;
        }
    }

    static void Step(Track track)
    {
        ref var finger = ref track.Finger;
        finger.Movement = default;
        finger.Seconds = Math.Max(1, Time.FrameCount - track.ReportedIn) / 60f;
        if (track.Waiting.Count == 0)
        {
            finger.Phase = FingerPhase.Stationary;
            return;
        }
        var next = track.Waiting[0];
        track.Waiting.RemoveAt(0);
        if (next.Phase == FingerPhase.Began)
        {
            bool again = Time.FrameCount - lastTapFrame < TapFrames && (next.Position - lastTap).Length < TapReach;
            lastTap = next.Position;
            lastTapFrame = Time.FrameCount;
            lastTaps = again ? lastTaps + 1 : 1;
            finger.TapCount = lastTaps;
            finger.Seconds = 1 / 60f;
        }
        else
            finger.Movement = next.Position - finger.Position;
        finger.Phase = next.Phase;
        finger.Position = next.Position;
        finger.RawPosition = next.Raw;
        track.IsListed = next.Phase < FingerPhase.Ended;
        track.ReportedIn = Time.FrameCount;
    }
}
