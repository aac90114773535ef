using Corvel.Backtrace;

namespace Corvel.Flow;

public sealed class CorvelFlowDynamicAttributeProvider : ICorvelDynamicAttributeProvider
{
    public IDictionary<string, string> GetAttributes() =>
        FlowManager.IsInstanceNull
            ? new Dictionary<string, string>()
            : new Dictionary<string, string>
            {
                ["corvel.flow.active_scene"] = FlowManager.Instance.CurrentView?.Key ?? "Unavailable",
                ["corvel.flow.previous_active_scene"] = FlowManager.Instance.LastActiveViewKey,
                ["corvel.flow.previous_action"] = FlowManager.Instance.LastUsedActionKey,
            };
}
