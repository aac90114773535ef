namespace Corvel.Patterns.Observer;

/// <summary>A keyed message with values.</summary>
public readonly struct Notification(string key, params object?[] args)
{
    public string Key { get; } = key;
    public object?[] Args { get; } = args;
}
