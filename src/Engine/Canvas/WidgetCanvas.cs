/*
 * Fits canvases to the screen or a camera, draws the widgets below them and finds the one under a
 * finger. The static list holds the enabled canvases by rising SortingOrder, and FitAll puts it
 * back in order before each layout run. Overlay canvases are drawn by DrawOverlays through the
 * window, the others by Write as renderers; both end in the recursive Draw. Hit searches in the
 * reverse of the drawing order, so that what was drawn last answers first. Only root canvases are
 * fitted, drawn and searched by themselves; nested ones are reached through their root.
 */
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

    /// <summary>Whether it covers the screen or stands in the world. The camera mode without a camera covers the screen too.</summary>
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
    /// <summary>
    /// Camera mode without a camera already counts as overlay, so the main camera stands in only
    /// for a world canvas that names none.
    /// </summary>
    Camera? Seer =>
        IsOverlay ? null
        : Camera != null ? Camera
        : Camera.Main;

    public void SetDepth(float z) => Transform.LocalPosition = Transform.LocalPosition.WithZ(z);

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        int at = all.Count;
        // Stops behind canvases of the same order, so of equal ones the last enabled lies on top.
        while (at > 0 && all[at - 1].SortingOrder > SortingOrder)
            at--;
        all.Insert(at, this);
        // Assigned and not added, so the overlays are drawn once however many canvases are
        // enabled.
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
            // SortingOrder is a plain field that can change at any time, so the order is restored
            // here. Only a strictly larger one is swapped, which keeps equal canvases as they
            // were.
            for (int j = i; j > 0 && all[j - 1].SortingOrder > all[j].SortingOrder; j--)
                (all[j - 1], all[j]) = (all[j], all[j - 1]);
        }
        for (int i = 0; i < all.Count; i++)
            all[i].Fit();
    }

    /// <summary>Makes the canvas as large as the drawing area.</summary>
    void Fit()
    {
        if (Mode == CanvasMode.WorldSpace || !IsRoot)
            return;
        var seer = Seer;
        var screen = seer is null ? new Area(0, 0, Window.Width, Window.Height) : seer.ScreenRect;
        if (screen.Width <= 0 || screen.Height <= 0)
            return;
        // Pixels per canvas unit; without a scaler it is 1. At 2, a screen 1920 wide makes a
        // canvas 960 wide that is then scaled by 2.
        float points = Get<WidgetScaler>()?.ScaleFor(screen.Size) ?? 1;
        if (!(screen.Size / points).Equals(Rect.SizeDelta))
            Rect.SizeDelta = screen.Size / points;
        var share = Rect.Pivot;
        float unit = points;
        // Kept from before the move, because setting the position below also overwrites the depth;
        // SetDepth puts it back.
        float z = Transform.LocalPosition.Z;
        // The pivot goes to the same share of the screen as of the canvas, so that both cover each
        // other: 0.5 on 1920 by 1080 is (960, 540).
        var at = new Vector3(screen.Width * share.X, screen.Height * share.Y);
        if (seer is not null)
        {
            // The screen height spans twice HalfHeight in the world: with HalfHeight 5 and 1000
            // pixels, one pixel is 0.01 units.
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
            // Begins as an empty box at a corner, so that the origin isn't enclosed by mistake.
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
        // Groups and masks are gathered before anything is drawn, so their place among the
        // components doesn't matter. Opacities multiply, 0.5 within 0.5 being 0.25, and siblings
        // aren't affected, as each call has its own value.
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
        // Each graphic is guarded by itself: one that throws is logged, and the rest of the canvas
        // is still drawn.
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
            // What was collected so far, this object's own graphics included, goes out under the
            // old lens; the mask narrows only the children.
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
        // The children must go out before the mask ends; then the old lens returns for the
        // siblings that follow.
        batch.Flush();
        mask.End(batch);
        batch.Begin(in before);
    }

    // --- what lies under a finger

    /// <summary>The topmost graphic at a point that takes touches.</summary>
    internal static WidgetGraphic? Hit(Vector2 point, out Camera? camera)
    {
        // Stays null for a hit on an overlay, which is searched first because it lies over all
        // cameras.
        camera = null;
        for (int i = all.Count - 1; i >= 0; i--)
            if (all[i].IsOverlay && all[i].IsRoot && Hit(all[i].owner, new Vector3(point.X, point.Y)) is { } over)
                return over;
        WidgetCanvas? best = null;
        WidgetGraphic? found = null;
        for (int i = all.Count - 1; i >= 0; i--)
        {
            var canvas = all[i];
            // Passes over canvases whose camera is missing or not running, doesn't show their
            // layer or doesn't cover the point.
            if (
                canvas.IsOverlay
                || !canvas.IsRoot
                || canvas.Seer is not { IsRunning: true } seer
                || !seer.Mask.Has(canvas.owner.Layer)
                || !seer.ScreenRect.Contains(point)
            )
                continue;
            // The camera with the larger depth wins, and at equal depth the canvas with the
            // smaller Z. At equal Z the one found first stays, which is the later in the list.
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
        // A group that doesn't block rays takes its own object and everything below it out of the
        // search.
        for (int i = 0; i < components.Count; i++)
            if (components[i] is WidgetGroup { IsRunning: true, BlocksRays: false })
                return null;
        // The point is moved to the rectangle's own depth, so only its place across the plane
        // counts.
        bool isInside = o.transform is WidgetRect rect && rect.Rect.Contains((Vector2)rect.ToLocal(at with { Z = rect.World.Z }));
        // Children may reach beyond their parent, so they are searched even when the point is
        // outside it, unless a running mask cuts them off there.
        if (isInside || o.Get<WidgetMask>() is not { IsRunning: true })
            for (int i = o.children.Count - 1; i >= 0; i--)
                if (Hit(o.children[i], at) is { } below)
                    return below;
        if (!isInside)
            return null;
        // After the children, which are drawn over it, and from the last component back, since
        // later ones are drawn on top.
        for (int i = components.Count - 1; i >= 0; i--)
            if (components[i] is WidgetGraphic { IsRunning: true, TakesRays: true } graphic)
                return graphic;
        return null;
    }

    /// <summary>World place under a finger, for the canvas that an object belongs to.</summary>
    internal static Vector3 ToWorld(Vector2 point, Camera? camera) =>
        camera == null ? new Vector3(point.X, point.Y) : camera.ScreenToWorld(new Vector3(point.X, point.Y));

    /// <summary>
    /// Gives the middle of a widget on the screen, or null when the object has no widget rectangle
    /// or no running canvas at or above it.
    /// </summary>
    static Vector2? PlaceOf(SceneObject o)
    {
        if (o.transform is not WidgetRect rect)
            return null;
        WidgetCanvas? root = null;
        // Climbs to the very top, so the outermost running canvas decides which camera applies.
        for (var above = o; above is not null; above = above.Parent)
            if (above.Get<WidgetCanvas>() is { IsRunning: true } canvas)
                root = canvas;
        if (root is null)
            return null;
        var middle = rect.ToWorld(new Vector3(rect.Rect.Center.X, rect.Rect.Center.Y));
        // Without a camera the world place of a widget already is its screen place.
        return root.Seer is { } seer ? (Vector2)seer.WorldToScreen(middle) : (Vector2)middle;
    }
}
