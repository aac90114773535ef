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
        if (!CameraManager.IsInstanceNull && CameraManager.Instance.GUICamera is { } gui)
            Hang(Window.LastPicture(), gui, Layers.ByName("GUI"), InFront, MeltTime);
    }

    /// <summary>At a depth of the scene, without a thing that stands nearer and goes on.</summary>
    public static void HangBehind(SceneObject thing, float depth, float seconds)
    {
        if (CameraManager.IsInstanceNull || CameraManager.Instance is not { GUICamera: not null, MainCamera: { } camera })
            return;
        var shown = thing.GetAllInChildren<Renderer>().FindAll(static r => r.Enabled);
        shown.ForEach(static r => r.Enabled = false);
        var seen = HungPicture.TakeScene();
        shown.ForEach(static r => r.Enabled = true);
        Hang(seen, camera, thing.Layer, depth, seconds);
    }

    static void Hang(TargetTexture seen, Camera camera, int layer, float depth, float seconds)
    {
        var look = new Material { MainTexture = seen };
        var picture = HungPicture.Hang("LastPicture", null, layer, look);
        picture.Keep();
        HungPicture.Fit(picture, camera, depth);
        Tweens
            .Fade(look, 0, seconds)
            .ThroughPauses() // else it would hang before the question
            .Done(() =>
            {
                EngineObject.Destroy(picture);
                EngineObject.Destroy(look);
                TargetTexture.Return(seen);
            });
    }
}
