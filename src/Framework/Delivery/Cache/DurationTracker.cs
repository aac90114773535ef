namespace Corvel.Downloads.Requests;

/// <summary>Measures one span at a time on the device's clock.</summary>
public class DurationTracker
{
    double _startTime;
    double _endTime;

    public void Begin() => _startTime = Timestamp.GetUnixTimestamp();

    public void BeginInMilliseconds() => _startTime = Timestamp.GetUnixTimestampMilliseconds();

    /// <summary>Whole seconds, whatever the flag says.</summary>
    public double End(bool unTruncated = false) => Finish(Timestamp.GetUnixTimestamp());

    public double EndInMilliseconds() => Finish(Timestamp.GetUnixTimestampMilliseconds());

    /// <summary>Whole seconds since `Begin`; the span goes on.</summary>
    public double CurrentTimeElapsed()
    {
        _endTime = Timestamp.GetUnixTimestamp();
        return _endTime - _startTime;
    }

    double Finish(double now)
    {
        double elapsed = now - _startTime;
        _startTime = 0;
        _endTime = 0;
        return elapsed;
    }
}
