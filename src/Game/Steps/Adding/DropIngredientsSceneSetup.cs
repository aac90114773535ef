namespace Corvel.QZB;

public class DropIngredientsSceneSetup : SceneSetup
{
    /// <summary>Where the dish stands; its box is as wide as the shower.</summary>
    [Authored]
    Transform? _dropTargetPosition;
    public Transform? DropTargetPosition => _dropTargetPosition;
}
