/*
 * Limits drawing to a rectangle, or to the shape of an image. Narrow turns the rectangle's corners
 * into a smaller Lens. For an image mask, Begin draws the image into shape and returns a Lens that
 * leads into below; End then draws below with the material cut at the place Begin was given. The
 * widgets must be drawn between the two calls, because isCutting and seen carry over from Begin to
 * End.
 */
namespace Corvel.Engine;

/// <summary>Nothing below it shows outside its rectangle, nor takes a finger there.</summary>
public class WidgetMask : Component
{
    static readonly int maskTexture = Shaders.Property("_MaskTex");

    TargetTexture? shape;
    TargetTexture? below;
    Material? cut;
    Lens seen;
    bool isCutting;

    /// <summary>The mask is the image on the same object, not the rectangle. This costs two pictures of its size.</summary>
    public bool ByImage;

    protected internal override void OnDisabled() => Release();

    void Release()
    {
        DestroyNow(shape);
        DestroyNow(below);
        DestroyNow(cut);
        shape = null;
        below = null;
        cut = null;
    }

    /// <summary>Where the widgets below are drawn.</summary>
    internal Lens Begin(Batch batch, in Lens part)
    {
        // Decided once here and kept for End, so both calls agree even if ByImage changes in
        // between.
        isCutting = ByImage && Get<WidgetImage>() is { IsRunning: true };
        if (!isCutting)
            return part;
        seen = part;
        int wide = part.Pixels.Width;
        int tall = part.Pixels.Height;
        // Both textures match the part's pixel size, so a changed size rebuilds them and the
        // material that refers to them; otherwise they are reused from call to call.
        if (shape is null || shape.PixelWidth != wide || shape.PixelHeight != tall)
        {
            Release();
            (shape, below) = (new TargetTexture(wide, tall) { Name = "Mask" }, new TargetTexture(wide, tall) { Name = "Masked" });
            cut = new Material(Shaders.ByName("Corvel Studios/Masked Picture")!) { MainTexture = below };
            cut.SetTexture(maskTexture, shape);
        }
        // The textures hold just this part, so the pixels start at 0, 0 while the mapping stays
        // the same.
        var own = part with { Pixels = new AreaInt(0, 0, wide, tall), Target = shape.Target };
        Graphics.Device.Clear(shape.Target, default, Color.Clear);
        Graphics.Device.Clear(below!.Target, default, Color.Clear);
        batch.Begin(in own);
        Get<WidgetImage>()!.Draw(batch, 1);
        // The image must be in shape before the returned Lens turns drawing to below.
        batch.Flush();
        return own with { Target = below.Target };
    }

    internal unsafe void End(Batch batch)
    {
        // The material is gone if the mask was disabled after Begin; then there is nothing to draw
        // back.
        if (!isCutting || cut is null)
            return;
        // Maps 0..1 onto -1..1, so the unit square filled below covers exactly the pixels in seen.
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
        // Starts inside out, so the first corner replaces all four bounds and no corners at all
        // give false.
        float left = 1;
        float right = -1;
        float low = 1;
        float high = -1;
        foreach (var c in corners)
        {
            // Clamping makes a rectangle wholly outside collapse to no width or height, which
            // returns false below. A turned rectangle yields its upright bounds.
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
        // Scale and middle come from the rounded pixels, so content keeps its place. With 200
        // pixels and bounds 0 to 1, x0 is 100 and x1 is 200; wide is 2, midX is 0.5, and 0 maps to
        // -1 while 1 stays 1.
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
