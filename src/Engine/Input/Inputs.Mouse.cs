namespace Corvel.Engine;

public static partial class Inputs
{
    const long Mouse = -1;
    const long Second = -2; // the finger of the left button; that of the wheel or of the right button
    const float WheelReach = 100;
    const float WheelStep = 8;
    const float WheelTurn = 7.5f;
    const int WheelFrames = 24; // 0.4 s after the last notch it lifts

    static readonly Vector2 outside = new(-10000, -10000);
    static int wheelSince = -1;
    static float wheelDistance;
    static float wheelAngle;
    static float scrolling;

    static void ResetMouse()
    {
        MouseIsTouch = true;
        MousePosition = default;
        wheelSince = -1;
        Wheel = 0;
        scrolling = 0;
    }

    /// <summary>The mouse is turned into touches here; game code asks this in place of the platform.</summary>
    public static bool MouseIsTouch { get; set; } = true;
    public static Vector2 MousePosition { get; private set; }

    /// <summary>0 is the left button, 1 the right, 2 the middle one.</summary>
    public static bool MouseButton(int button) => keys[FirstButton + button].IsDown;

    public static bool MouseWentDown(int button) => keys[FirstButton + button].WentDown;

    /// <summary>Notches of this frame, up is positive; 0 while the wheel moves a second finger.</summary>
    public static float Wheel { get; private set; }

    public static void ReportMouse(Vector2 at)
    {
        MousePosition = at;
        ReportMove(Mouse, at);
        if (wheelSince >= 0)
            MoveWheelFinger(FingerPhase.Moved);
    }

    public static void ReportMouseButton(int button, bool down, Vector2 at)
    {
        ReportMouse(at);
        keyReports.Add((FirstButton + button, down));
        if (!down)
        {
            if (button == 0)
            {
                LiftWheelFinger();
                ReportUp(Mouse, at);
            }
            else if (button == 1 && wheelSince < 0 && Find(Second) is { } planted)
                ReportUp(Second, planted.Last);
            return;
        }
        if (!MouseIsTouch || tracks.Exists(static t => t is { Device: >= 0, IsDown: true }))
            return; // real fingers win
        if (button == 0)
            ReportDown(Mouse, at);
        else if (button == 1 && !IsDown(Mouse))
            ReportDown(Second, at);
    }

    /// <summary>While the left button is held the wheel adds a second finger: it moves away, or circles with Shift.</summary>
    public static void ReportWheel(float notches)
    {
        if (!IsDown(Mouse))
        {
            scrolling += notches;
            return;
        }
        if (wheelSince < 0)
        {
            if (IsDown(Second))
                return;
            wheelDistance = WheelReach;
            wheelAngle = 0;
            MoveWheelFinger(FingerPhase.Began);
        }
        wheelSince = Time.FrameCount;
        if (Key(Engine.Key.Shift).IsDown)
            wheelAngle += notches * WheelTurn;
        else
            wheelDistance = MathF.Max(WheelStep, wheelDistance + notches * WheelStep);
        MoveWheelFinger(FingerPhase.Moved);
    }

    /// <summary>Its raw position lies outside the picture, so that it presses nothing.</summary>
    static void MoveWheelFinger(FingerPhase phase)
    {
        var (sin, cos) = MathF.SinCos(wheelAngle * Numbers.ToRadians);
        Take(Second, new Report(phase, MousePosition + new Vector2(cos, sin) * wheelDistance, outside));
    }

    static void LiftWheelFinger()
    {
        if (wheelSince < 0)
            return;
        wheelSince = -1;
        MoveWheelFinger(FingerPhase.Ended);
    }

    static void AdvanceWheel()
    {
        if (wheelSince >= 0 && (!IsDown(Second) || Time.FrameCount - wheelSince > WheelFrames))
            LiftWheelFinger();
        Wheel = scrolling;
        scrolling = 0;
    }
}
