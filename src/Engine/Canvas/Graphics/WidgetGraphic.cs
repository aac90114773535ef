/*
 * Draws a canvas element in its authored colour times a running tint, and lets subclasses reshape
 * the corners. FadeColour sets up a fade and enters the graphic in a shared static list;
 * Layout.Advance runs AdvanceFades over that list, which moves the tints and drops what has
 * finished. Draw works out the final colour, has the subclass write corners through Write, and
 * passes them to OnMesh when ShapesMesh is on.
 */
namespace Corvel.Engine;

/// <summary>Something that a canvas shows.</summary>
[Needs(typeof(WidgetRect))]
public abstract class WidgetGraphic : Component
{
    static readonly List<WidgetGraphic> fading = [];

    Color tint = Color.White;
    Color from;
    Color to;
    float passed;
    float seconds;
    bool isUnscaled;
    bool isFading;

    public Color Color = Color.White;
    public Material? Material;

    /// <summary>When off, fingers reach what lies behind.</summary>
    public bool TakesRays = true;

    static WidgetGraphic() => Statics.OnReset(fading.Clear);

    public WidgetRect Rect => (WidgetRect)Transform;

    /// <summary>Fades the drawn colour; the authored one stays. 0 seconds is at once.</summary>
    public void FadeColour(Color colour, float seconds, bool withAlpha = true, bool unscaled = true)
    {
        // Keeps the alpha the tint has at this moment, even halfway through another fade.
        if (!withAlpha)
            colour = colour.WithAlpha(tint.A);
        // Starting from the present tint lets a new fade take over a running one without a jump.
        from = tint;
        to = colour;
        passed = 0;
        this.seconds = seconds;
        isUnscaled = unscaled;
        // Only a positive duration stays in the list, because AdvanceFades divides by it.
        if (seconds <= 0 || !IsRunning)
            tint = to;
        else if (!isFading)
            fading.Add(this);
        isFading = seconds > 0 && IsRunning;
        if (!isFading)
            fading.Remove(this);
    }

    protected internal override void OnDisabled()
    {
        if (!isFading)
            return;
        isFading = false;
        // Jumps to the end colour, so that the graphic doesn't come back half faded.
        tint = to;
        fading.Remove(this);
    }

    internal static void AdvanceFades()
    {
        // Backwards, because RemoveAt then shifts only entries that were already handled.
        for (int i = fading.Count - 1; i >= 0; i--)
        {
            var g = fading[i];
            g.passed += g.isUnscaled ? Time.UnscaledDelta : Time.Delta;
            g.tint = Color.Lerp(g.from, g.to, g.passed / g.seconds);
            if (g.passed < g.seconds)
                continue;
            g.isFading = false;
            fading.RemoveAt(i);
        }
    }

    internal void Draw(Batch batch, float opacity)
    {
        var drawn = Color * tint;
        drawn.A *= opacity;
        if (drawn.A <= 0)
            return;
        if (!ShapesMesh)
        {
            Write(batch, drawn);
            return;
        }
        // Mark comes before Write and Marked after it, so the span holds just the corners of this
        // graphic.
        batch.Mark();
        Write(batch, drawn);
        var corners = batch.Marked;
        if (corners.Length == 0)
            return;
        var world = Rect.World;
        Place(corners, world.Inverse);
        try
        {
            OnMesh(corners);
        }
        finally
        {
            // In a finally block, because WidgetCanvas.Draw logs an exception and goes on: without
            // it the corners would stay in local space.
            Place(corners, in world);
        }
    }

    static void Place(Span<Vertex> corners, in Affine to)
    {
        foreach (ref var corner in corners)
        {
            var at = to.Point(new Vector3(corner.X, corner.Y, to.Z));
            corner.X = at.X;
            corner.Y = at.Y;
        }
    }

    /// <summary>On: <see cref="OnMesh"/> is called whenever this is drawn.</summary>
    protected virtual bool ShapesMesh => false;

    /// <summary>May move the finished corners, in the rectangle's own space. Four make a quad: bottom left, bottom right, top left, top right.</summary>
    protected virtual void OnMesh(Span<Vertex> corners) { }

    private protected abstract void Write(Batch batch, Color drawn);
}
