namespace Corvel.Timing;

public interface ITimer
{
    event Action<ITimer>? Completed;
    event Action<ITimer>? Paused;
    event Action<ITimer>? Resumed;
    event Action<ITimer>? Started;
    event Action<ITimer>? Stopped;
    event Action<ITimer>? Updated;
    float CompletionRatio { get; }
    bool IsCompleted { get; }
    bool IsPaused { get; }
    bool IsStarted { get; }
    float TimeElapsed { get; }
    float TimeRemaining { get; }
    float Duration { get; set; }
    void Pause();
    void Reset();
    void Resume();
    void Start();
    void Stop();
}
