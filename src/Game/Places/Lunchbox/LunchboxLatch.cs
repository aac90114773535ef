namespace Corvel.QZB;

/// <summary>The latch of the open box. In each shape it lies elsewhere than that of the shut box, with which it changes places.</summary>
public class LunchboxLatch : Component
{
    [Authored]
    Transform? _ofShutBox;

    Vector3? _own;

    /// <summary>From 0, its own place, to 1, that of the shut box's latch.</summary>
    public float Shift
    {
        get;
        set
        {
            field = value;
            if (_ofShutBox == null || Transform.Parent is not { } box)
                return;
            _own ??= Transform.LocalPosition;
            Transform.LocalPosition = Vector3.Lerp(_own.Value, box.ToLocal(_ofShutBox.Position), value).WithZ(Transform.LocalPosition.Z);
        }
    }
}
