namespace Corvel;

public class CheeseGratingSceneSetup : QZB.SceneSetup
{
    [Authored]
    Transform? _bowlAnchor;

    [Authored]
    Transform? _cheeseGraterAnchor;
    public Transform? BowlAnchor => _bowlAnchor;
    public Transform? CheeseGraterAnchor => _cheeseGraterAnchor;
}
