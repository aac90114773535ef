/*
 * Lays out the text on a straight line as long as the wanted arc, then bends the finished mesh.
 */
namespace Corvel.UI;

/// <summary>A text that runs around a circle; its foot lies on it.</summary>
public class CUICurvedText : CUIText
{
    public float radius = 0.5f;
    public float wrapAngle = 360;
    public float scaleFactor = 100;
    float _radius = -1;
    float _scaleFactor = -1;
    /// <summary>
    /// Cached for the radius and scale beside it; with 0.5 and 100 it is about 314.16.
    /// </summary>
    float _circumference = -1;

    public float Circumference
    {
        get
        {
            if (radius != _radius || scaleFactor != _scaleFactor)
            {
                _radius = radius;
                _scaleFactor = scaleFactor;
                _circumference = radius * MathF.Tau * scaleFactor;
            }
            return _circumference;
        }
    }

    protected override void OnFrame() => Rect.SetSize(0, Circumference * wrapAngle / 360);

    protected override bool ShapesMesh => true;

    protected override void OnMesh(Span<Vertex> corners)
    {
        float r = radius * scaleFactor;
        // Radians per unit of width, so Circumference must not be zero. With r = 50, a corner at
        // (78.54, 0) turns by a quarter and lands at (50, -50), while (0, 0) stays in place.
        float around = MathF.Tau / Circumference;
        foreach (ref var corner in corners)
        {
            var (sin, cos) = MathF.SinCos(corner.X * around);
            corner.X = (r + corner.Y) * sin;
            corner.Y = (r + corner.Y) * cos - r;
        }
    }
}
