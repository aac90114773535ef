/*
 * Presents the game window as a display and works out aspect ratios, content areas and physical
 * sizes from it. The constructor hooks OnUpdate into the frame loop, and Dispose unhooks it.
 * OnUpdate compares the window size with the last one seen, applies a matching aspect profile when
 * it changes, and raises AspectRatioChanged once the size has settled. The aspect limits do not
 * alter the window; they only shape the Content members.
 */
using Corvel.Hardware.Screens;

namespace Corvel.Hardware.Devices;

/// <summary>The game's screen: always 768 units high, whatever the window measures.</summary>
public sealed class GenericDisplay : IDisplay, IDisposable
{
    readonly List<IScreenAspectProfile> _aspectProfiles = [];
    float _maxAspectRatio = float.MaxValue;
    float _minAspectRatio;
    Vector2Int _renderingSize;
    Vector2Int _systemSize;

    public GenericDisplay()
    {
        // Set directly, so the first ratio raises no event. The cast prevents integer division.
        AspectRatio = Resolution.X / (float)Resolution.Y;
        PlayerLoopHooks.AddSubsystem<FrameLoop.Update>(typeof(GenericDisplay), OnUpdate);
    }

    public void Dispose() => PlayerLoopHooks.RemoveSubsystem<FrameLoop.Update>(typeof(GenericDisplay));

    public event Action<IDisplay>? AspectRatioChanged;
    public float AspectRatio { get; private set; }
    public float DensityDpi => Window.DotsPerInch;
    public float DensityScale => GetDensityScale(DensityDpi);
    public bool IsMain => true;
    public bool IsActive => true;
    public bool IsFullScreen
    {
        get => Window.IsFullScreen;
        set => Window.IsFullScreen = value;
    }
    public FullScreenMode FullScreenMode
    {
        get => Window.IsFullScreen ? FullScreenMode.Borderless : FullScreenMode.Windowed;
        // Relies on the enum order: Exclusive and Borderless give full screen, Maximized and
        // Windowed do not. Reading back can therefore return a different mode, as Exclusive comes
        // back as Borderless.
        set => Window.IsFullScreen = value <= FullScreenMode.Borderless;
    }
    public Area[] Cutouts => [];
    public TargetTexture? ColorBuffer => null;
    public TargetTexture? DepthBuffer => null;
    public float Brightness { get; set; } = 1;
    public int SleepTimeout { get; set; }
    public bool IsLandscape => GetIsLandscape(Orientation);
    public bool IsPortrait => GetIsPortrait(Orientation) && AspectRatio < 1;
    public ScreenOrientation Orientation => ScreenOrientation.LandscapeLeft;

    /// <summary>Setting it changes the shape: the height is always the same.</summary>
    public Vector2Int Resolution
    {
        get => new(Window.Width, Window.Height);
        // Only the ratio is used: 1920 by 1080 sets about 1.78. The lower bound of 1 avoids
        // dividing by a zero height.
        set => Window.Aspect = value.X / (float)Math.Max(1, value.Y);
    }
    public Vector2Int NativeResolution => Resolution;
    public float NativeAspectRatio => NativeResolution.X / (float)NativeResolution.Y;
    /// <summary>
    /// Without a reported safe area the whole window counts as safe.
    /// </summary>
    public Area SafeArea => Window.SafeArea ?? new Area(0, 0, Resolution.X, Resolution.Y);
    public float MaxAspectRatio
    {
        get => _maxAspectRatio;
        set => _maxAspectRatio = Math.Max(0, value);
    }
    public float MinAspectRatio
    {
        get => _minAspectRatio;
        set => _minAspectRatio = Math.Max(0, value);
    }
    /// <summary>
    /// Clamps the window's ratio to the limits: with 1.33 and 1.78, a ratio of 2 becomes 1.78 and
    /// 1.5 stays. The minimum is tested first.
    /// </summary>
    public float ContentAspectRatio =>
        AspectRatio < MinAspectRatio ? MinAspectRatio
        : AspectRatio > MaxAspectRatio ? MaxAspectRatio
        : AspectRatio;
    public Area ContentArea => GetRectWithAspect(ContentAspectRatio, new Vector2(Resolution.X, Resolution.Y));
    public Area ContentSafeArea => GetIntersection(ContentArea, SafeArea);
    /// <summary>
    /// The diagonal in inches, or 0 when the dpi is unknown.
    /// </summary>
    public float PhysicalSize => PixelsToInches(new Vector2(Resolution.X, Resolution.Y).Length, DensityDpi);
    public float ContentPhysicalSize => PixelsToInches(ContentArea.Size.Length, DensityDpi);
    public IScreenAspectProfile? SplitScreenAspectProfile { get; set; }

    public void AddProfile(IScreenAspectProfile profile)
    {
        ArgumentNullException.ThrowIfNull(profile);
        // Adding a profile twice has no effect. Order matters, because the first applicable
        // profile wins.
        if (!_aspectProfiles.Contains(profile))
            _aspectProfiles.Add(profile);
    }

    public static Area GetRectWithAspect(float aspect, Vector2 maxSize)
    {
        // Fits the largest area of the given shape and centres it. In 1024 by 768, aspect 2 is
        // limited by width and gives 1024 by 512 at y 128; aspect 1 is limited by height and gives
        // 768 by 768 at x 128.
        var size = aspect > maxSize.X / maxSize.Y ? new Vector2(maxSize.X, maxSize.X / aspect) : new Vector2(aspect * maxSize.Y, maxSize.Y);
        return new Area((maxSize.X - size.X) / 2, (maxSize.Y - size.Y) / 2, size.X, size.Y);
    }

    public static float PixelsToInches(float pixels, float dpi) => dpi <= 0 ? 0 : pixels / dpi;

    public static Area GetIntersection(Area a, Area b)
    {
        // Takes the inner edge on each side: (0, 0, 100, 100) and (20, 10, 100, 50) give (20, 10,
        // 80, 50).
        float x = MathF.Max(a.X, b.X);
        float y = MathF.Max(a.Y, b.Y);
        return new Area(x, y, MathF.Min(a.X + a.Width, b.X + b.Width) - x, MathF.Min(a.Y + a.Height, b.Y + b.Height) - y);
    }

    public static bool GetIsLandscape(ScreenOrientation orientation) =>
        orientation is ScreenOrientation.LandscapeLeft or ScreenOrientation.LandscapeRight;

    public static bool GetIsPortrait(ScreenOrientation orientation) =>
        orientation is ScreenOrientation.Portrait or ScreenOrientation.PortraitUpsideDown;

    /// <summary>
    /// The bounds are inclusive: 325 gives 1, 326 gives 2 and 400 gives 3.
    /// </summary>
    public static float GetDensityScale(float dpi) =>
        dpi >= 400 ? 3
        : dpi >= 326 ? 2
        : 1;

    public static bool TryGetAspectProfile(IEnumerable<IScreenAspectProfile?> profiles, float aspect, out IScreenAspectProfile? profile)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(aspect);
        return (profile = profiles.FirstOrDefault(p => p is not null && p.IsApplicable(aspect))) is not null;
    }

    public void OnUpdate()
    {
        var size = Resolution;
        float aspect = size.X / (float)size.Y;
        // A resize takes two updates. The first stores the new size and may apply a profile; the
        // next finds the size unchanged, updates AspectRatio and raises the event. Listeners are
        // thus not called while the size still changes from frame to frame.
        if (size == _renderingSize)
        {
            if (Numbers.NearlyEqual(aspect, AspectRatio))
                return;
            // Stored before the event, so listeners read the new ratio.
            AspectRatio = aspect;
            AspectRatioChanged?.Invoke(this);
            return;
        }
        _renderingSize = size;
        var system = NativeResolution;
        if (system != _systemSize)
        {
            _systemSize = system;
            if (size == system && TryGetAspectProfile(_aspectProfiles, aspect, out var profile))
                profile!.Apply();
        }
        else if (size.X < system.X && size.Y < system.Y)
            SplitScreenAspectProfile?.Apply();
    }
}
