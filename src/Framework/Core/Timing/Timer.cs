namespace Corvel.Utilities;

public delegate void OnTimerDoneDelegate(Timer timer);

/// <summary>A light countdown with callbacks, ticked by its owner; it tells how far the last tick went past the end.</summary>
public class Timer
{
    public Action? OnDone;
    public Action? OnUpdate;
    public OnTimerDoneDelegate? OnTimerDone;
    public bool UseUnscaledTime;

    public Timer(float time = 0, bool useUnscaledTime = false)
    {
        StartTime = time;
        TimeLeft = time;
        UseUnscaledTime = useUnscaledTime;
    }

    public float TimeLeft { get; set; }
    public float DoneTimeOver { get; private set; }
    public float StartTime { get; set; }
    public bool IsPaused { get; private set; }
    public bool IsStarted { get; private set; }

    /// <summary>Stands still while the game is paused.</summary>
    public bool IsHandlingPauseManager { get; set; }
    public bool IsDone { get; private set; }
    protected virtual float DeltaTime => UseUnscaledTime ? Time.UnscaledDelta : Time.Delta;
    public float Ratio => StartTime == 0 ? 1 : Numbers.Clamp01(1 - TimeLeft / StartTime);
    public float TimeSpent => StartTime - TimeLeft;

    public void Start()
    {
        IsDone = false;
        IsPaused = false;
        IsStarted = true;
        TimeLeft = StartTime;
        DoneTimeOver = 0;
    }

    public void Start(float time)
    {
        StartTime = time;
        Start();
    }

    public void Restart() => Start();

    public void Stop()
    {
        IsStarted = false;
        IsDone = false;
        TimeLeft = StartTime;
    }

    public void Pause() => IsPaused = true;

    public void Resume()
    {
        IsPaused = false;
        if (!IsStarted)
            Start();
    }

    public void Reset()
    {
        IsDone = false;
        IsPaused = false;
        IsStarted = false;
        DoneTimeOver = 0;
        TimeLeft = StartTime;
    }

    public void Update()
    {
        if (!IsStarted || IsPaused || IsHandlingPauseManager && PauseManager.Instance.IsPaused)
            return;
        TimeLeft -= DeltaTime;
        if (TimeLeft > 0)
        {
            OnUpdate?.Invoke();
            return;
        }
        DoneTimeOver = -TimeLeft;
        TimeLeft = 0;
        IsStarted = false;
        IsDone = true;
        OnDone?.Invoke();
        OnTimerDone?.Invoke(this);
    }
}
