/*
 * Gives timed changes of an object one common contract: set Subject, Delay and Duration, start it,
 * then complete or stop it, and listen to its events. The abstract asset holds the authored timing
 * and raises the events, while its subclasses do the movement and decide when to report.
 */
namespace Corvel.UI;

public interface ITransition
{
    event Action<ITransition>? Completed;
    event Action<ITransition>? Started;
    event Action<ITransition>? Stopped;
    event Action<ITransition, float>? Updated;
    float Delay { get; set; }
    float Duration { get; set; }
    EngineObject? Subject { get; set; }
    void CompleteTransition();
    void StartTransition();
    void StopTransition();
}

/// <summary>A template of a movement: copy it for each subject.</summary>
public abstract class TransitionAsset : DataAsset, ITransition
{
    [Authored]
    float _delay;

    [Authored]
    float _duration;

    public virtual event Action<ITransition>? Completed;
    public virtual event Action<ITransition>? Started;
    public virtual event Action<ITransition>? Stopped;
    public virtual event Action<ITransition, float>? Updated;

    public virtual float Delay
    {
        get => _delay;
        set => _delay = value;
    }
    public virtual float Duration
    {
        get => _duration;
        set => _duration = value;
    }
    public virtual EngineObject? Subject { get; set; }

    public abstract void CompleteTransition();
    public abstract void StartTransition();
    public abstract void StopTransition();

    /// <summary>
    /// Only the class that declares an event can raise it, so subclasses report through these
    /// methods.
    /// </summary>
    protected void OnCompleted() => Completed?.Invoke(this);

    protected void OnStarted() => Started?.Invoke(this);

    protected void OnStopped() => Stopped?.Invoke(this);

    protected void OnUpdated(float progress) => Updated?.Invoke(this, progress);
}
