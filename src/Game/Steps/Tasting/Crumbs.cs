/*
 * Tints and fires up to three particle systems, picked at random from those assigned. Explode
 * fills a list with the free indexes and removes each pick from it, so no slot is used twice in
 * one call. With two systems assigned, the list runs dry after two rounds and the loop ends early.
 */
using Corvel.Colors;

namespace Corvel.QZB;

/// <summary>A few crumbs for each bite.</summary>
public class Crumbs : Component
{
    const int Kinds = 3;
    const int OfEachKind = 3;
    const float Shade = 0.2f;
    static readonly int s_base = Shaders.Property("_BaseColor");
    static readonly int s_highlight = Shaders.Property("_HighlightColor");
    static readonly int s_outline = Shaders.Property("_OutlineColor");

    public Particles[] m_Particles = [];
    public List<Color> m_Colors = [];
    readonly List<int> m_AvailableIndexes = [];

    public void Explode() => Explode(m_Colors);

    public void Explode(IReadOnlyList<Color>? colors)
    {
        m_AvailableIndexes.Clear();
        for (int i = 0; i < m_Particles.Length; i++)
            m_AvailableIndexes.Add(i);
        for (int i = 0; i < Kinds && m_AvailableIndexes.Count > 0; i++)
        {
            int pick = Random.Range(0, m_AvailableIndexes.Count);
            var particles = m_Particles[m_AvailableIndexes[pick]];
            m_AvailableIndexes.RemoveAt(pick);
            // Drawn anew for each system, so two may share a colour; a null or empty list gives
            // white.
            var color = colors is { Count: > 0 } ? colors[Random.Range(0, colors.Count)] : Color.White;
            if (particles.OwnMaterial is { } material && material.Has(s_base))
            {
                // Only the alpha of the old tint is kept; the hue goes into the shader properties
                // set below.
                material.Color = Color.White.WithAlpha(material.Color.A);
                material.SetColor(s_base, color);
                material.SetColor(s_highlight, color.Lighten(Shade));
                material.SetColor(s_outline, color.Darken(Shade));
            }
            else
                particles.Color = color;
            particles.Emit(OfEachKind);
        }
    }
}
