/*
 * Splits a state's normalized time into whole rounds and the fraction of the current one, and
 * raises Looped when that fraction falls back. Entering the state resets the count and each update
 * moves it on, so subclasses that override these callbacks must call the base.
 */
using Corvel.Animations.Events;

namespace Corvel.Animations;

/// <summary>Hangs on a state and counts how often it has come round.</summary>
public abstract class AnimatorBehaviour : StateBehaviour, IAnimatorBehaviour
{
    [Authored]
    string _id = "";

    float _previousNormalizedTime;
    /// <summary>
    /// Refilled for each loop, so a listener that wants the values later must copy them.
    /// </summary>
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
        // A normalized time of 2.25 gives Iteration 2 and Fraction 0.25; after a fraction of 0.9,
        // a looping state reports a loop.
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
        // IDs match without regard to case; the first match wins, and null means none.
        return animator.Behaviours<T>().FirstOrDefault(b => b.ID.Equals(id, StringComparison.OrdinalIgnoreCase));
    }
}
