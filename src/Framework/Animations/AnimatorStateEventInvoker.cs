/*
 * Passes a state's callbacks on to scriptable events and to plain listeners, as far as the flags
 * allow. The two Raise overloads do the filtering and sending, one for states and one for state
 * machines. Two further events, the end of the transition in and the start of the transition out,
 * have no callback of their own: they are worked out by comparing the state's hash with the
 * layer's current and next states. Two bools keep each of them to once per entry.
 */
using Corvel.Animations.Events;

namespace Corvel.Animations.Behaviours;

/// <summary>Turns what happens to a state into events, assets first.</summary>
public sealed class AnimatorStateEventInvoker : AnimatorBehaviour, IDisposable
{
    public event AnimatorStateEvent? StateEntered;
    public event AnimatorStateEvent? StateExited;
    public event AnimatorStateEvent? StateIK;
    public event AnimatorStateEvent? StateMoved;
    public event AnimatorStateEvent? StateTransitionInEnded;
    public event AnimatorStateEvent? StateTransitionOutStarted;
    public event AnimatorStateEvent? StateUpdated;
    public event AnimatorStateMachineEvent? StateMachineEntered;
    public event AnimatorStateMachineEvent? StateMachineExited;

    /// <summary>
    /// Holds back scriptable events and plain listeners alike; with None nothing is raised.
    /// </summary>
    [Authored]
    StateMachineBehaviourFlags _flags;

    [Authored]
    ScriptableAnimatorStateEvent? _stateEnteredEvent;

    [Authored]
    ScriptableAnimatorStateEvent? _stateExitedEvent;

    [Authored]
    ScriptableAnimatorStateEvent? _stateIKEvent;

    [Authored]
    ScriptableAnimatorStateEvent? _stateMovedEvent;

    [Authored]
    ScriptableAnimatorStateEvent? _stateTransitionInEndedEvent;

    [Authored]
    ScriptableAnimatorStateEvent? _stateTransitionOutStartedEvent;

    [Authored]
    ScriptableAnimatorStateEvent? _stateUpdatedEvent;

    [Authored]
    ScriptableAnimatorStateMachineEvent? _stateMachineEnteredEvent;

    [Authored]
    ScriptableAnimatorStateMachineEvent? _stateMachineExitedEvent;

    /// <summary>
    /// Both are cleared on entering and on leaving, so each stay in the state can report its
    /// transitions afresh.
    /// </summary>
    bool _hasTransitionedIn;
    bool _isTransitioningOut;
    /// <summary>
    /// Shared by all state events of this behaviour and overwritten by each, so listeners must copy
    /// what they want to keep.
    /// </summary>
    readonly AnimatorStateEventArgs _stateEventArgs = new();
    readonly AnimatorStateMachineEventArgs _stateMachineEventArgs = new();

    public StateMachineBehaviourFlags Flags
    {
        get => _flags;
        set => _flags = value;
    }

    /// <summary>
    /// The listeners are passed in as a delegate, fixed at the moment of the call: one that the
    /// scriptable event adds while it runs is not called until the next time.
    /// </summary>
    void Raise(
        StateMachineBehaviourFlags flag,
        ScriptableAnimatorStateEvent? asset,
        AnimatorStateEvent? listeners,
        StatePlayer player,
        StateInfo info,
        int layer
    )
    {
        if ((_flags & flag) == 0)
            return;
        _stateEventArgs.Animator = player;
        _stateEventArgs.LayerIndex = layer;
        _stateEventArgs.StateInfo = info;
        asset.Live?.Invoke(_stateEventArgs);
        listeners?.Invoke(this, _stateEventArgs);
    }

    /// <summary>
    /// Machine callbacks bring only a path hash, so they use arguments without layer or state info.
    /// </summary>
    void Raise(
        StateMachineBehaviourFlags flag,
        ScriptableAnimatorStateMachineEvent? asset,
        AnimatorStateMachineEvent? listeners,
        StatePlayer player,
        int machineHash
    )
    {
        if ((_flags & flag) == 0)
            return;
        _stateMachineEventArgs.Animator = player;
        _stateMachineEventArgs.StateMachinePathHash = machineHash;
        asset.Live?.Invoke(_stateMachineEventArgs);
        listeners?.Invoke(this, _stateMachineEventArgs);
    }

    public override void OnStateEnter(StatePlayer player, StateInfo info, int layer)
    {
        base.OnStateEnter(player, info, layer);
        // Must come before the checks below, or a value left from an earlier stay could suppress
        // this one's transition events.
        _hasTransitionedIn = _isTransitioningOut = false;
        Raise(StateMachineBehaviourFlags.OnStateEnter, _stateEnteredEvent, StateEntered, player, info, layer);
        // A state that is already current on entry, with no blend to wait for, reports the end of
        // its transition right after StateEntered.
        CheckTransitionIn(player, info, layer);
    }

    public override void OnStateUpdate(StatePlayer player, StateInfo info, int layer)
    {
        // The base runs first, so Iteration is up to date for listeners, and Looped comes before
        // StateUpdated.
        base.OnStateUpdate(player, info, layer);
        Raise(StateMachineBehaviourFlags.OnStateUpdate, _stateUpdatedEvent, StateUpdated, player, info, layer);
        CheckTransitionIn(player, info, layer);
        CheckTransitionOut(player, info, layer);
    }

    public override void OnStateExit(StatePlayer player, StateInfo info, int layer)
    {
        // Catches a transition that no update saw begin, so that its start is still reported
        // before the exit.
        CheckTransitionOut(player, info, layer);
        Raise(StateMachineBehaviourFlags.OnStateExit, _stateExitedEvent, StateExited, player, info, layer);
        _hasTransitionedIn = _isTransitioningOut = false;
    }

    public override void OnStateIK(StatePlayer player, StateInfo info, int layer) =>
        Raise(StateMachineBehaviourFlags.OnStateIK, _stateIKEvent, StateIK, player, info, layer);

    public override void OnStateMove(StatePlayer player, StateInfo info, int layer) =>
        Raise(StateMachineBehaviourFlags.OnStateMove, _stateMovedEvent, StateMoved, player, info, layer);

    public override void OnMachineEnter(StatePlayer player, int machineHash) =>
        Raise(StateMachineBehaviourFlags.OnStateMachineEnter, _stateMachineEnteredEvent, StateMachineEntered, player, machineHash);

    public override void OnMachineExit(StatePlayer player, int machineHash) =>
        Raise(StateMachineBehaviourFlags.OnStateMachineExit, _stateMachineExitedEvent, StateMachineExited, player, machineHash);

    void CheckTransitionIn(StatePlayer player, StateInfo info, int layer)
    {
        // While the state is blending in, the layer's current state is still the one before it, so
        // the hashes differ and the check waits for a later update.
        if (
            _hasTransitionedIn
            || (_flags & StateMachineBehaviourFlags.OnStateTransitionInEnded) == 0
            || player.Current(layer).Hash != info.Hash
        )
            return;
        // Set before raising, so a listener that leads back here cannot set the event off twice.
        _hasTransitionedIn = true;
        Raise(
            StateMachineBehaviourFlags.OnStateTransitionInEnded,
            _stateTransitionInEndedEvent,
            StateTransitionInEnded,
            player,
            info,
            layer
        );
    }

    void CheckTransitionOut(StatePlayer player, StateInfo info, int layer)
    {
        if (_isTransitioningOut || (_flags & StateMachineBehaviourFlags.OnStateTransitionOutStarted) == 0)
            return;
        int current = player.Current(layer).Hash;
        int next = player.Next(layer).Hash;
        // Take a blend from state 10 to state 20. For 10, next is 20, so it is on its way out; for
        // 20, next is its own hash, so it stays. Once next is 0 the current state decides: with 20
        // current, 10 counts as leaving and 20 does not. A transition from a state into itself is
        // not reported, since next equals its own hash.
        if (next != 0 ? next == info.Hash : current == info.Hash)
            return;
        _isTransitioningOut = true;
        Raise(
            StateMachineBehaviourFlags.OnStateTransitionOutStarted,
            _stateTransitionOutStartedEvent,
            StateTransitionOutStarted,
            player,
            info,
            layer
        );
    }

    /// <summary>
    /// Drops the plain listeners only; the scriptable events stay assigned and the flags stay as
    /// they are.
    /// </summary>
    public void Dispose()
    {
        StateEntered = StateExited = StateIK = StateMoved = StateTransitionInEnded = StateTransitionOutStarted = StateUpdated = null;
        StateMachineEntered = StateMachineExited = null;
    }

    /// <summary>
    /// Lets go of the listeners when the behaviour is destroyed, so it no longer keeps them
    /// reachable.
    /// </summary>
    protected override void OnDestroyed() => Dispose();
}
