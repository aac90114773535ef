using System.Collections;
using Corvel.Cameras;

namespace Corvel.Flow.LoadingScreens;

/// <summary>What the window shows now stays for a moment, and melts into what takes its place.</summary>
public static class MeltingPicture
{
    const float MeltTime = 0.15f;
    const float InFront = -450;

    /// <summary>Before everything else.</summary>
    public static void Hang()
    {
        if (CameraManager.Present?.GUICamera is not { } gui)
            return;
        var seen = Window.LastPicture();
        var look = new Material { MainTexture = seen };
        var picture = HungPicture.Hang("LastPicture", null, Layers.ByName("GUI"), look);
        picture.Keep();
        HungPicture.Fit(picture, gui, InFront);
        picture.Get<MeshPainter>()!.StartRoutine(Melt(picture, look, seen));
    }

    static IEnumerator Melt(SceneObject picture, Material look, TargetTexture seen)
    {
        yield return HungPicture.WaitUntilSeen();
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
