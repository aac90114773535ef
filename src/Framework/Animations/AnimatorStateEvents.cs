/*
 * Defines what listeners to animator state and state machine events receive. The argument
 * interfaces are read-only, while the classes behind them have setters for the code that raises
 * the event. Each interface also closes a generic event asset and its handler, so both sides agree
 * on one argument type.
 */
using Corvel.Events;

namespace Corvel.Animations.Events;

public interface IAnimatorStateEventArgs
{
    StatePlayer Animator { get; }
    int LayerIndex { get; }
    StateInfo StateInfo { get; }
}

public sealed class AnimatorStateEventArgs : IAnimatorStateEventArgs
{
    /// <summary>
    /// The null! only satisfies the compiler; whoever creates the arguments must set this.
    /// </summary>
    public StatePlayer Animator { get; set; } = null!;
    public int LayerIndex { get; set; }
    public StateInfo StateInfo { get; set; }
}

public interface IAnimatorStateMachineEventArgs
{
    StatePlayer Animator { get; }
    int StateMachinePathHash { get; }
}

public sealed class AnimatorStateMachineEventArgs : IAnimatorStateMachineEventArgs
{
    public StatePlayer Animator { get; set; } = null!;
    public int StateMachinePathHash { get; set; }
}

public delegate void AnimatorStateEvent(IAnimatorBehaviour sender, IAnimatorStateEventArgs args);
public delegate void AnimatorStateMachineEvent(IAnimatorBehaviour sender, IAnimatorStateMachineEventArgs args);

public sealed class ScriptableAnimatorStateEvent : ScriptableEvent<IAnimatorStateEventArgs>;

public sealed class ScriptableAnimatorStateMachineEvent : ScriptableEvent<IAnimatorStateMachineEventArgs>;

public sealed class ScriptableAnimatorStateEventHandler : ScriptableEventHandler<IAnimatorStateEventArgs>;

public sealed class ScriptableAnimatorStateMachineEventHandler : ScriptableEventHandler<IAnimatorStateMachineEventArgs>;
