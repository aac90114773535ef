/*
 * Puts its camera one above the largest managed depth at the moment it is enabled; later
 * registrations don't move it.
 */
namespace Corvel.Cameras;

/// <summary>Draws after all managed cameras.</summary>
public sealed class DepthModifier : Component
{
    [Authored]
    Camera? _camera;

    protected override void OnEnabled()
    {
        if (CameraManager.Instance.LargestDepth is { } depth && (_camera ??= Get<Camera>()) is { } camera)
            camera.Depth = depth + 1;
    }
}
