/*
 * Collects named text values about the installation, held either as fixed strings or as functions
 * that are called on reading. Both kinds may hold the same key, and then the fixed value wins, in
 * Get as well as in GetUserProperties. Empty keys are ignored, and a null value or function is
 * stored as the text "null".
 */
namespace Corvel.Analytics.Services.Properties;

/// <summary>Facts about the player's installation: fixed ones, and ones that are worked out whenever they are read.</summary>
public sealed class UserProperties
{
    readonly Dictionary<string, Func<string>> _dynamicProperties = [];
    readonly Dictionary<string, string> _staticProperties = [];

    public Dictionary<string, string> KeyValuePairs => GetUserProperties();

    public void Set(string key, string? value)
    {
        if (!string.IsNullOrEmpty(key))
            _staticProperties[key] = value ?? "null";
    }

    public void Set(string key, Func<string>? value)
    {
        if (!string.IsNullOrEmpty(key))
            _dynamicProperties[key] = value ?? (() => "null");
    }

    /// <summary>
    /// The function runs unguarded here, so what it throws reaches the caller, unlike in
    /// GetUserProperties.
    /// </summary>
    public string? Get(string key) =>
        string.IsNullOrEmpty(key) ? null
        : _staticProperties.TryGetValue(key, out string? value) ? value
        : _dynamicProperties.GetValueOrDefault(key)?.Invoke();

    public void Remove(string key)
    {
        if (string.IsNullOrEmpty(key))
            return;
        // Both are removed, or a function under the same key would show once the fixed value is
        // gone.
        _dynamicProperties.Remove(key);
        _staticProperties.Remove(key);
    }

    /// <summary>Whoever sets any property has all of them worked out: one that fails is left out.</summary>
    public Dictionary<string, string> GetUserProperties()
    {
        Dictionary<string, string> all = [];
        foreach (var (key, value) in _dynamicProperties)
            try
            {
                all[key] = value();
            }
            catch (Exception e)
            {
                Log.Exception(e);
            }
        // Written last to override: a function giving 3 and a fixed 5 under one key yield 5.
        foreach (var (key, value) in _staticProperties)
            all[key] = value;
        return all;
    }

    public void ClearDynamic() => _dynamicProperties.Clear();

    public void ClearStatic() => _staticProperties.Clear();

    public void ClearAll()
    {
        ClearDynamic();
        ClearStatic();
    }

    public override string ToString() =>
        $"UserProperties {{m_Properties=\"{string.Concat(GetUserProperties().Select(p => $"{p.Key}: '{p.Value}', ")).Trim(',', ' ')}\"}}";
}
