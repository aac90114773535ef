/*
 * Reports the current view, the view before it and the last action, read from the FlowManager at
 * each call. Without a FlowManager the result is empty.
 */
using Corvel.Backtrace;

namespace Corvel.Flow;

public sealed class CorvelFlowDynamicAttributeProvider : ICorvelDynamicAttributeProvider
{
    public IDictionary<string, string> GetAttributes() =>
        FlowManager.Present is { } flow
            ? new Dictionary<string, string>
            {
                ["corvel.flow.active_scene"] = flow.CurrentView?.Key ?? "Unavailable",
                ["corvel.flow.previous_active_scene"] = flow.LastActiveViewKey,
                ["corvel.flow.previous_action"] = flow.LastUsedActionKey,
            }
            : new Dictionary<string, string>();
}
