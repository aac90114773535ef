namespace Corvel;

public class FlattenDoughSceneSetup : QZB.SceneSetup
{
    [Authored]
    public Transform? RollingPinAnchor { get; private set; }

    [Authored]
    public Transform? DoughAnchor { get; private set; }
}
