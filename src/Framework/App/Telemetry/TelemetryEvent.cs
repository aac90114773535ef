namespace Corvel.Analytics;

/// <summary>One event to be logged. Its parameter names don't distinguish case.</summary>
public sealed class TelemetryEvent(string eventName, bool isUniqueEvent = false)
{
    readonly Dictionary<string, string> _parameters = new(StringComparer.OrdinalIgnoreCase);
    public string EventName { get; } = eventName;

    /// <summary>Drives out what its context collected before it.</summary>
    public bool IsUniqueEvent { get; } = isUniqueEvent;

    public Dictionary<string, string> GetParameters() => _parameters;

    public void AddParameter(string key, string value) => _parameters[key] = value;

    public void RemoveParameter(string key) => _parameters.Remove(key);

    public void ClearParameters() => _parameters.Clear();
}
