namespace Corvel.QZB;

/// <summary>Takes buttons away while a finger ices.</summary>
public class TurnOffUIButtons : Component
{
    public SceneObject? Disable;

    protected override void OnFrame() => Disable.Live?.Active = !CustomIcingCanvas.DisableUI;
}
