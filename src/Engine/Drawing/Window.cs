namespace Corvel.Engine;

/// <summary>
/// The picture that the player sees, in design pixels: always 768 high, as wide as the aspect asks, origin bottom left.
/// Real pixels exist only inside drawing.
/// </summary>
public static class Window
{
    public const int Height = 768;

    static readonly List<Camera> cameras = [];
    static float aspect = 4 / 3f;

    internal static bool IsWanted;

    static Window() => Statics.OnReset(() => (aspect, SafeArea, AspectChanged, Pixels, DrawOver, IsFullScreen) = (4 / 3f, null, null, new AreaInt(0, 0, 1024, 768), null, false));

    public static int Width => (int)MathF.Ceiling(Height * aspect - 0.01f);
    /// <summary>Chosen once at start, between 4:3 and 16:9.</summary>
    public static float Aspect
    {
        get => aspect;
        set
        {
            value = Numbers.Clamp(value, 4 / 3f, 16 / 9f);
            if (aspect == value) return;
            aspect = value;
            if (Pixels.Width == 0 || !Graphics.Device.IsReal) Pixels = new AreaInt(0, 0, Width, Height);
            AspectChanged?.Invoke();
        }
    }

    public static event Action? AspectChanged;
    /// <summary>Settable; the window follows before the next picture.</summary>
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

    internal static void Draw()
    {
        if (!IsWanted || !Graphics.Device.IsReal) { Graphics.EndFrame(); return; }
        Graphics.Active = null;
        Graphics.Device.Clear(default, Color.Black);
        DrawCameras(Pixels, null);
        Graphics.EndFrame();
    }

    static void DrawCameras(AreaInt pixels, TargetTexture? instead)
    {
        Camera.GetEnabled(cameras);
        foreach (var camera in cameras)
        {
            if (camera.IsDestroyed || !camera.IsRunning) continue;
            if (camera.Target is { IsDestroyed: false } target)
            {
                if (instead is not null) continue;
                Graphics.Active = target;
                camera.DrawTo(new AreaInt(0, 0, target.Width, target.Height));
            }
            else
            {
                Graphics.Active = instead;
                camera.DrawTo(pixels);
            }
            if (instead is null) camera.TellDrawn();
        }
        Graphics.Active = instead;
        DrawOver?.Invoke();
    }

    /// <summary>A picture of the window as the scene stands, in real pixels. The caller destroys it.</summary>
    public static TargetTexture LastPicture()
    {
        var before = Graphics.Active;
        var picture = new TargetTexture(Math.Max(1, Pixels.Width), Math.Max(1, Pixels.Height)) { Name = "Picture" };
        picture.Clear(Color.Black);
        var seen = Pixels;
        Pixels = new AreaInt(0, 0, picture.PixelWidth, picture.PixelHeight);
        try { DrawCameras(Pixels, picture); }
        finally { Pixels = seen; }
        Graphics.Active = before;
        return picture;
    }
}
