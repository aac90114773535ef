using Corvel.Gameplay.Drawing;

namespace Corvel.QZB;

/// <summary>The slush mixture paints its stream here, wherever the brush target is.</summary>
public class SlushCanvas : Canvas
{
    static readonly int s_top = Shaders.Property("_PositionTop");

    public FlatCollider? m_Collider2D;
    Vector3 m_TexturePosition;

    public Vector2 ToTexturePosition(Vector2 target, out bool inside)
    {
        inside = false;
        if (Renderer == null || Picture is not { } picture || m_Collider2D == null || !m_Collider2D.Contains((Vector3)target))
            return default;
        inside = true;
        var bounds = Renderer.Bounds;
        var scale = Renderer.SharedMaterial?.MainScale ?? Vector2.One;
        m_TexturePosition = new Vector3(
            MathF.Floor(Share(target.X, bounds.Min.X, bounds.Max.X) * picture.Width * scale.X),
            MathF.Floor(Share(target.Y, bounds.Min.Y, bounds.Max.Y) * picture.Height * scale.Y)
        );
        return (Vector2)m_TexturePosition;
    }

    static float Share(float at, float from, float to) => to > from ? Numbers.Clamp01((at - from) / (to - from)) : 0;

    public void SetClippingTopPosition(float top)
    {
        if (Renderer != null && Renderer.OwnMaterial is { } look && look.Has(s_top))
            look.SetFloat(s_top, top);
    }
}
