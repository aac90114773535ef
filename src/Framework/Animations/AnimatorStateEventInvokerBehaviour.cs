/*
 * Lets a clip event raise event assets by key: the key selects a pair, and both assets of that
 * pair receive arguments built from the current state of the chosen layer.
 */
using Corvel.Animations.Events;

namespace Corvel.Animations.Behaviours;

/// <summary>Clip events name a key; the event assets paired with it are raised.</summary>
public sealed class AnimatorStateEventInvokerBehaviour : Component
{
    [Authored]
    StatePlayer? _animator;

    [Authored]
    int _layerIndex;

    [Authored]
    ScriptableStringAnimatorEventPairings? _stringEventPairs;

    [Callable]
    public void InvokeEvent(string eventKey)
    {
        if (_stringEventPairs is not { } pairs || _animator is not { } animator)
            return;
        var pair = pairs.Find(eventKey);
        // Read once, before either asset is raised, so both arguments come from the same reading
        // even if a listener changes the state.
        var info = animator.Current(_layerIndex);
        pair.AnimatorStateEvent?.Invoke(
            new AnimatorStateEventArgs
            {
                Animator = animator,
                LayerIndex = _layerIndex,
                StateInfo = info,
            }
        );
        pair.AnimatorStateMachineEvent?.Invoke(
            new AnimatorStateMachineEventArgs { Animator = animator, StateMachinePathHash = info.FullHash }
        );
    }
}
