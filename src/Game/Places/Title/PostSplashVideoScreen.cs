namespace Corvel.QZB;

/// <summary>Between the films of the start and the rest.</summary>
public class PostSplashVideoScreen : View
{
    public const string GO_TO_LEGAL = "GO_TO_LEGAL";

    protected override void OnFrame()
    {
        if (FlowManager.Instance.IsBusy || State != ViewStateId.Opened)
            return;
        BackgroundColorCameraManager.ChangeCameraColor(Color.Black);
        FlowManager.Instance.TriggerAction(GO_TO_LEGAL);
    }
}
