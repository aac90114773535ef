/*
 * Draws a ratio as a point on the line between two anchors. Setting CompletionRatio stores the
 * value and calls Draw, which reads the anchors' world places anew, so a meter that has moved is
 * right again at the next set.
 */
namespace Corvel.QZB;

/// <summary>Shows how far it is: a fill that grows and a needle that wanders.</summary>
public class PushButtonApplianceToolMeter : Component
{
    public enum eOrientation
    {
        HORIZONTAL,
        VERTICAL,
    }

    public const string ClipShaderBottomPropertyName = "_PositionBottom";
    public const string ClipShaderTopPropertyName = "_PositionTop";
    static readonly int s_bottom = Shaders.Property(ClipShaderBottomPropertyName);
    static readonly int s_top = Shaders.Property(ClipShaderTopPropertyName);

    public eOrientation m_Orientation = eOrientation.VERTICAL;
    public MeshPainter? m_FillRenderer;
    public Transform? m_Needle;
    public Transform? m_MaxAnchor;
    public Transform? m_MinAnchor;
    float _completionRatio;

    public float CompletionRatio
    {
        set
        {
            _completionRatio = value;
            Draw();
        }
    }

    public void Reset() => CompletionRatio = 0;

    /// <summary>
    /// World coordinate along the chosen axis. A missing anchor counts as 0 and is logged at each
    /// drawing.
    /// </summary>
    float PlaceOf(Transform? anchor, string name)
    {
        if (anchor != null)
            return m_Orientation == eOrientation.HORIZONTAL ? anchor.Position.X : anchor.Position.Y;
        Log.Warning(name + " is null.");
        return 0;
    }

    void Draw()
    {
        float from = PlaceOf(m_MinAnchor, nameof(m_MinAnchor));
        // With the anchors at 2 and 6, a ratio of 0.25 gives 3. The ratio is not clamped here.
        float to = from + _completionRatio * (PlaceOf(m_MaxAnchor, nameof(m_MaxAnchor)) - from);
        // The fill is cut by its shader, so a material lacking either property is left alone.
        if (m_FillRenderer != null && m_FillRenderer.OwnMaterial is { } fill && fill.Has(s_bottom) && fill.Has(s_top))
        {
            fill.SetFloat(s_bottom, from);
            fill.SetFloat(s_top, to);
        }
        if (m_Needle != null)
            m_Needle.Position = m_Orientation == eOrientation.HORIZONTAL ? m_Needle.Position.WithX(to) : m_Needle.Position.WithY(to);
    }
}
