/*
 * Copies a camera prefab and holds its camera in a static field, whose background colour can be
 * changed later. Until InitializeBackgroundCamera has been given a prefab, ChangeCameraColor does
 * nothing.
 */
namespace Corvel.QZB;

/// <summary>The camera behind all others: the colour of what nobody draws.</summary>
public static class BackgroundColorCameraManager
{
    static Camera? m_BackgroundColorCamera;

    public static void InitializeBackgroundCamera(SceneObject? cameraPrefab, Color color)
    {
        if (cameraPrefab == null)
            return;
        var made = EngineObject.Copy(cameraPrefab);
        made.Keep();
        m_BackgroundColorCamera = made.GetInChildren<Camera>(true);
        ChangeCameraColor(color);
    }

    public static void ChangeCameraColor(Color color) => m_BackgroundColorCamera.Live?.Background = color;
}
