namespace Corvel.Analytics.Events;

public interface IEvent : IDisposable
{
    TelemetryEvent? TelemetryEvent { get; }
    void Create();
    void AddProperty(string key, string value);
    void DelayBy(float duration);
    void Build();
    event Action? DelayComplete;
}

public abstract class Event : IEvent
{
    AutoTimer? _timer;
    public virtual event Action? DelayComplete;
    public virtual TelemetryEvent? TelemetryEvent { get; private set; }
    public virtual string EventName => "";

    public virtual void Create()
    {
        if (string.IsNullOrEmpty(EventName))
            throw new InvalidOperationException("EventName cannot be null or empty");
        TelemetryEvent ??= new TelemetryEvent(EventName);
    }

    public virtual void AddProperty(string key, string value) => TelemetryEvent?.AddParameter(key, value);

    public virtual void DelayBy(float duration)
    {
        _timer?.Dispose();
        _timer = new AutoTimer(duration);
        _timer.Completed += OnCompleted;
        _timer.Start();
    }

    void OnCompleted(Corvel.Timing.ITimer timer) => DelayComplete?.Invoke();

    public virtual void Build() { }

    public virtual void Dispose()
    {
        _timer?.Dispose();
        _timer = null;
        DelayComplete = null;
    }
}
