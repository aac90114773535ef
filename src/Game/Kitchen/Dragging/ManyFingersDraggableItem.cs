namespace Corvel.QZB;

/// <summary>One of several that are taken together or by turns.</summary>
public abstract class ManyFingersDraggableItem : DraggableItem
{
    FlatBox? _draggableCollider;

    public FlatBox? DraggableCollider => _draggableCollider ??= IsDestroyed ? null : Get<FlatBox>();

    public void EnableTouchComponent() => DraggableCollider?.Enabled = true;

    public void DisableTouchComponent() => DraggableCollider?.Enabled = false;
}
