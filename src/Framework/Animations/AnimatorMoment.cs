/*
 * Raises an event when a state's fraction reaches a set point, optionally only in every nth round,
 * once per entry, or while a float parameter lies in a range. Each update lets the base advance
 * the round, which may reopen the trigger through OnLooped, and then tests the conditions. The
 * scriptable event is told before the Triggered listeners.
 */
using Corvel.Animations.Events;

namespace Corvel.Animations.Behaviours;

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
    bool _isLate;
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
        // Must be read before the base call, which overwrites both values.
        var (round, isAhead) = (Iteration, Fraction < _normalizedTime);
        base.OnStateUpdate(player, info, layer);
        // With the point at 0.95 and updates at 0.9 and 1.1, round 0 ended unseen, so it fires at
        // 1.1.
        _isLate = isAhead && Iteration > round && IsDueIn(round); // it lay between two frames
        if (!ParameterValidForTrigger(player) || !ShouldTrigger(info))
            return;
        _hasTriggered = true;
        // A late firing belongs to the round before, so a looping state stays open for the new
        // round's own.
        _hasTriggeredForIteration = !_isLate || !info.Loops;
        _stateEventArgs.Animator = player;
        _stateEventArgs.LayerIndex = layer;
        _stateEventArgs.StateInfo = info;
        _event.Live?.Invoke(_stateEventArgs);
        Triggered?.Invoke(this, _stateEventArgs);
    }

    /// <summary>
    /// The minimum is included and the maximum is not: a range of 0 to 1 rejects 1.
    /// </summary>
    public bool ParameterValidForTrigger(StatePlayer animator) =>
        !_useParameter || (animator.GetFloat(_parameterName) is var value && _parameterMinValue <= value && value < _parameterMaxValue);

    public bool ShouldTrigger(StateInfo info) =>
        !_hasTriggeredForIteration
        && (_isLate || (info.NormalizedTime - Iteration >= _normalizedTime && IsDueIn(Iteration)))
        && (!_isOneShot || !_hasTriggered);

    /// <summary>
    /// An interval of 3 fires in rounds 0, 3 and 6; zero or less counts as 1, which avoids dividing
    /// by zero.
    /// </summary>
    bool IsDueIn(int round) => round % Math.Max(1, _iterationInterval) == 0;

    public void Dispose() => Triggered = null;

    protected override void OnDestroyed() => Dispose();
}
