namespace Corvel.QZB;

/// <summary>The heap on top of the slush, in the colour that falls on it.</summary>
public class SlushHeap : SlushTopController
{
    [Authored]
    CorvelSprite? _heap;

    public override void UpdateLiquidRatio(float liquidRatio, Color currentColor)
    {
        if (currentColor == m_CurrentPourColor || _heap == null)
            return;
        m_CurrentPourColor = currentColor;
        MixtureLayer.Paint(_heap.Get<Renderer>(), currentColor);
    }
}
