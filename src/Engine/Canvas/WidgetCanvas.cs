namespace Corvel.Engine;

public enum CanvasMode
{
    ScreenSpaceOverlay,
    ScreenSpaceCamera,
    WorldSpace,
}

/// <summary>Shows the widgets below it, later siblings on top: over all cameras, or as one thing among those of a camera.</summary>
[Needs(typeof(WidgetRect))]
public sealed class WidgetCanvas : Renderer
{
    static readonly List<WidgetCanvas> all = [];

    /// <summary>Without a camera the camera mode covers the screen too.</summary>
    public CanvasMode Mode;
    public Camera? Camera;

    /// <summary>Among the canvases over all cameras a larger one lies on top.</summary>
    public int SortingOrder;

    static WidgetCanvas()
    {
        Statics.OnReset(all.Clear);
        ScriptTarget.Finders.Add(PlaceOf);
    }

    WidgetRect Rect => (WidgetRect)Transform;
    bool IsOverlay => Mode == CanvasMode.ScreenSpaceOverlay || Mode == CanvasMode.ScreenSpaceCamera && Camera == null;

    /// <summary>A canvas inside another one is a part of it.</summary>
    bool IsRoot => owner.Parent?.GetInParents<WidgetCanvas>() is null;
    Camera? Seer =>
        IsOverlay ? null
        : Camera != null ? Camera
        : Camera.Main;

    public void SetDepth(float z) => Transform.LocalPosition = Transform.LocalPosition.WithZ(z);

    /// <summary>By exact name or number.</summary>
    public void SetMode(string text)
    {
        if (Enum.TryParse<CanvasMode>(text, out var mode) && Enum.IsDefined(mode))
            Mode = mode;
        else
            Log.Error($"'{text}' is no canvas mode", this);
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        int at = all.Count;
        while (at > 0 && all[at - 1].SortingOrder > SortingOrder)
            at--;
        all.Insert(at, this);
        Window.DrawOver = DrawOverlays;
        Fit();
    }

    protected internal override void OnDisabled()
    {
        base.OnDisabled();
        all.Remove(this);
    }

    internal static void FitAll()
    {
        for (int i = 0; i < all.Count; i++)
        {
            for (int j = i; j > 0 && all[j - 1].SortingOrder > all[j].SortingOrder; j--)
                (all[j - 1], all[j]) = (all[j], all[j - 1]);
        }
        for (int i = 0; i < all.Count; i++)
            all[i].Fit();
    }

    /// <summary>Covers the drawing area.</summary>
    void Fit()
    {
        if (Mode == CanvasMode.WorldSpace || !IsRoot)
            return;
        var seer = Seer;
        var screen = seer is null ? new Area(0, 0, Window.Width, Window.Height) : seer.ScreenRect;
        if (screen.Width <= 0 || screen.Height <= 0)
            return;
        float points = Get<WidgetScaler>()?.ScaleFor(screen.Size) ?? 1;
        if (!(screen.Size / points).Equals(Rect.SizeDelta))
            Rect.SizeDelta = screen.Size / points;
        var share = Rect.Pivot;
        float unit = points;
        float z = Transform.LocalPosition.Z;
        var at = new Vector3(screen.Width * share.X, screen.Height * share.Y);
        if (seer is not null)
        {
            unit *= 2 * seer.HalfHeight / screen.Height;
            at = seer.ViewportToWorld(new Vector3(share.X, share.Y));
            if (!Transform.Rotation.Equals(seer.Transform.Rotation))
                Transform.Rotation = seer.Transform.Rotation;
        }
        if (Transform.Position.X != at.X || Transform.Position.Y != at.Y)
            Transform.Position = at;
        if (Transform.LocalPosition.Z != z)
            SetDepth(z);
        if (Transform.WorldScale.X != unit || Transform.WorldScale.Y != unit)
            Transform.WorldScale = new Vector3(unit, unit, unit);
    }

    // --- drawing

    public override Box Bounds
    {
        get
        {
            Span<Vector3> corners = stackalloc Vector3[4];
            Rect.GetWorldCorners(corners);
            var box = new Box(corners[0], default);
            foreach (var corner in corners)
                box.Enclose(corner);
            return box;
        }
    }

    internal override void Write(Batch batch)
    {
        if (!IsOverlay && IsRoot)
            Draw(owner, batch, 1);
    }

    static void DrawOverlays()
    {
        for (int i = 0; i < all.Count; i++)
        {
            if (!all[i].IsOverlay || !all[i].IsRoot)
                continue;
            Batch.Shared.Begin(Window.Overlay);
            Draw(all[i].owner, Batch.Shared, 1);
            Batch.Shared.Flush();
        }
    }

    static void Draw(SceneObject o, Batch batch, float opacity)
    {
        WidgetMask? mask = null;
        var components = o.components;
        for (int i = 0; i < components.Count; i++)
            if (components[i].IsRunning)
            {
                if (components[i] is WidgetGroup group)
                    opacity *= group.Opacity;
                else if (components[i] is WidgetMask found)
                    mask = found;
            }
        if (opacity <= 0)
            return;
        for (int i = 0; i < components.Count; i++)
            if (components[i] is WidgetGraphic { IsRunning: true } graphic)
                try
                {
                    graphic.Draw(batch, opacity);
                }
                catch (Exception e)
                {
                    Log.Exception(e, graphic);
                }
        if (o.children.Count == 0)
            return;
        var before = batch.Lens;
        if (mask is not null)
        {
            batch.Flush();
            if (!mask.Narrow(in before, out var inner))
                return;
            batch.Begin(mask.Begin(batch, in inner));
        }
        var children = o.children;
        for (int i = 0; i < children.Count; i++)
            if (children[i].Active)
                Draw(children[i], batch, opacity);
        if (mask is null)
            return;
        batch.Flush();
        mask.End(batch);
        batch.Begin(in before);
    }

    // --- what lies under a finger

    /// <summary>The topmost graphic that takes rays there.</summary>
    internal static WidgetGraphic? Hit(Vector2 point, out Camera? camera)
    {
        camera = null;
        for (int i = all.Count - 1; i >= 0; i--)
            if (all[i].IsOverlay && all[i].IsRoot && Hit(all[i].owner, new Vector3(point.X, point.Y)) is { } over)
                return over;
        WidgetCanvas? best = null;
        WidgetGraphic? found = null;
        for (int i = all.Count - 1; i >= 0; i--)
        {
            var canvas = all[i];
            if (
                canvas.IsOverlay
                || !canvas.IsRoot
                || canvas.Seer is not { IsRunning: true } seer
                || !seer.Mask.Has(canvas.owner.Layer)
                || !seer.ScreenRect.Contains(point)
            )
                continue;
            if (
                best is not null
                && (seer.Depth < camera!.Depth || seer.Depth == camera.Depth && canvas.Transform.Position.Z >= best.Transform.Position.Z)
            )
                continue;
            if (Hit(canvas.owner, seer.ScreenToWorld(new Vector3(point.X, point.Y))) is { } hit)
            {
                best = canvas;
                found = hit;
                camera = seer;
            }
        }
        return found;
    }

    static WidgetGraphic? Hit(SceneObject o, Vector3 at)
    {
        if (!o.Active)
            return null;
        var components = o.components;
        for (int i = 0; i < components.Count; i++)
            if (components[i] is WidgetGroup { IsRunning: true, BlocksRays: false })
                return null;
        bool isInside = o.transform is WidgetRect rect && rect.Rect.Contains((Vector2)rect.ToLocal(at with { Z = rect.World.Z }));
        if (isInside || o.Get<WidgetMask>() is not { IsRunning: true })
            for (int i = o.children.Count - 1; i >= 0; i--)
                if (Hit(o.children[i], at) is { } below)
                    return below;
        if (!isInside)
            return null;
        for (int i = components.Count - 1; i >= 0; i--)
            if (components[i] is WidgetGraphic { IsRunning: true, TakesRays: true } graphic)
                return graphic;
        return null;
    }

    /// <summary>World place under a finger, for the canvas that an object belongs to.</summary>
    internal static Vector3 ToWorld(Vector2 point, Camera? camera) =>
        camera == null ? new Vector3(point.X, point.Y) : camera.ScreenToWorld(new Vector3(point.X, point.Y));

    static Vector2? PlaceOf(SceneObject o)
    {
        if (o.transform is not WidgetRect rect)
            return null;
        WidgetCanvas? root = null;
        for (var above = o; above is not null; above = above.Parent)
            if (above.Get<WidgetCanvas>() is { IsRunning: true } canvas)
                root = canvas;
        if (root is null)
            return null;
        var middle = rect.ToWorld(new Vector3(rect.Rect.Center.X, rect.Rect.Center.Y));
        return root.Seer is { } seer ? (Vector2)seer.WorldToScreen(middle) : (Vector2)middle;
    }
}

/// <summary>Gives the canvas beside it the same size on every screen: its shorter side is the shorter side of the reference.</summary>
public sealed class WidgetScaler : Component
{
    public Vector2 Reference = new(1920, 1080);

    internal float ScaleFor(Vector2 screen)
    {
        float shorter = MathF.Min(Reference.X, Reference.Y);
        return shorter > 0 ? MathF.Min(screen.X, screen.Y) / shorter : 1;
    }
}

/// <summary>Holds for all widgets below.</summary>
public sealed class WidgetGroup : Component
{
    bool interactable = true;

    public float Opacity = 1;

    [Authored]
    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value)
                return;
            interactable = value;
            if (!IsRunning)
                return;
            using var lease = Pooled<WidgetControl>.Borrow(out var below);
            Owner.GetAllInChildren(below);
            foreach (var control in below)
                control.Refresh(false);
        }
    }

    /// <summary>Off: fingers reach what lies behind.</summary>
    public bool BlocksRays = true;
}

/// <summary>Nothing below it shows outside its rectangle, nor takes a finger there.</summary>
public class WidgetMask : Component
{
    static readonly int maskTexture = Shaders.Property("_MaskTex");

    TargetTexture? shape;
    TargetTexture? below;
    Material? cut;
    Lens seen;
    bool isCutting;

    /// <summary>What lies below shows only where the image beside this one does. Costs two pictures of its size.</summary>
    public bool ByImage;

    protected internal override void OnDisabled() => Release();

    void Release()
    {
        if (shape is not null)
            DestroyNow(shape);
        if (below is not null)
            DestroyNow(below);
        if (cut is not null)
            DestroyNow(cut);
        shape = null;
        below = null;
        cut = null;
    }

    /// <summary>Where the widgets below are drawn.</summary>
    internal Lens Begin(Batch batch, in Lens part)
    {
        isCutting = ByImage && Get<WidgetImage>() is { IsRunning: true };
        if (!isCutting)
            return part;
        seen = part;
        int wide = part.Pixels.Width;
        int tall = part.Pixels.Height;
        if (shape is null || shape.PixelWidth != wide || shape.PixelHeight != tall)
        {
            Release();
            (shape, below) = (new TargetTexture(wide, tall) { Name = "Mask" }, new TargetTexture(wide, tall) { Name = "Masked" });
            cut = new Material(Shaders.ByName("Corvel Studios/Masked Picture")!) { MainTexture = below };
            cut.SetTexture(maskTexture, shape);
        }
        var own = part with { Pixels = new AreaInt(0, 0, wide, tall), Target = shape.Target };
        Graphics.Device.Clear(shape.Target, default, Color.Clear);
        Graphics.Device.Clear(below!.Target, default, Color.Clear);
        batch.Begin(in own);
        Get<WidgetImage>()!.Draw(batch, 1);
        batch.Flush();
        return own with { Target = below.Target };
    }

    internal unsafe void End(Batch batch)
    {
        if (!isCutting || cut is null)
            return;
        batch.Begin(new Lens(2, 0, 0, 2, -1, -1, seen.Pixels, seen.Target));
        var to = batch.Take(1, cut);
        for (int i = 0; i < 4; i++)
            to[i] = new Vertex(i & 1, i >> 1, i & 1, i >> 1, uint.MaxValue);
        batch.Flush();
    }

    /// <summary>The picture's part that the rectangle covers; false when that is none.</summary>
    internal bool Narrow(in Lens whole, out Lens part)
    {
        part = whole;
        if (Transform is not WidgetRect rect)
            return true;
        Span<Vector3> corners = stackalloc Vector3[4];
        rect.GetWorldCorners(corners);
        return Narrow(in whole, corners, out part);
    }

    internal static bool Narrow(in Lens whole, ReadOnlySpan<Vector3> corners, out Lens part)
    {
        part = whole;
        float left = 1;
        float right = -1;
        float low = 1;
        float high = -1;
        foreach (var c in corners)
        {
            float x = Numbers.Clamp(c.X * whole.XX + c.Y * whole.YX + whole.X, -1, 1);
            float y = Numbers.Clamp(c.X * whole.XY + c.Y * whole.YY + whole.Y, -1, 1);
            left = MathF.Min(left, x);
            right = MathF.Max(right, x);
            low = MathF.Min(low, y);
            high = MathF.Max(high, y);
        }
        var seen = whole.Pixels;
        int x0 = (int)MathF.Round((left + 1) / 2 * seen.Width);
        int x1 = (int)MathF.Round((right + 1) / 2 * seen.Width);
        int y0 = (int)MathF.Round((low + 1) / 2 * seen.Height);
        int y1 = (int)MathF.Round((high + 1) / 2 * seen.Height);
        if (x1 <= x0 || y1 <= y0)
            return false;
        float wide = seen.Width / (float)(x1 - x0);
        float tall = seen.Height / (float)(y1 - y0);
        float midX = (x0 + x1) / (float)seen.Width - 1;
        float midY = (y0 + y1) / (float)seen.Height - 1;
        part = new Lens(
            whole.XX * wide,
            whole.XY * tall,
            whole.YX * wide,
            whole.YY * tall,
            (whole.X - midX) * wide,
            (whole.Y - midY) * tall,
            new AreaInt(seen.X + x0, seen.Y + y0, x1 - x0, y1 - y0),
            whole.Target
        );
        return true;
    }
}
