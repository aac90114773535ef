namespace Corvel.Engine;

public enum ClearMode
{
    Color,
    DepthOnly,
    Nothing,
}

/// <summary>Looks along +z and shows what its layers hold, in its part of the window or in a texture.</summary>
public sealed class Camera : Component
{
    static readonly List<Camera> all = [];
    static int enabledCount;

    [Authored]
    float aspect; // 0: follows the pixels

    int enabledAs;

    /// <summary>The order of the cameras: smaller ones draw first.</summary>
    public float Depth;

    /// <summary>Half the visible height in units.</summary>
    public float OrthographicSize = 384;

    /// <summary>Makes it the camera that `Camera.Main` answers.</summary>
    public bool IsMain;
    public bool Orthographic = true;
    public float FieldOfView = 60;
    public float Near = 0.3f;
    public float Far = 1000;
    public ClearMode Clear = ClearMode.Color;
    public Color Background = Color.Black;
    public LayerMask Mask = LayerMask.Everything;
    public Area Viewport = new(0, 0, 1, 1);
    public TargetTexture? Target;

    static Camera() =>
        Statics.OnReset(() =>
        {
            all.Clear();
            enabledCount = 0;
        });

    /// <summary>Raised after each of its pictures, like `OnCameraDrawn` of the components beside it.</summary>
    public event Action? Drawn;

    public static Camera? Main => all.Find(c => c.IsMain && c.IsRunning);

    /// <summary>All enabled cameras in drawing order.</summary>
    public static IReadOnlyList<Camera> AllEnabled
    {
        get
        {
            Sort();
            return [.. all.Where(c => c.IsRunning)];
        }
    }

    /// <summary>Like `AllEnabled`, but into the caller's list.</summary>
    public static void GetEnabled(List<Camera> into)
    {
        into.Clear();
        Sort();
        for (int i = 0; i < all.Count; i++)
            if (all[i].IsRunning)
                into.Add(all[i]);
    }

    protected internal override void OnEnabled()
    {
        enabledAs = ++enabledCount;
        all.Add(this);
    }

    protected internal override void OnDisabled() => all.Remove(this);

    static void Sort()
    {
        for (int i = 1; i < all.Count; i++) // few, and nearly always in order
        for (
            int j = i;
            j > 0 && (all[j - 1].Depth > all[j].Depth || all[j - 1].Depth == all[j].Depth && all[j - 1].enabledAs > all[j].enabledAs);
            j--
        )
            (all[j - 1], all[j]) = (all[j], all[j - 1]);
    }

    /// <summary>Half the visible height in units, whatever the projection.</summary>
    internal float HalfHeight =>
        Orthographic ? OrthographicSize : MathF.Tan(FieldOfView * Numbers.ToRadians / 2) * MathF.Abs(Transform.Position.Z);

    /// <summary>Where it draws: in screen points, or in the pixels of its target texture.</summary>
    public Area PixelRect
    {
        get
        {
            float w = Target == null ? Window.Width : Target.Width;
            float h = Target == null ? Window.Height : Target.Height;
            return new Area(Viewport.X * w, Viewport.Y * h, Viewport.Width * w, Viewport.Height * h);
        }
        set
        {
            float w = Target == null ? Window.Width : Target.Width;
            float h = Target == null ? Window.Height : Target.Height;
            Viewport = new Area(value.X / w, value.Y / h, value.Width / w, value.Height / h);
        }
    }

    /// <summary>The same part of the screen, in screen points even when it draws to a texture.</summary>
    public Area ScreenRect =>
        new(Viewport.X * Window.Width, Viewport.Y * Window.Height, Viewport.Width * Window.Width, Viewport.Height * Window.Height);
    public int PixelHeight => (int)PixelRect.Height;

    /// <summary>Width by height of what it shows; follows `PixelRect` until it is set.</summary>
    public float Aspect
    {
        get
        {
            if (aspect > 0)
                return aspect;
            var rect = PixelRect;
            return rect.Height > 0 ? rect.Width / rect.Height : 1;
        }
        set => aspect = value;
    }

    // --- conversions; the third value is the distance in front of the camera

    public Vector3 ViewportToWorld(Vector3 p)
    {
        float half = HalfHeight;
        return Transform.Position + Transform.Rotation * new Vector3((p.X * 2 - 1) * half * Aspect, (p.Y * 2 - 1) * half, p.Z);
    }

    public Vector3 WorldToViewport(Vector3 p)
    {
        var local = Transform.Rotation.Inverse * (p - Transform.Position);
        float half = HalfHeight;
        return new Vector3(local.X / (half * Aspect) / 2 + 0.5f, local.Y / half / 2 + 0.5f, local.Z);
    }

    public Vector3 ScreenToViewport(Vector3 p) =>
        PixelRect is var r ? new Vector3((p.X - r.X) / r.Width, (p.Y - r.Y) / r.Height, p.Z) : default;

    public Vector3 ViewportToScreen(Vector3 p) =>
        PixelRect is var r ? new Vector3(r.X + p.X * r.Width, r.Y + p.Y * r.Height, p.Z) : default;

    public Vector3 ScreenToWorld(Vector3 p) => ViewportToWorld(ScreenToViewport(p));

    public Vector3 WorldToScreen(Vector3 p) => ViewportToScreen(WorldToViewport(p));

    public Ray ViewportRay(Vector3 p) => new(ViewportToWorld(new Vector3(p.X, p.Y, 0)), Transform.Forward);

    // --- drawing

    /// <summary>
    /// Draws once, now, enabled or not: into its target, else into the active one. Without either there is nothing to draw to
    /// until the window's picture is made.
    /// </summary>
    public void Draw()
    {
        if (Target is { IsDestroyed: false } target)
            DrawInto(target);
        else if (Graphics.Active is { } active)
            DrawInto(active);
        else if (Window.IsDrawing)
            DrawTo(0, Window.Pixels);
        TellDrawn();
    }

    internal void DrawInto(TargetTexture target)
    {
        target.IsBlank = false;
        DrawTo(target.Target, new AreaInt(0, 0, target.PixelWidth, target.PixelHeight));
    }

    AreaInt PartOf(AreaInt whole)
    {
        int left = whole.X + (int)MathF.Round(Viewport.X * whole.Width);
        int low = whole.Y + (int)MathF.Round(Viewport.Y * whole.Height);
        int right = whole.X + (int)MathF.Round(Viewport.MaxX * whole.Width);
        int high = whole.Y + (int)MathF.Round(Viewport.MaxY * whole.Height);
        return new AreaInt(left, low, right - left, high - low);
    }

    /// <summary>The whole drawing area, of which the viewport is a part.</summary>
    internal void DrawTo(uint target, AreaInt whole)
    {
        var part = PartOf(whole);
        if (part.Width <= 0 || part.Height <= 0 || !Graphics.Device.IsReal)
            return;
        if (Clear == ClearMode.Color)
            Graphics.Device.Clear(target, part, Background);
        if (Mask.Value == 0)
            return;
        float half = HalfHeight;
        float wide = half * Aspect;
        Vector3 x = Transform.Right;
        Vector3 y = Transform.Up;
        Vector3 at = Transform.Position;
        Batch.Shared.Begin(
            new Lens(
                x.X / wide,
                y.X / half,
                x.Y / wide,
                y.Y / half,
                -(at.X * x.X + at.Y * x.Y) / wide,
                -(at.X * y.X + at.Y * y.Y) / half,
                part,
                target
            )
        );
        DrawOrder.Draw(Mask.Value, Batch.Shared);
    }

    static readonly Material replacing = new() { Name = "Picture" };

    /// <summary>Covers what the camera drew with a picture. For `OnCameraDrawn`.</summary>
    public unsafe void ShowInstead(Texture picture)
    {
        var target = Target is { IsDestroyed: false } own ? own : Graphics.Active;
        if (target is null && !Window.IsDrawing || !Graphics.Device.IsReal)
            return;
        var part = PartOf(target is null ? Window.Pixels : new AreaInt(0, 0, target.PixelWidth, target.PixelHeight));
        replacing.SetInt("_DstBlend", (int)BlendFactor.Zero);
        replacing.MainTexture = picture;
        Batch.Shared.Begin(new Lens(2, 0, 0, 2, -1, -1, part, target?.Target ?? 0));
        var corners = Batch.Shared.Take(1, replacing);
        uint white = Vertex.Pack(Color.White);
        (corners[0], corners[1], corners[2], corners[3]) = (
            new Vertex(0, 0, 0, 0, white),
            new Vertex(1, 0, 1, 0, white),
            new Vertex(0, 1, 0, 1, white),
            new Vertex(1, 1, 1, 1, white)
        );
        Batch.Shared.Flush();
        replacing.MainTexture = null;
    }

    internal void TellDrawn()
    {
        Guarded.Call(Drawn, this);
        if (IsDestroyed)
            return;
        var components = owner.components;
        for (int i = 0; i < components.Count; i++)
            if (components[i].IsRunning)
                Guarded.Call(components[i], static c => c.OnCameraDrawn());
    }
}
