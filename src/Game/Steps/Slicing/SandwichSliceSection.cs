namespace Corvel.QZB;

/// <summary>A cut through a sandwich: besides its own mark it clips the bread below.</summary>
public class SandwichSliceSection : SliceSection
{
    public Transform? m_InsertionAnchor;

    public Vector2 m_OverlayBottomOffset;
    public Vector2 m_OverlayTopOffset;
    public Vector2 m_SecondOverlayBottomOffset;
    public Vector2 m_SecondOverlayTopOffset;
    Renderer? m_SecondOverlayLayer;

    public Renderer? SecondOverlayLayer
    {
        set => m_SecondOverlayLayer = value;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_InsertionAnchor = null;
    }

    float Of(Vector2 offset) => m_IsHorizontal ? offset.X : offset.Y;

    static void SetBottom(Renderer? layer, float value)
    {
        if (layer?.OwnMaterial is { } material && material.Has(Bottom))
            material.SetFloat(Bottom, value);
    }

    static void SetTop(Renderer? layer, float value)
    {
        if (layer?.OwnMaterial is { } material && material.Has(Top))
            material.SetFloat(Top, value);
    }

    public virtual void ChangeOverlay() => Reset();

    public override void Reset()
    {
        if (m_MinTip == null || m_MaxTip == null)
            return;
        float min = Along(m_MinTip.Position);
        float max = Along(m_MaxTip.Position);
        SetBottom(m_OverlayLayer, min + Of(m_OverlayBottomOffset));
        SetTop(m_OverlayLayer, max + Of(m_OverlayTopOffset));
        if (m_SecondOverlayLayer == null)
            return;
        m_SecondOverlayLayer.Enabled = true;
        SetBottom(m_SecondOverlayLayer, min + Of(m_SecondOverlayBottomOffset));
        SetTop(m_SecondOverlayLayer, max + Of(m_SecondOverlayTopOffset));
    }

    public override void UpdateClipping()
    {
        base.UpdateClipping();
        if (m_SecondOverlayLayer == null || m_CuttingTool == null || m_MinTip == null || m_MaxTip == null)
            return;
        var (knife, min, max) = (m_CuttingTool.Transform.Position, m_MinTip.Position, m_MaxTip.Position);
        SetBottom(m_SecondOverlayLayer, m_IsHorizontal ? knife.X + m_BladeWidth - 10 : min.Y - m_BladeWidth - 100);
        float highest = Along(max) + Of(m_SecondOverlayTopOffset); // beyond it the upper bread lies over the mark
        SetTop(m_SecondOverlayLayer, MathF.Min(highest, m_IsHorizontal ? max.X + m_BladeWidth : knife.Y - m_BladeWidth - 85));
    }

    protected override void AutoCompleteSliceSection()
    {
        base.AutoCompleteSliceSection();
        SetTop(m_SecondOverlayLayer, -NoLimit);
    }
}
