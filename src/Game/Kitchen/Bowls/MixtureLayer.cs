/*
 * Wraps a renderer's material as one Tint, which bowl contents set and from which Paint derives
 * the shader colours. The tint found on waking is kept for ResetTint, and Rotate turns the picture
 * by its own scale.
 */
using Corvel.Colors;

namespace Corvel.QZB;

/// <summary>One tinted picture of what is in a bowl; turns with the spoon.</summary>
public class MixtureLayer : Component
{
    static readonly int s_color = Shaders.Property("_Color");
    static readonly int s_base = Shaders.Property("_BaseColor");
    static readonly int s_highlight = Shaders.Property("_HighlightColor");
    static readonly int s_outline = Shaders.Property("_OutlineColor");
    const float ToneDifference = 0.2f;

    public bool m_CanTintChange = true;
    /// <summary>
    /// ScalableMixture lightens the mix colour by a positive amount and darkens it by a negative
    /// one.
    /// </summary>
    public float m_LightnessAmount;
    public string m_ID = "";
    public float m_RotationScale = 1;
    protected Renderer? m_Renderer;
    protected Color m_InitialTint = Color.White;

    /// <summary>
    /// Fetched on demand, so a layer can be tinted before it has woken.
    /// </summary>
    internal Renderer? Painter => m_Renderer ??= Get<Renderer>();

    public Color Tint
    {
        // A material without _BaseColor reads as white.
        get => Painter?.SharedMaterial is { } material && material.Has(s_base) ? material.GetColor(s_base) : Color.White;
        set => Paint(Painter, value);
    }

    /// <summary>Gives a drawing its three tones, or its one colour.</summary>
    public static void Paint(Renderer? painter, Color value)
    {
        if (painter == null || painter.OwnMaterial is not { } material)
            return;
        if (material.Has(s_base))
        {
            // The tones are in the other three properties, so this one stays white and carries
            // only the alpha.
            material.SetColor(s_color, Color.White.WithAlpha(value.A));
            material.SetColor(s_base, value);
            material.SetColor(s_highlight, value.Lighten(ToneDifference));
            material.SetColor(s_outline, value.Darken(ToneDifference));
        }
        else if (material.Has(s_color))
            material.SetColor(s_color, value);
    }

    protected override void OnWake() => (m_Renderer, m_InitialTint) = (Get<Renderer>(), Tint);

    public void Rotate(float angle) => Transform.LocalAngle += m_RotationScale * angle;

    public void ResetTint() => Tint = m_InitialTint;

    public void Reset() => ResetTint();
}
