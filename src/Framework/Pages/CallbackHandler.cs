namespace Corvel.WebViews;

/// <summary>One callback for each key.</summary>
public sealed class CallbackHandler<T>
    where T : notnull
{
    readonly Dictionary<T, Action?> _callbacks = [];

    public void Register(T key, Action? callback) => _callbacks.Add(key, callback);

    public void Unregister(T key) => _callbacks.Remove(key);

    public void Invoke(T key) => _callbacks.GetValueOrDefault(key)?.Invoke();

    public Action? Take(T key) => _callbacks.Remove(key, out var callback) ? callback : null;

    public void Clear() => _callbacks.Clear();
}

public static class CallbackHandler
{
    /// <summary>What the page itself tells.</summary>
    public static CallbackHandler<NativeWebViewCallbackKey> Native { get; } = new();

    /// <summary>What who opened the page wants to hear.</summary>
    public static CallbackHandler<NativeWebViewOptionType> User { get; } = new();
}
