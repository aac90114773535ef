/*
 * Supplies crash report attributes at the moment they are asked for: the wrapper runs its callback
 * on demand and copies the result into the report's dictionary.
 */
namespace Corvel.Backtrace;

/// <summary>Adds fresh facts to each crash report.</summary>
public interface ICorvelDynamicAttributeProvider
{
    IDictionary<string, string>? GetAttributes();
}

public sealed class DynamicAttributeProviderWrapper(Func<IDictionary<string, string>?> providerCallback) : ICrashAttributes
{
    readonly Func<IDictionary<string, string>?> _providerCallback = providerCallback;

    public void Add(IDictionary<string, string> attributes) => GetAttributes(attributes);

    public void GetAttributes(IDictionary<string, string>? attributes)
    {
        if (attributes is null || _providerCallback?.Invoke() is not { } own)
            return;
        // A value already stored under the same name is overwritten.
        foreach (var (name, value) in own)
            attributes[name] = value;
    }
}
