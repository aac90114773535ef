namespace Corvel.QZB;

/// <summary>A paper cup; the hole it lands in takes no other.</summary>
public class MuffinCupDraggableItem : ManyFingersDraggableItem
{
    public bool m_HandleMultiTouch;
    bool m_NeedReset = true;
    FlatBox? _landedInCollider;

    public FlatBox? CupHole => _landedInCollider;

    public void Enable() => EnableTouchComponent();

    public void Disable() => DisableTouchComponent();

    protected override void OnStart()
    {
        base.OnStart();
        m_TouchableComponent!.TouchHandler.HandleMultipleTouch = m_HandleMultiTouch;
    }

    public override void ResetInitialPosition()
    {
        if (!m_NeedReset)
            return;
        m_NeedReset = false;
        base.ResetInitialPosition();
    }

    protected override void OnItemDropInsideZone()
    {
        if (GetInsideZoneCollider() is not { } hole)
            return;
        _landedInCollider = hole;
        hole.Enabled = false;
        NotifyObservers(eState.DRAG_ENDED_INSIDE_ZONE);
    }
}
