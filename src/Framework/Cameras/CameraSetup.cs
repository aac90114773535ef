/*
 * Adds the camera to the touch manager on start, if asked to, and takes it out again on
 * destruction.
 */
using Corvel.TouchInput;

namespace Corvel.Cameras;

/// <summary>Lets fingers through a camera.</summary>
public sealed class CameraSetup : Component
{
    [Authored]
    public bool AddToTouchManager;

    Camera? _camera;

    protected override void OnStart()
    {
        if (AddToTouchManager && (_camera = Get<Camera>()) is { } camera)
            TouchManager.Instance.AddCamera(camera);
    }

    protected override void OnDestroyed()
    {
        // Set only when OnStart found a camera to add, so nothing is removed otherwise.
        if (_camera is not null)
            TouchManager.Present?.RemoveCamera(_camera);
    }
}
