namespace Corvel.QZB;

/// <summary>Left alone for a moment, it goes back to where it waited and no longer hides what was painted.</summary>
public class IcingTool : RevealingTool
{
    const float TimeBetweenStrokes = 0.5f;
    const float HomeTime = 0.3f;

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

    public override void OnTouchEnded(TouchEvent evt)
    {
        base.OnTouchEnded(evt);
        if (m_ToolVisual != null && !MarkedAsHiding)
            WayHome = Tweens.MoveLocally(m_ToolVisual, Home, HomeTime).Delay(TimeBetweenStrokes).Ease(Ease.InOutQuad);
    }
}
