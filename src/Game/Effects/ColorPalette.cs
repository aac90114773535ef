/*
 * Holds a tint's three colours in parts from 0 to 1 and tells whether two palettes match in base
 * and outline. Colours given in bytes are scaled down by the constructor.
 */
namespace Corvel.QZB;

/// <summary>The three colours of a tinted drawing.</summary>
public class ColorPalette
{
    /// <summary>
    /// A squared distance, so colours match when they lie less than about 0.00001 apart.
    /// </summary>
    const float SameColor = 9.9999994e-11f;

    public Color m_ColourHighlight = Color.White;
    public Color m_ColourBase = new(0.5f, 0.5f, 0.5f);
    public Color m_ColourOutline = Color.Black;

    public ColorPalette() { }

    public ColorPalette(Color highlightColor, Color baseColor, Color outlineColor, bool normalizeValues)
    {
        // A byte of 51 becomes 0.2. Alpha is scaled too, so an opaque colour in bytes needs 255
        // there.
        float scale = normalizeValues ? 1 / 255f : 1;
        m_ColourHighlight = highlightColor * scale;
        m_ColourBase = baseColor * scale;
        m_ColourOutline = outlineColor * scale;
    }

    /// <summary>Of a colour given in bytes.</summary>
    public ColorPalette(Color color)
        : this(new Color(255, 255, 255, 255), color, new Color(0, 0, 0, 255), true) { }

    public bool Equals(ColorPalette? otherPalette) =>
        otherPalette is not null
        && AreSame(m_ColourBase, otherPalette.m_ColourBase)
        && AreSame(m_ColourOutline, otherPalette.m_ColourOutline);

    static bool AreSame(Color a, Color b)
    {
        var d = a - b;
        return d.R * d.R + d.G * d.G + d.B * d.B + d.A * d.A < SameColor;
    }
}
