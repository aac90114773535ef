namespace Corvel.Patterns.Services;

/// <summary>Services by the exact type under which they were registered.</summary>
public sealed class ServiceLocator
{
    readonly Dictionary<Type, object> _services = [];

    public T? Get<T>()
        where T : class => (T?)Get(typeof(T));

    public object? Get(Type type) => _services.GetValueOrDefault(type);

    public void Set<T>(object? service) => Set(typeof(T), service);

    /// <summary>The last registration wins; none removes; an object of another kind is ignored.</summary>
    public void Set(Type type, object? service)
    {
        if (service is null)
            _services.Remove(type);
        else if (type.IsInstanceOfType(service))
            _services[type] = service;
    }

    public void Clear() => _services.Clear();
}
