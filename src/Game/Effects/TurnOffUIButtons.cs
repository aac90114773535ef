namespace Corvel.QZB;

/// <summary>Takes buttons away while a finger ices.</summary>
public class TurnOffUIButtons : Component
{
    public SceneObject? Disable;

    protected override void OnFrame()
    {
        if (Disable != null)
            Disable.Active = !CustomIcingCanvas.DisableUI;
    }
}
