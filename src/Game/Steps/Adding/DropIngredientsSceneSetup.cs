namespace Corvel.QZB;

public class DropIngredientsSceneSetup : SceneSetup
{
    /// <summary>Where the dish stands; its box is as wide as the shower.</summary>
    [Authored]
    Transform? _dropTargetPosition;
    public Transform? DropTargetPosition => _dropTargetPosition;

    /// <summary>Without it the shower begins above the picture.</summary>
    [Authored]
    Transform? _showerStart;
    public Transform? ShowerStart => _showerStart;

    /// <summary>Here stands a bowl that the step names, until it is tipped over the dish.</summary>
    [Authored]
    Transform? _bowlPlace;
    public Transform? BowlPlace => _bowlPlace;

    [Authored]
    Transform? _pouringPlace;
    public Transform? PouringPlace => _pouringPlace;
}
