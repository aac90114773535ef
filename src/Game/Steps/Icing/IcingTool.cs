namespace Corvel.QZB;

/// <summary>Lets icing out where the finger goes.</summary>
public class IcingTool : RevealingTool
{
    public enum eIcingTool
    {
        IcingBag,
        IcingPen,
        SyrupBottle,
    }

    public eIcingTool m_IcingTool;

    /// <summary>Shows the colour of what comes out.</summary>
    public CorvelSprite? m_Filling;
    protected Color m_BrushColor;

    public Color BrushColor => m_BrushColor;

    public virtual void SetBrushColor(Color color, bool isSwapProgressive)
    {
        m_BrushColor = color;
        m_Filling.Live?.Color = color.WithAlpha(1);
    }
}
