/*
 * Connects a component to the AnimatorStateEventInvoker on an animator whose ID matches. The
 * callbacks are attached on enabling, detached on disabling, and moved when the animator is
 * replaced. Subclasses implement the reactions, and the flags choose which of them are attached.
 * The invoker filters by flags of its own, so an event arrives only if both sides have its flag
 * set.
 */
using Corvel.Animations.Events;

namespace Corvel.Animations.Behaviours;

/// <summary>Listens to the invoker with a certain ID.</summary>
public abstract class AnimatorStateEventHandler : Component
{
    [Authored]
    StatePlayer? _animator;

    [Authored]
    string _behaviourID = "";

    [Authored]
    StateMachineBehaviourFlags _flags;

    public StatePlayer? Animator
    {
        get => _animator;
        set => SetAnimator(value);
    }
    /// <summary>
    /// The invoker reuses its argument objects, so implementations should read what they need
    /// before returning.
    /// </summary>
    protected abstract void OnStateEntered(IAnimatorBehaviour sender, IAnimatorStateEventArgs args);
    protected abstract void OnStateExited(IAnimatorBehaviour sender, IAnimatorStateEventArgs args);
    protected abstract void OnStateIK(IAnimatorBehaviour sender, IAnimatorStateEventArgs args);
    protected abstract void OnStateMoved(IAnimatorBehaviour sender, IAnimatorStateEventArgs args);
    protected abstract void OnStateUpdated(IAnimatorBehaviour sender, IAnimatorStateEventArgs args);
    protected abstract void OnStateMachineEntered(IAnimatorBehaviour sender, IAnimatorStateMachineEventArgs args);
    protected abstract void OnStateMachineExited(IAnimatorBehaviour sender, IAnimatorStateMachineEventArgs args);

    /// <summary>
    /// Ignores case and takes the first match; null means that no behaviour has this ID.
    /// </summary>
    public static T? GetBehaviour<T>(IEnumerable<T> behaviours, string id)
        where T : class, IAnimatorBehaviour
    {
        ArgumentNullException.ThrowIfNull(behaviours);
        ArgumentNullException.ThrowIfNull(id);
        return behaviours.FirstOrDefault(b => b.ID.Equals(id, StringComparison.OrdinalIgnoreCase));
    }

    protected override void OnEnabled() => RegisterCallbacks(_animator!);

    protected override void OnDisabled()
    {
        if (_animator != null)
            UnregisterCallbacks(_animator);
    }

    public void SetAnimator(StatePlayer? animator)
    {
        // The old animator is let go before the field changes, or its invoker would go on calling
        // this component.
        if (_animator != null)
            UnregisterCallbacks(_animator);
        _animator = animator;
        // While the component is not running, only the field is set and OnEnabled attaches later;
        // attaching here as well would deliver each event twice.
        if (animator != null && IsRunning)
            RegisterCallbacks(animator);
    }

    AnimatorStateEventInvoker? InvokerOf(StatePlayer animator)
    {
        ArgumentNullException.ThrowIfNull(animator);
        // An empty ID means no invoker, so attaching and detaching then do nothing.
        return _behaviourID.Length == 0 ? null : GetBehaviour(animator.Behaviours<AnimatorStateEventInvoker>(), _behaviourID);
    }

    bool Has(StateMachineBehaviourFlags flag) => (_flags & flag) != 0;

    /// <summary>
    /// Each call adds the handlers once more, so it needs a matching UnregisterCallbacks before it
    /// is repeated for the same animator.
    /// </summary>
    public void RegisterCallbacks(StatePlayer animator)
    {
        if (InvokerOf(animator) is not { } invoker)
            return;
        if (Has(StateMachineBehaviourFlags.OnStateEnter))
            invoker.StateEntered += OnStateEntered;
        if (Has(StateMachineBehaviourFlags.OnStateExit))
            invoker.StateExited += OnStateExited;
        if (Has(StateMachineBehaviourFlags.OnStateIK))
            invoker.StateIK += OnStateIK;
        if (Has(StateMachineBehaviourFlags.OnStateMove))
            invoker.StateMoved += OnStateMoved;
        if (Has(StateMachineBehaviourFlags.OnStateUpdate))
            invoker.StateUpdated += OnStateUpdated;
        if (Has(StateMachineBehaviourFlags.OnStateMachineEnter))
            invoker.StateMachineEntered += OnStateMachineEntered;
        if (Has(StateMachineBehaviourFlags.OnStateMachineExit))
            invoker.StateMachineExited += OnStateMachineExited;
    }

    public void UnregisterCallbacks(StatePlayer animator)
    {
        if (InvokerOf(animator) is not { } invoker)
            return;
        // Removes the handlers whatever the flags say, so flags changed since registering leave
        // none behind; removing one that was not attached does nothing. The behaviour ID must
        // still be the one used for registering.
        invoker.StateEntered -= OnStateEntered;
        invoker.StateExited -= OnStateExited;
        invoker.StateIK -= OnStateIK;
        invoker.StateMoved -= OnStateMoved;
        invoker.StateUpdated -= OnStateUpdated;
        invoker.StateMachineEntered -= OnStateMachineEntered;
        invoker.StateMachineExited -= OnStateMachineExited;
    }
}
