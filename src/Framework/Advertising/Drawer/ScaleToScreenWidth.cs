using Corvel.Cameras;

namespace Corvel.CorvelNetwork;

/// <summary>Makes a thing that is one unit wide as wide as the screen.</summary>
public sealed class ScaleToScreenWidth : Component
{
    protected override void OnWake()
    {
        if (CameraManager.Present?.GUICamera is not { } camera)
        {
            Log.Error("GUICamera not found");
            return;
        }
        float width = 2 * camera.OrthographicSize / Window.Height * Window.Width;
        Transform.LocalScale = Transform.LocalScale with { X = width };
    }
}
