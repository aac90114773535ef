using Corvel.Initialization;

namespace Corvel.Flow;

public sealed class FlowPostInitializationAction : ScriptableAction
{
    public override void Invoke()
    {
        if (!FlowManager.IsInstanceNull)
            FlowManager.Instance.LaunchFromScene(Scenes.Active);
    }
}
