using System.Collections;
using Corvel.Cameras;

namespace Corvel.Flow.LoadingScreens;

/// <summary>What the window has shown, taken as a picture and hung up again before what comes next.</summary>
static class HungPicture
{
    /// <summary>Without trays and buttons.</summary>
    public static TargetTexture TakeScene()
    {
        var gui = CameraManager.Instance.GUICamera!;
        bool isSeen = gui.Enabled;
        gui.Enabled = false;
        try
        {
            return Window.LastPicture();
        }
        finally
        {
            gui.Enabled = isSeen;
        }
    }

    public static SceneObject Hang(string name, SceneObject? parent, int layer, Material look)
    {
        var picture = new SceneObject(name, parent) { Layer = layer };
        picture.Add<MeshHolder>().Mesh = Mesh.Quad();
        picture.Add<MeshPainter>().OwnMaterial = look;
        return picture;
    }

    /// <summary>It fills what the camera sees.</summary>
    public static void Fit(SceneObject picture, Camera camera, float depth)
    {
        picture.Transform.Position = camera.Transform.Position.WithZ(depth);
        picture.Transform.LocalScale = new Vector3(2 * camera.OrthographicSize * camera.Aspect, 2 * camera.OrthographicSize, 1);
    }

    /// <summary>A slow machine runs several frames before a picture, in which what melts would be gone before it was seen.</summary>
    public static IEnumerator WaitUntilSeen()
    {
        do yield return null;
        while (Window.IsCatchingUp);
    }
}
