using System.Globalization;
using Corvel.Cameras;

namespace Corvel.UI.Scrollers.Draggable;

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
                if (_activeFingers.TryGetValue(touch.Id, out var known))
                {
                    if (known.Since == Time.FrameCount)
                        continue;
                    End(touch.Id, known); // it lifted while nobody looked
                }
                if (Inputs.FingerCount > MaxFingerCount || _inactiveFingers.Count == 0)
                    continue;
                var finger = _inactiveFingers.Dequeue();
                finger.SetFingerId(touch.Id);
                finger.Since = Time.FrameCount;
                _availableFingers.Add(finger);
                _activeFingers[touch.Id] = finger;
            }
            else if (touch.Phase is FingerPhase.Ended or FingerPhase.Canceled && _activeFingers.TryGetValue(touch.Id, out var ended))
                End(touch.Id, ended);
        }
    }

    void End(int id, FingerComponent finger)
    {
        _activeFingers.Remove(id);
        finger.OnFingerEnded();
        finger.SetInactive();
        _availableFingers.Remove(finger);
        _inactiveFingers.Enqueue(finger);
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
