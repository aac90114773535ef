using Corvel.Cameras;

namespace Corvel.Flow.LoadingScreens;

/// <summary>What the window shows now stays before everything else for a moment, and melts into what takes its place.</summary>
public static class MeltingPicture
{
    const float MeltTime = 0.15f;
    const float InFront = -450;

    public static void Hang()
    {
        if (CameraManager.IsInstanceNull || CameraManager.Instance.GUICamera is not { } gui)
            return;
        var seen = Window.LastPicture();
        var look = new Material { MainTexture = seen };
        var picture = new SceneObject("LastPicture") { Layer = Layers.ByName("GUI") };
        picture.Keep();
        picture.Add<MeshHolder>().Mesh = Mesh.Quad();
        picture.Add<MeshPainter>().OwnMaterial = look;
        picture.Transform.Position = new Vector3(0, 0, InFront);
        picture.Transform.LocalScale = new Vector3(2 * gui.OrthographicSize * gui.Aspect, 2 * gui.OrthographicSize, 1);
        Tweens
            .Fade(look, 0, MeltTime)
            .ThroughPauses() // else it would hang before the question
            .Done(() =>
            {
                EngineObject.Destroy(picture);
                EngineObject.Destroy(look);
                TargetTexture.Return(seen);
            });
    }
}
