/*
 * Puts the blade straight at the ratio the finger has reached, without a speed limit, and reports
 * CuttingStopped whenever the finger lifts.
 */
namespace Corvel.QZB;

/// <summary>Is where the finger asks for, at once.</summary>
public class FineKnife : CuttingTool
{
    protected override void OnToolTouchMoved()
    {
        base.OnToolTouchMoved();
        if (!IsMovingTowardsTarget(Finger))
            return;
        SetTargetRatio(Finger);
        // False if the finger gained nothing beyond where the blade already is.
        if (m_IsSlicing)
            MoveTowardsTarget(m_CurrentTargetRatio);
    }

    protected override void OnToolTouchEnded()
    {
        base.OnToolTouchEnded();
        NotifyObservers(eCuttingEvents.CuttingStopped);
    }
}
