/*
 * Defines what the animator behaviours and their listeners share: event arguments, delegates,
 * scriptable event types and the flags that select callbacks. Raisers fill the mutable argument
 * classes and hand them out through read-only interfaces. It also holds an asset that finds
 * scriptable events by key, and a modifier that sets a float parameter to a random value.
 */
using Corvel.Events;

namespace Corvel.Animations.Events
{
    public interface IAnimatorStateEventArgs
    {
        StatePlayer Animator { get; }
        int LayerIndex { get; }
        StateInfo StateInfo { get; }
    }

    public sealed class AnimatorStateEventArgs : IAnimatorStateEventArgs
    {
        /// <summary>
        /// Null until a raiser fills it in, which must happen before the arguments are passed on.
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

    [Authored]
    public sealed class StringEventPair
    {
        [Authored]
        public string? Key;

        [Authored]
        public ScriptableAnimatorStateEvent? AnimatorStateEvent;

        [Authored]
        public ScriptableAnimatorStateMachineEvent? AnimatorStateMachineEvent;
    }

    public sealed class ScriptableStringAnimatorEventPairings : DataAsset
    {
        /// <summary>
        /// One shared instance answers all failed lookups, so callers must not write to its fields.
        /// </summary>
        static readonly StringEventPair s_none = new();

        [Authored]
        List<StringEventPair> _stringEventPairs = [];

        /// <summary>
        /// Compares case-sensitively and takes the first of duplicate keys. An unknown key gives a
        /// pair whose events are both null, so callers need to check the events, not the pair.
        /// </summary>
        public StringEventPair Find(string key) => _stringEventPairs.Find(p => p.Key == key) ?? s_none;
    }
}

namespace Corvel.Animations
{
    /// <summary>
    /// Each member is a bit of its own, so choices combine and are tested with a bitwise and:
    /// OnStateEnter with OnStateUpdate is 2 + 32 = 34.
    /// </summary>
    [Flags]
    public enum StateMachineBehaviourFlags
    {
        None = 0,
        OnStateEnter = 2,
        OnStateExit = 4,
        OnStateIK = 8,
        OnStateMove = 16,
        OnStateUpdate = 32,
        OnStateMachineEnter = 64,
        OnStateMachineExit = 128,
        OnStateTransitionInEnded = 256,
        OnStateTransitionOutStarted = 512,
    }

    public interface IAnimatorBehaviour
    {
        string ID { get; }
        int Iteration { get; }
    }
}

namespace Corvel.Animations.Behaviours
{
    public sealed class FloatParameterRandomizer : AnimatorModifier
    {
        [Authored]
        AnimatorParameter _parameter = new();

        [Authored]
        float _minValue;

        [Authored]
        float _maxValue;

        /// <summary>
        /// Draws a new value on each call, so with the OnStateUpdate flag the parameter changes at
        /// every update. The cast yields the parameter's hash.
        /// </summary>
        public override void Apply(StatePlayer animator) =>
            (animator ?? throw new ArgumentNullException(nameof(animator))).SetFloat((int)_parameter, Random.Range(_minValue, _maxValue));
    }
}
