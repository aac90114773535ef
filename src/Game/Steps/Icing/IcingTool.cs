namespace Corvel.QZB;

public class IcingTool : RevealingTool
{
    public enum eIcingTool
    {
        IcingBag,
        IcingPen,
        SyrupBottle,
    }

    public eIcingTool m_IcingTool;
    protected Color m_BrushColor;

    public Color BrushColor => m_BrushColor;

    public virtual void SetBrushColor(Color color, bool isSwapProgressive) => m_BrushColor = color;
}
