using Corvel.Animations.Events;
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
        static readonly StringEventPair s_none = new();

        [Authored]
        List<StringEventPair> _stringEventPairs = [];
        public List<StringEventPair> StringEventPairs => _stringEventPairs;

        public StringEventPair Find(string key) => _stringEventPairs.Find(p => p.Key == key) ?? s_none;
    }
}

namespace Corvel.Animations
{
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

    /// <summary>Hangs on a state and counts how often it has come round.</summary>
    public abstract class AnimatorBehaviour : StateBehaviour, IAnimatorBehaviour
    {
        [Authored]
        string _id = "";

        float _previousNormalizedTime;
        readonly AnimatorStateEventArgs _loopArgs = new();

        public event AnimatorStateEvent? Looped;
        public virtual string ID => _id;
        public virtual int Iteration { get; private set; }
        protected float Fraction { get; private set; }

        public override void OnStateEnter(StatePlayer player, StateInfo info, int layer)
        {
            Iteration = 0;
            _previousNormalizedTime = info.NormalizedTime;
            Fraction = info.NormalizedTime;
        }

        public override void OnStateUpdate(StatePlayer player, StateInfo info, int layer)
        {
            Iteration = (int)info.NormalizedTime;
            Fraction = info.NormalizedTime - Iteration;
            if (info.Loops && Fraction < _previousNormalizedTime)
            {
                _loopArgs.Animator = player;
                _loopArgs.LayerIndex = layer;
                _loopArgs.StateInfo = info;
                OnLooped(_loopArgs);
            }
            _previousNormalizedTime = Fraction;
        }

        protected virtual void OnLooped(IAnimatorStateEventArgs args) => Looped?.Invoke(this, args);

        public static T? Find<T>(StatePlayer animator, string id)
            where T : AnimatorBehaviour
        {
            ArgumentNullException.ThrowIfNull(animator);
            ArgumentNullException.ThrowIfNull(id);
            return animator.Behaviours<T>().FirstOrDefault(b => b.ID.Equals(id, StringComparison.OrdinalIgnoreCase));
        }
    }
}

namespace Corvel.Animations.Behaviours
{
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

        bool _hasTransitionedIn;
        bool _isTransitioningOut;
        readonly AnimatorStateEventArgs _stateEventArgs = new();
        readonly AnimatorStateMachineEventArgs _stateMachineEventArgs = new();

        public StateMachineBehaviourFlags Flags
        {
            get => _flags;
            set => _flags = value;
        }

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
            _hasTransitionedIn = _isTransitioningOut = false;
            Raise(StateMachineBehaviourFlags.OnStateEnter, _stateEnteredEvent, StateEntered, player, info, layer);
            CheckTransitionIn(player, info, layer);
        }

        public override void OnStateUpdate(StatePlayer player, StateInfo info, int layer)
        {
            base.OnStateUpdate(player, info, layer);
            Raise(StateMachineBehaviourFlags.OnStateUpdate, _stateUpdatedEvent, StateUpdated, player, info, layer);
            CheckTransitionIn(player, info, layer);
            CheckTransitionOut(player, info, layer);
        }

        public override void OnStateExit(StatePlayer player, StateInfo info, int layer)
        {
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
            if (
                _hasTransitionedIn
                || (_flags & StateMachineBehaviourFlags.OnStateTransitionInEnded) == 0
                || player.Current(layer).Hash != info.Hash
            )
                return;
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

        public void Dispose()
        {
            StateEntered = StateExited = StateIK = StateMoved = StateTransitionInEnded = StateTransitionOutStarted = StateUpdated = null;
            StateMachineEntered = StateMachineExited = null;
        }

        protected override void OnDestroyed() => Dispose();
    }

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
        protected abstract void OnStateEntered(IAnimatorBehaviour sender, IAnimatorStateEventArgs args);
        protected abstract void OnStateExited(IAnimatorBehaviour sender, IAnimatorStateEventArgs args);
        protected abstract void OnStateIK(IAnimatorBehaviour sender, IAnimatorStateEventArgs args);
        protected abstract void OnStateMoved(IAnimatorBehaviour sender, IAnimatorStateEventArgs args);
        protected abstract void OnStateUpdated(IAnimatorBehaviour sender, IAnimatorStateEventArgs args);
        protected abstract void OnStateMachineEntered(IAnimatorBehaviour sender, IAnimatorStateMachineEventArgs args);
        protected abstract void OnStateMachineExited(IAnimatorBehaviour sender, IAnimatorStateMachineEventArgs args);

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
            if (_animator != null)
                UnregisterCallbacks(_animator);
            _animator = animator;
            if (animator != null)
                RegisterCallbacks(animator);
        }

        AnimatorStateEventInvoker? InvokerOf(StatePlayer animator)
        {
            ArgumentNullException.ThrowIfNull(animator);
            return _behaviourID.Length == 0 ? null : GetBehaviour(animator.Behaviours<AnimatorStateEventInvoker>(), _behaviourID);
        }

        bool Has(StateMachineBehaviourFlags flag) => (_flags & flag) != 0;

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
            invoker.StateEntered -= OnStateEntered;
            invoker.StateExited -= OnStateExited;
            invoker.StateIK -= OnStateIK;
            invoker.StateMoved -= OnStateMoved;
            invoker.StateUpdated -= OnStateUpdated;
            invoker.StateMachineEntered -= OnStateMachineEntered;
            invoker.StateMachineExited -= OnStateMachineExited;
        }
    }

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
            var info = animator.Current(_layerIndex);
            if (pair.AnimatorStateEvent is { } state)
                state.Invoke(
                    new AnimatorStateEventArgs
                    {
                        Animator = animator,
                        LayerIndex = _layerIndex,
                        StateInfo = info,
                    }
                );
            if (pair.AnimatorStateMachineEvent is { } machine)
                machine.Invoke(new AnimatorStateMachineEventArgs { Animator = animator, StateMachinePathHash = info.FullHash });
        }
    }

    /// <summary>Does something to the animator whenever one of the chosen things happens to the state.</summary>
    public abstract class AnimatorModifier : AnimatorBehaviour
    {
        [Authored]
        StateMachineBehaviourFlags _flags;
        public StateMachineBehaviourFlags Flags
        {
            get => _flags;
            set => _flags = value;
        }
        public abstract void Apply(StatePlayer animator);

        protected void When(StateMachineBehaviourFlags flag, StatePlayer player)
        {
            if ((_flags & flag) != 0)
                Apply(player);
        }

        public override void OnStateEnter(StatePlayer player, StateInfo info, int layer)
        {
            base.OnStateEnter(player, info, layer);
            When(StateMachineBehaviourFlags.OnStateEnter, player);
        }

        public override void OnStateUpdate(StatePlayer player, StateInfo info, int layer)
        {
            base.OnStateUpdate(player, info, layer);
            When(StateMachineBehaviourFlags.OnStateUpdate, player);
        }

        public override void OnStateExit(StatePlayer player, StateInfo info, int layer) =>
            When(StateMachineBehaviourFlags.OnStateExit, player);

        public override void OnStateMove(StatePlayer player, StateInfo info, int layer) =>
            When(StateMachineBehaviourFlags.OnStateMove, player);

        public override void OnStateIK(StatePlayer player, StateInfo info, int layer) => When(StateMachineBehaviourFlags.OnStateIK, player);

        public override void OnMachineEnter(StatePlayer player, int machineHash) =>
            When(StateMachineBehaviourFlags.OnStateMachineEnter, player);

        public override void OnMachineExit(StatePlayer player, int machineHash) =>
            When(StateMachineBehaviourFlags.OnStateMachineExit, player);
    }

    public sealed class FloatParameterRandomizer : AnimatorModifier
    {
        [Authored]
        AnimatorParameter _parameter = new();

        [Authored]
        float _minValue;

        [Authored]
        float _maxValue;

        public override void Apply(StatePlayer animator) =>
            (animator ?? throw new ArgumentNullException(nameof(animator))).SetFloat((int)_parameter, Random.Range(_minValue, _maxValue));
    }

    public sealed class IntParameterRandomizer : AnimatorModifier
    {
        [Authored]
        AnimatorParameter _parameter = new();

        [Authored]
        int _minValue;

        [Authored]
        int _maxValue;

        [Authored]
        bool _isConsecutiveRepeatValid = true;

        int? _previousValue;

        public override void Apply(StatePlayer animator)
        {
            ArgumentNullException.ThrowIfNull(animator);
            int value = Random.Range(_minValue, _maxValue + 1);
            while (!_isConsecutiveRepeatValid && _maxValue > _minValue && value == _previousValue)
                value = Random.Range(_minValue, _maxValue + 1);
            _previousValue = value;
            animator.SetInt(_parameter, value);
        }
    }

    public sealed class ResetTriggerModifier : AnimatorModifier
    {
        [Authored]
        bool _resetAllTriggers;

        [Authored]
        AnimatorParameter _parameterToReset = new();

        public override void Apply(StatePlayer animator)
        {
            ArgumentNullException.ThrowIfNull(animator);
            if (_parameterToReset.Name.Length > 0)
                animator.ResetTrigger((int)_parameterToReset);
            if (_resetAllTriggers)
                foreach (var parameter in animator.Parameters)
                    if (parameter.Kind == ParameterKind.Trigger)
                        animator.ResetTrigger(parameter.Hash);
        }
    }

    /// <summary>Tells when a state reaches a certain point of its time.</summary>
    public sealed class AnimatorMoment : AnimatorBehaviour, IDisposable
    {
        public event AnimatorStateEvent? Triggered;

        [Authored]
        ScriptableAnimatorStateEvent? _event;

        [Authored]
        bool _isOneShot;

        [Authored]
        bool _useParameter;

        [Authored]
        int _iterationInterval = 1;

        [Authored]
        float _normalizedTime;

        [Authored]
        float _parameterMinValue;

        [Authored]
        float _parameterMaxValue;

        [Authored]
        string _parameterName = "";

        bool _hasTriggered;
        bool _hasTriggeredForIteration;
        readonly AnimatorStateEventArgs _stateEventArgs = new();

        public override void OnStateEnter(StatePlayer player, StateInfo info, int layer)
        {
            base.OnStateEnter(player, info, layer);
            _hasTriggered = _hasTriggeredForIteration = false;
        }

        protected override void OnLooped(IAnimatorStateEventArgs args)
        {
            base.OnLooped(args);
            _hasTriggeredForIteration = false;
        }

        public override void OnStateUpdate(StatePlayer player, StateInfo info, int layer)
        {
            base.OnStateUpdate(player, info, layer);
            if (!ParameterValidForTrigger(player) || !ShouldTrigger(info))
                return;
            _hasTriggered = _hasTriggeredForIteration = true;
            _stateEventArgs.Animator = player;
            _stateEventArgs.LayerIndex = layer;
            _stateEventArgs.StateInfo = info;
            _event.Live?.Invoke(_stateEventArgs);
            Triggered?.Invoke(this, _stateEventArgs);
        }

        public bool ParameterValidForTrigger(StatePlayer animator) =>
            !_useParameter || (animator.GetFloat(_parameterName) is var value && _parameterMinValue <= value && value < _parameterMaxValue);

        public bool ShouldTrigger(StateInfo info) =>
            !_hasTriggeredForIteration
            && info.NormalizedTime - Iteration >= _normalizedTime
            && Iteration % Math.Max(1, _iterationInterval) == 0
            && (!_isOneShot || !_hasTriggered);

        public void Dispose() => Triggered = null;

        protected override void OnDestroyed() => Dispose();
    }

    /// <summary>Raises events in random order, each once before any comes again.</summary>
    public sealed class RandomScriptableEventInvoker : AnimatorModifier
    {
        [Authored]
        List<ScriptableEvent> _events = [];

        readonly List<ScriptableEvent> _discarded = [];
        readonly System.Random _random = new(Random.Range(0, int.MaxValue));

        public override void Apply(StatePlayer animator) => InvokeRandom(_random, _events, _discarded);

        public static void InvokeRandom(System.Random random, List<ScriptableEvent> options, List<ScriptableEvent> discards)
        {
            ArgumentNullException.ThrowIfNull(random);
            ArgumentNullException.ThrowIfNull(options);
            ArgumentNullException.ThrowIfNull(discards);
            if (options.Count == 0)
                return;
            int at = Random.Range(0, options.Count);
            var picked = options[at];
            options.RemoveAt(at);
            discards.Add(picked);
            if (options.Count == 0)
            {
                options.AddRange(discards);
                discards.Clear();
                for (int i = options.Count - 1; i >= 1; i--)
                {
                    int j = random.Next(i + 1);
                    (options[i], options[j]) = (options[j], options[i]);
                }
            }
            picked.Live?.Invoke();
        }
    }

    /// <summary>Sets a trigger every now and then: a blink, a twitch of the tail.</summary>
    public sealed class PeriodicTrigger : Component
    {
        [Authored]
        AnimatorList _animators = new();

        [Authored]
        float _interval;

        [Authored]
        float _minInterval;

        [Authored]
        float _maxInterval;

        [Authored]
        AnimatorParameter _parameter = new();

        float _timeElapsed;

        protected override void OnFrame()
        {
            _timeElapsed += Time.Delta;
            if (_interval > _timeElapsed)
                return;
            _interval = Random.Range(_minInterval, _maxInterval);
            _timeElapsed = 0;
            _animators?.SetTrigger(_parameter);
        }
    }
}
