using Corvel.Cameras;

namespace Corvel.UI.Scrollers.Draggable;

/// <summary>A point of the scene that follows one finger.</summary>
public class FingerComponent : Component
{
    public delegate void OnFingerEndedDelegate();
    const float LeastMove = 0.001f;
    const float SamePlace = 1e-10f;
    const float NoWay = 1e-5f;

    Camera? _camera;
    OnFingerEndedDelegate? _onFingerEndedDelegate;
    public int FingerId = -1;

    /// <summary>The frame in which the finger came down.</summary>
    internal int Since;

    public Vector3 LastPosition { get; private set; }
    public Vector3 Position => Transform.Position;
    public Vector3 DeltaPosition => Position - LastPosition;
    public bool IsActive => FingerId != -1;

    protected override void OnStart() => LastPosition = Position;

    protected override void OnFrame()
    {
        LastPosition = Position;
        if (_camera == null)
            _camera = CameraManager.Instance.MainCamera;
        SetPosition();
    }

    public void SetCamera(Camera? camera) => _camera = camera;

    public void SetFingerId(int fingerId)
    {
        if (fingerId >= 0)
            FingerId = fingerId;
    }

    public void SetPosition()
    {
        if (!IsActive || _camera == null)
            return;
        foreach (var finger in Inputs.Fingers)
            if (finger.Id == FingerId)
                Transform.Position = _camera.ScreenToWorld(
                    new Vector3(finger.Position.X, finger.Position.Y, _camera.WorldToScreen(Position).Z)
                );
    }

    public void InitPosition()
    {
        SetPosition();
        LastPosition = Position;
    }

    public void SetInactive()
    {
        _onFingerEndedDelegate = null;
        FingerId = -1;
    }

    public void SetOnFingerEnded(OnFingerEndedDelegate? callback) => _onFingerEndedDelegate = callback;

    public void OnFingerEnded() => _onFingerEndedDelegate?.Invoke();

    public bool IsMoving(bool useThreshold) =>
        DeltaPosition is var d && (useThreshold ? d.Length > LeastMove : Vector3.Dot(d, d) >= SamePlace);

    public bool IsMovingInSameDirection(FingerComponent other) => Vector3.Dot(Way(DeltaPosition), Way(other.DeltaPosition)) >= 0;

    static Vector3 Way(Vector3 v) => v.Length > NoWay ? v.Normalized : default;
}
