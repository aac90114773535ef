/*
 * Launches the flow from the active scene, if a manager is present.
 */
using Corvel.Initialization;

namespace Corvel.Flow;

public sealed class FlowPostInitializationAction : ScriptableAction
{
    public override void Invoke() => FlowManager.Present?.LaunchFromScene(Scenes.Active);
}
