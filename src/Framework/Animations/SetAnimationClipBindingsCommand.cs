/*
 * Supplies SetValueCommand with the read and write of the clip bindings of an OverrideGraph:
 * reading fills a new list sized by the graph's count, writing applies the given one. Both throw
 * on a null receiver.
 */
using Corvel.Patterns.Commands;

namespace Corvel.Animations.Overrides;

public sealed class SetAnimationClipBindingsCommand(OverrideGraph receiver, AnimationClipBindingList value)
    : SetValueCommand<OverrideGraph, AnimationClipBindingList>(receiver, value)
{
    protected override AnimationClipBindingList GetValue(OverrideGraph receiver)
    {
        ArgumentNullException.ThrowIfNull(receiver);
        var now = new AnimationClipBindingList(receiver.Count);
        receiver.GetOverrides(now);
        return now;
    }

    protected override void SetValue(OverrideGraph receiver, AnimationClipBindingList value) =>
        (receiver ?? throw new ArgumentNullException(nameof(receiver))).SetOverrides(value);
}
