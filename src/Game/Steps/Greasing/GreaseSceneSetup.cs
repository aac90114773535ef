namespace Corvel.QZB.Steps.Grease;

public class GreaseSceneSetup : RevealingSceneSetup
{
    public Transform? ContainerAnchor;
}
