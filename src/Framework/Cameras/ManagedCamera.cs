/*
 * Enters a camera in the camera manager under its name for as long as the component lives.
 */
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
        if ((_camera ??= Get<Camera>()) is { } camera)
            _isRegistered = CameraManager.Instance.RegisterCamera(CameraName, camera, true);
    }

    protected override void OnDestroyed()
    {
        // After a refused registration, the name may belong to another camera, whose entry must
        // stay.
        if (_isRegistered)
            CameraManager.Present?.UnregisterCamera(CameraName);
    }
}
