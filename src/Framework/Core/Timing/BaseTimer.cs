/*
 * Counts TimeRemaining down from Duration while IsStarted is set and IsPaused is not. Start
 * refills the time, UpdateTime takes a step off it, and at zero OnTimerComplete ends the run.
 * Subclasses supply the ticks: AutoTimer from the player loop, Timer from calls of its owner. A
 * pause can come from the owner or from PauseManager, and the timer remembers which, so that the
 * end of a game pause does not undo the owner's.
 */
namespace Corvel.Timing;

/// <summary>Counts down and tells of every change, after it has happened.</summary>
public abstract class BaseTimer : ITimer, IDisposable
{
    bool _isHandlingPauseManager;
    /// <summary>
    /// Tells who made the latest pause: Hold sets it for the game, and Pause clears it for the
    /// owner.
    /// </summary>
    bool _isHeldByGame;
    readonly bool _useUnscaledTime;

    protected BaseTimer(float startTime = 0, bool useUnscaledTime = false)
    {
        Duration = startTime;
        TimeRemaining = startTime;
        _useUnscaledTime = useUnscaledTime;
    }

    public virtual event Action<ITimer>? Completed;
    public virtual event Action<ITimer>? Paused;
    public virtual event Action<ITimer>? Resumed;
    public virtual event Action<ITimer>? Started;
    public virtual event Action<ITimer>? Stopped;
    public virtual event Action<ITimer>? Updated;

    protected bool Disposed { get; private set; }
    /// <summary>
    /// A new value reaches the countdown at the next Start or Reset, but TimeElapsed and
    /// CompletionRatio use it at once.
    /// </summary>
    public virtual float Duration { get; set; }
    public virtual bool IsCompleted { get; protected set; }
    public virtual bool IsPaused { get; protected set; }
    public virtual bool IsStarted { get; protected set; }
    public virtual float TimeRemaining { get; protected set; }
    public virtual float TimeElapsed => Duration - TimeRemaining;
    /// <summary>
    /// A duration of 0 counts as complete, which also avoids dividing by it. With a duration of 4
    /// and 1 remaining the ratio is 0.75.
    /// </summary>
    public virtual float CompletionRatio => Duration == 0 || IsCompleted ? 1 : Numbers.Clamp01(1 - TimeRemaining / Duration);
    public float DeltaTime => _useUnscaledTime ? Time.UnscaledDelta : Time.Delta;

    public bool IsHandlingPauseManager
    {
        get => _isHandlingPauseManager;
        set
        {
            // Setting the same value twice must not hook the handlers twice, since switching off
            // removes them once.
            if (_isHandlingPauseManager == value)
                return;
            _isHandlingPauseManager = value;
            if (value)
            {
                PauseManager.Paused += Hold;
                PauseManager.Resumed += GoOn;
            }
            else
            {
                PauseManager.Paused -= Hold;
                PauseManager.Resumed -= GoOn;
            }
        }
    }

    /// <summary>
    /// Begins again from the full duration, even when the timer is already counting.
    /// </summary>
    public virtual void Start()
    {
        (IsCompleted, IsPaused, IsStarted, TimeRemaining) = (false, false, true, Duration);
        Started?.Invoke(this);
    }

    /// <summary>
    /// Leaves TimeRemaining where it was, but a later Resume starts over from the full duration
    /// because IsStarted is off.
    /// </summary>
    public virtual void Stop()
    {
        IsStarted = false;
        IsCompleted = false;
        Stopped?.Invoke(this);
    }

    public virtual void Pause()
    {
        IsPaused = true;
        _isHeldByGame = false;
        Paused?.Invoke(this);
    }

    /// <summary>Goes on after a pause; a timer that was not counting starts.</summary>
    public virtual void Resume()
    {
        // Resumed is raised before Started when the timer was idle. A completed timer counts as
        // idle too and runs again.
        Release();
        if (!IsStarted)
            Start();
    }

    void Release()
    {
        IsPaused = false;
        Resumed?.Invoke(this);
    }

    void Hold()
    {
        // A timer that its owner has paused is left alone, so the flag stays off and GoOn will not
        // wake it.
        if (IsPaused)
            return;
        Pause();
        // Set after Pause, because Pause clears it.
        _isHeldByGame = true;
    }

    /// <summary>After a pause of the game what was not counting stays idle, and what its owner has paused stays so.</summary>
    void GoOn()
    {
        // Calls Release and not Resume, which would start an idle timer.
        if (_isHeldByGame)
            Release();
    }

    /// <summary>
    /// Refills the time without starting, and unlike Stop raises no event.
    /// </summary>
    public virtual void Reset() => (IsCompleted, IsPaused, IsStarted, TimeRemaining) = (false, false, false, Duration);

    protected virtual void OnTimerComplete()
    {
        IsStarted = false;
        IsCompleted = true;
        // Raised last, so a handler can call Start to loop the timer and nothing overwrites the
        // new run.
        Completed?.Invoke(this);
    }

    protected virtual void UpdateTime() => UpdateTime(DeltaTime);

    protected void UpdateTime(float deltaTime)
    {
        if (!IsStarted || IsPaused)
            return;
        // May end below zero: with 0.25 left, a step of 0.5 leaves -0.25. The last step raises
        // Completed and not Updated.
        TimeRemaining -= deltaTime;
        if (TimeRemaining <= 0)
            OnTimerComplete();
        else
            Updated?.Invoke(this);
    }

    public virtual void Dispose() => Dispose(true);

    protected virtual void Dispose(bool disposing)
    {
        if (Disposed)
            return;
        Disposed = true;
        Completed = null;
        Paused = null;
        Resumed = null;
        Started = null;
        Stopped = null;
        Updated = null;
        // Removing a handler that was never added does nothing, so this needs no look at the flag.
        PauseManager.Paused -= Hold;
        PauseManager.Resumed -= GoOn;
    }
}

/// <summary>A timer that its owner ticks.</summary>
public class Timer(float startTime = 0, bool useUnscaledTime = false) : BaseTimer(startTime, useUnscaledTime)
{
    public void ManagedUpdate() => UpdateTime();

    /// <summary>
    /// Uses the caller's step as it is, so the choice between scaled and unscaled time plays no
    /// part.
    /// </summary>
    public void ManagedUpdate(float deltaTime) => UpdateTime(deltaTime);
}
