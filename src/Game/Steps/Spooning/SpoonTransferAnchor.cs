namespace Corvel.QZB;

/// <summary>A cup or compartment that takes one spoonful.</summary>
public class SpoonTransferAnchor : Component
{
    public BoxShape? m_DraggingZone;
    public Transform? m_TransferAnchor;
    public Transform? m_BottomAnchor;

    public bool IsEmpty => m_DraggingZone is { IsDestroyed: false, Enabled: true };

    public virtual bool IsToolInDraggingZone(Vector3 toolPosition) => IsEmpty && DropZones.IsIn(m_DraggingZone!.Bounds, toolPosition);

    /// <summary>From now on it counts as filled.</summary>
    public virtual void OnDraggingZoneReached() => m_DraggingZone.Live?.Enabled = false;

    public virtual void OnTransferStarted() { }

    public virtual void OnTransferCompleted() { }

    /// <summary>Empty again, for a child who comes back.</summary>
    public virtual void Reset() => m_DraggingZone.Live?.Enabled = true;
}
