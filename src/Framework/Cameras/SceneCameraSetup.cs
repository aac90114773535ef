/*
 * Chooses between two orthographic sizes by view key and passes the choice to the camera manager.
 * RefreshCamerasForScene does so only if safe areas are respected and the window differs from the
 * minimum ratio.
 */
namespace Corvel.Cameras;

/// <summary>How much of the world certain views show.</summary>
public sealed class SceneCameraSetup : DataAsset
{
    [Authored]
    bool _respectSafeAreas = true;

    [Authored]
    float _defaultCameraOrthographicSize = 384;

    [Authored]
    float _minSupportAspectRatio = 1.3333334f;

    [Authored]
    float _orthographicSize = 320;

    [Authored]
    List<string> _sceneKeys = [];

    public static SceneCameraSetup? GetCameraSetup() => Assets.ByPath<SceneCameraSetup>("Prefabs/Cameras/SceneCameraSetup");

    public bool ContainsKeyForScene(string viewKey) => _sceneKeys.Contains(viewKey);

    /// <summary>
    /// With the default ratio, a 1024 by 768 window matches exactly and nothing is applied; a wider
    /// or a narrower one passes.
    /// </summary>
    public bool ShouldApplyCameraChanges() =>
        _respectSafeAreas && MathF.Abs(Window.Width / (float)Window.Height - _minSupportAspectRatio) > float.Epsilon;

    /// <summary>
    /// Applies the size without asking ShouldApplyCameraChanges.
    /// </summary>
    public void ReloadDefaults() => CameraManager.Instance.ChangeOrthographicSize(_defaultCameraOrthographicSize);

    public void RefreshCamerasForScene(string viewKey)
    {
        if (!ShouldApplyCameraChanges())
            return;
        if (ContainsKeyForScene(viewKey))
            CameraManager.Instance.ChangeOrthographicSize(_orthographicSize);
        else
            ReloadDefaults();
    }
}
