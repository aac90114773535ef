using Corvel.Advertisements.Telemetry;

namespace Corvel.Advertisements.Utilities;

/// <summary>Counts one minute of play each time its interval is over, in real time, also while the game is paused.</summary>
public sealed class PlayTimeTracker : IDisposable
{
    readonly AutoTimer _timer;

    public PlayTimeTracker(float interval)
    {
        _timer = new AutoTimer(interval, useUnscaledTime: true);
        _timer.Completed += OnIntervalCompleted;
    }

    public void StartTimer()
    {
        if (!_timer.IsStarted)
            _timer.Start();
    }

    public void StopTimer() => _timer.Stop();

    public void Dispose() => _timer.Dispose();

    void OnIntervalCompleted(Timing.ITimer timer)
    {
        StopTimer();
        PlayTimeTrackerEvents.UpdatePlayTimeTelemetry();
        StartTimer();
    }
}
