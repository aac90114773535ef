using Corvel.Cameras;

namespace Corvel.UI;

/// <summary>Shows the canvas beside it through one of the two cameras that stay.</summary>
public class CUICanvasSetup : Component
{
    [Authored]
    CameraTypes _cameraToAttachTo;

    protected override void OnEnabled()
    {
        if (Get<WidgetCanvas>() is not { } canvas)
            return;
        canvas.Mode = CanvasMode.ScreenSpaceCamera;
        canvas.Camera = _cameraToAttachTo == CameraTypes.GUI ? CameraManager.Instance.GUICamera : CameraManager.Instance.MainCamera;
    }
}
