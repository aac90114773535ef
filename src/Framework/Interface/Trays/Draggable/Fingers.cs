using System.Globalization;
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

/// <summary>The fingers on the screen, for whoever takes hold of something with one or two.</summary>
public class FingerController : Component
{
    public const int MaxFingerCount = 5;
    readonly List<FingerComponent> _availableFingers = [];
    readonly Queue<FingerComponent> _inactiveFingers = [];
    readonly Dictionary<int, FingerComponent> _activeFingers = [];

    public bool FingerIsAvailable => _availableFingers.Count > 0;

    protected override void OnWake()
    {
        for (int i = 0; i < MaxFingerCount; i++)
        {
            var finger = new SceneObject("Finger" + i.ToString(CultureInfo.InvariantCulture), Owner).Add<FingerComponent>();
            finger.SetCamera(CameraManager.Instance.MainCamera);
            _inactiveFingers.Enqueue(finger);
        }
    }

    protected override void OnFrame() => UpdateFingers();

    public void UpdateFingers()
    {
        foreach (var touch in Inputs.Fingers)
        {
            if (touch.Phase == FingerPhase.Began)
            {
                if (Inputs.FingerCount > MaxFingerCount || _inactiveFingers.Count == 0 || _activeFingers.ContainsKey(touch.Id))
                    continue;
                var finger = _inactiveFingers.Dequeue();
                finger.SetFingerId(touch.Id);
                _availableFingers.Add(finger);
                _activeFingers[touch.Id] = finger;
            }
            else if (touch.Phase is FingerPhase.Ended or FingerPhase.Canceled && _activeFingers.Remove(touch.Id, out var ended))
            {
                ended.OnFingerEnded();
                ended.SetInactive();
                _availableFingers.Remove(ended);
                _inactiveFingers.Enqueue(ended);
            }
        }
    }

    FingerComponent Take(int index)
    {
        var finger = _availableFingers[index];
        _availableFingers.RemoveAt(index);
        finger.Transform.LocalRotation = Quaternion.Identity;
        finger.Transform.LocalScale = Vector3.One;
        return finger;
    }

    public FingerComponent GetAvailableFinger() => Take(_availableFingers.Count - 1);

    public FingerComponent? GetFinger(int fingerId) =>
        _availableFingers.FindLastIndex(f => f.FingerId == fingerId) is >= 0 and var i ? Take(i) : null;

    public void SetFingerAvailable(FingerComponent? finger)
    {
        if (finger == null)
            return;
        finger.SetOnFingerEnded(null);
        if (finger.IsActive && !_availableFingers.Contains(finger))
            _availableFingers.Add(finger);
    }

    protected override void OnDestroyed()
    {
        _availableFingers.Clear();
        _inactiveFingers.Clear();
        _activeFingers.Clear();
    }
}
