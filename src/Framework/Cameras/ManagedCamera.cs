namespace Corvel.Cameras;

/// <summary>Registers a scene's camera by name.</summary>
public sealed class ManagedCamera : Component
{
    [Authored]
    public string CameraName = "";

    [Authored]
    Camera? _camera;

    bool _isRegistered;

    protected override void OnWake()
    {
        if ((_camera ??= Get<Camera>()) is not { } camera)
            return;
        _isRegistered = !CameraManager.Instance.RegisteredKeys.Contains(CameraName); // else the name stays with another one
        CameraManager.Instance.RegisterCamera(CameraName, camera, true);
    }

    protected override void OnDestroyed()
    {
        if (_isRegistered && !CameraManager.IsInstanceNull)
            CameraManager.Instance.UnregisterCamera(CameraName);
    }
}
