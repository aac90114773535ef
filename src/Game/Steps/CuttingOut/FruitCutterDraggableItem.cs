/*
 * Holds the tool to its starting X and lets it follow the finger in height, between the first
 * target zone and the starting height. The start is taken at the first touch or an earlier reset,
 * and stays until m_NeedReset is set again.
 */
namespace Corvel.QZB;

/// <summary>Slides up and down only.</summary>
public class FruitCutterDraggableItem : DraggableItem
{
    public LineHintAnimation? m_Hint;
    public bool m_NeedReset = true;

    public override void ResetInitialPosition()
    {
        if (!m_NeedReset)
            return;
        (m_NeedReset, m_InitialPosition) = (false, Transform.LocalPosition);
        m_Hint.Live?.ShowWhile(() => m_AllowDragging);
    }

    public override bool OnTouchBegan(TouchEvent evt)
    {
        ResetInitialPosition();
        return base.OnTouchBegan(evt);
    }

    /// <summary>
    /// With the zone at Y 1 and the start at Y 5, a finger at 7 gives 5 and one at 0 gives 1.
    /// </summary>
    protected override Vector3 PlaceFor(Vector3 finger) =>
        m_TargetZones.Count == 0
            ? Transform.Position
            : new Vector3(m_InitialPosition.X, Numbers.Clamp(finger.Y, m_TargetZones[0].Transform.Position.Y, m_InitialPosition.Y));
}
