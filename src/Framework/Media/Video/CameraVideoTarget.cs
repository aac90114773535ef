/*
 * Puts a film on the far or near plane of a camera; the player reads plane, camera and alpha from
 * here when it is configured.
 */
using Corvel.Cameras;

namespace Corvel.Video;

public sealed class CameraVideoTarget : VideoTarget
{
    public enum CameraPlane
    {
        FarClip,
        NearClip,
    }

    [Authored]
    Camera? _camera;

    [Authored]
    float _cameraAlpha = 1;

    [Authored]
    CameraPlane _cameraPlane;

    public override FilmPicture RenderMode => _cameraPlane == CameraPlane.FarClip ? FilmPicture.FarPlane : FilmPicture.NearPlane;
    /// <summary>
    /// The manager's camera goes before the authored one, which serves only while there is no
    /// manager.
    /// </summary>
    public Camera? TargetCamera => CameraManager.IsInstanceNull ? _camera : CameraManager.Instance.GUICamera;
    public float TargetCameraAlpha => _cameraAlpha;

    /// <summary>
    /// An authored camera of size 5 is reported as 10 by 5, no camera as zero.
    /// </summary>
    public override Vector2 GetTargetSize() =>
        _camera == null ? default : new Vector2(2 * _camera.OrthographicSize, _camera.OrthographicSize);

    public override void SetScaledSize(Vector2 size) => _camera.Live?.OrthographicSize = size.Y;
}
