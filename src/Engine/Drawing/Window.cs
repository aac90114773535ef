namespace Corvel.Engine;

/// <summary>
/// The picture that the player sees, in design pixels: always 768 high, as wide as the aspect asks, origin bottom left.
/// Real pixels exist only inside drawing.
/// </summary>
public static class Window
{
    public const int Height = 768;

    internal const float Narrowest = 4 / 3f;
    internal const float Widest = 16 / 9f;

    static float aspect = Narrowest;

    internal static bool IsWanted;
    static double pictureMadeAt;

    static Window() =>
        Statics.OnReset(() =>
        {
            aspect = Narrowest;
            SafeArea = null;
            AspectChanged = null;
            Pixels = new AreaInt(0, 0, 1024, 768);
            DrawOver = null;
            IsFullScreen = false;
            pictureMadeAt = 0;
            PictureTime = 0;
            IsCatchingUp = false;
        });

    public static int Width => (int)MathF.Ceiling(Height * aspect - 0.01f);

    /// <summary>Between 4:3 and 16:9; it follows the window.</summary>
    public static float Aspect
    {
        get => aspect;
        set
        {
            value = Numbers.Clamp(value, Narrowest, Widest);
            if (aspect == value)
                return;
            aspect = value;
            if (Pixels.Width == 0 || !Graphics.Device.IsReal)
                Pixels = new AreaInt(0, 0, Width, Height);
            AspectChanged.InvokeEach();
        }
    }

    public static event Action? AspectChanged;

    /// <summary>Whether the window fills the screen. Setting it takes effect before the next picture.</summary>
    public static bool IsFullScreen { get; set; }

    /// <summary>A part of the picture that is surely visible; none is all of it.</summary>
    public static Area? SafeArea { get; set; }

    /// <summary>Touch and text sizes are those of a ten-inch tablet on every monitor.</summary>
    public static float DotsPerInch => MathF.Sqrt(Width * Width + Height * Height) / 10;

    /// <summary>Real pixels of the drawing area inside the window's frame buffer; the rest is black bars.</summary>
    public static AreaInt Pixels { get; set; } = new(0, 0, 1024, 768);

    /// <summary>Real pixels per point.</summary>
    public static float PixelScale => Pixels.Height / (float)Height;

    /// <summary>Draws over all cameras: overlay canvases.</summary>
    internal static Action? DrawOver;

    /// <summary>Cameras without a target may draw to the window now.</summary>
    internal static bool IsDrawing { get; private set; }

    /// <summary>This frame's picture is made, so that more may be drawn over it.</summary>
    internal static bool HasPicture { get; private set; }

    /// <summary>A late machine runs this frame without its picture; that of one of the next is shown.</summary>
    public static bool IsCatchingUp { get; set; }

    /// <summary>Seconds on the real clock between the last two pictures.</summary>
    public static double PictureTime { get; private set; }

    /// <summary>Screen points to the picture, for what lies over the cameras: `Batch.Shared.Begin(Window.Overlay)`.</summary>
    internal static Lens Overlay => new(2f / Width, 0, 0, 2f / Height, -1, -1, Pixels, Graphics.Active?.Target ?? 0);

    /// <summary>Cameras with a target draw in every frame; the window's picture is left out when the machine is late or nobody looks.</summary>
    internal static void Draw()
    {
        Graphics.Active = null;
        HasPicture = IsWanted && Graphics.Device.IsReal;
        if (IsWanted)
            NotePictureTime();
        if (HasPicture)
            Graphics.Device.Clear(0, default, Color.Black);
        DrawCameras(HasPicture, true);
        Graphics.EndFrame();
    }

    static void NotePictureTime()
    {
        double now = Time.Exact;
        PictureTime = now - pictureMadeAt;
        pictureMadeAt = now;
    }

    static void DrawCameras(bool hasPicture, bool withTargets)
    {
        using var lease = Pooled<Camera>.Borrow(out var cameras);
        Camera.GetEnabled(cameras);
        bool before = IsDrawing;
        IsDrawing = hasPicture;
        try
        {
            foreach (var camera in cameras)
            {
                if (camera.IsDestroyed || !camera.IsRunning)
                    continue; // one drawn before it may have ended it
                bool hasTarget = camera.Target is { IsDestroyed: false };
                if (hasTarget && !withTargets)
                    continue;
                if (hasTarget)
                    camera.DrawInto(camera.Target!);
                else if (Graphics.Active is { } active)
                    camera.DrawInto(active);
                else if (hasPicture)
                    camera.DrawTo(0, Pixels);
                camera.TellDrawn();
            }
            if (hasPicture)
                DrawOver?.Invoke();
        }
        finally
        {
            IsDrawing = before;
        }
    }

    /// <summary>A picture of the window as the scene stands, in real pixels. The caller returns or destroys it.</summary>
    public static TargetTexture LastPicture(bool withDebugGui = false)
    {
        var (before, seen) = (Graphics.Active, Pixels);
        var picture = TargetTexture.Borrow(Math.Max(1, seen.Width), Math.Max(1, seen.Height));
        picture.Clear(Color.Black);
        Graphics.Active = picture;
        Pixels = new AreaInt(0, 0, seen.Width, seen.Height);
        try
        {
            DrawCameras(Graphics.Device.IsReal, false);
            if (withDebugGui && Graphics.Device.IsReal)
                DebugGui.Paint();
        }
        finally
        {
            Graphics.Active = before;
            Pixels = seen;
        }
        return picture;
    }
}
