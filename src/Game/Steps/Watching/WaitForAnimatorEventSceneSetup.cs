/*
 * Gives WaitForAnimatorEventStepView the place at which the dish is registered.
 */
namespace Corvel.QZB.Steps.WaitForAnimatorEvent;

public class WaitForAnimatorEventSceneSetup : SceneSetup
{
    [Authored]
    Transform? _invokerParent;
    public Transform? InvokerParent => _invokerParent;
}
