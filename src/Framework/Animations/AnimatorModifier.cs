/*
 * Routes a state's callbacks into one Apply method, filtered by the flags set on the behaviour.
 * Each callback names its own flag to When, which calls Apply only if that bit is set. Subclasses
 * supply just the effect.
 */
namespace Corvel.Animations.Behaviours;

/// <summary>Does something to the animator whenever one of the chosen things happens to the state.</summary>
public abstract class AnimatorModifier : AnimatorBehaviour
{
    /// <summary>
    /// With None, Apply is not called from here at all.
    /// </summary>
    [Authored]
    StateMachineBehaviourFlags _flags;
    public StateMachineBehaviourFlags Flags
    {
        get => _flags;
        set => _flags = value;
    }
    /// <summary>
    /// Runs inside the callback itself, and once for each chosen callback, so with OnStateUpdate it
    /// runs at every update.
    /// </summary>
    public abstract void Apply(StatePlayer animator);

    protected void When(StateMachineBehaviourFlags flag, StatePlayer player)
    {
        if ((_flags & flag) != 0)
            Apply(player);
    }

    public override void OnStateEnter(StatePlayer player, StateInfo info, int layer)
    {
        // The base goes first so that Iteration and Fraction are already up to date when Apply
        // reads them.
        base.OnStateEnter(player, info, layer);
        When(StateMachineBehaviourFlags.OnStateEnter, player);
    }

    public override void OnStateUpdate(StatePlayer player, StateInfo info, int layer)
    {
        base.OnStateUpdate(player, info, layer);
        When(StateMachineBehaviourFlags.OnStateUpdate, player);
    }

    public override void OnStateExit(StatePlayer player, StateInfo info, int layer) => When(StateMachineBehaviourFlags.OnStateExit, player);

    public override void OnStateMove(StatePlayer player, StateInfo info, int layer) => When(StateMachineBehaviourFlags.OnStateMove, player);

    public override void OnStateIK(StatePlayer player, StateInfo info, int layer) => When(StateMachineBehaviourFlags.OnStateIK, player);

    public override void OnMachineEnter(StatePlayer player, int machineHash) =>
        When(StateMachineBehaviourFlags.OnStateMachineEnter, player);

    public override void OnMachineExit(StatePlayer player, int machineHash) => When(StateMachineBehaviourFlags.OnStateMachineExit, player);
}
