namespace Corvel.Patterns.Observer;

/// <summary>The values of an enumeration as objects, each made once.</summary>
static class Boxed<T>
    where T : struct, Enum
{
    static readonly Dictionary<T, object> s_objects = [];

    public static object Of(T value)
    {
        if (!s_objects.TryGetValue(value, out object? found))
            s_objects[value] = found = value;
        return found;
    }
}
