namespace Corvel.Engine;

/// <summary>Small values by key: whole numbers, floats, texts. In memory at once, on disk a little later, on pause and on quit.</summary>
public static class Preferences
{
    const double SecondsToWait = 3;
    static Dictionary<string, object>? values;
    static Dictionary<string, object?>? madeMeanwhile; // while the file cannot be read; none means deleted
    static double changedAt = -1;

    static Preferences()
    {
        Statics.OnReset(() =>
        {
            values = null;
            madeMeanwhile = null;
            changedAt = -1;
        });
    }

    static Dictionary<string, object> Values
    {
        get
        {
            if (values is not null)
                return values;
            madeMeanwhile = PreferencesFile.TryRead(out values) ? null : [];
            return values;
        }
    }

    public static bool Has(string key) => Values.ContainsKey(key);

    public static Type? TypeOf(string key) => Values.GetValueOrDefault(key)?.GetType();

    public static IEnumerable<string> Keys => Values.Keys;

    public static int GetInt(string key, int missing = 0) => Values.GetValueOrDefault(key) is int i ? i : missing;

    public static float GetFloat(string key, float missing = 0) => Values.GetValueOrDefault(key) is float f ? f : missing;

    public static string GetText(string key, string missing = "") => Values.GetValueOrDefault(key) is string s ? s : missing;

    public static void Set(string key, int value) => Write(key, value);

    public static void Set(string key, float value) => Write(key, value);

    public static void Set(string key, string value) => Write(key, value);

    static void Write(string key, object value)
    {
        if (Values.TryGetValue(key, out object? old) && old.Equals(value))
            return;
        Values[key] = value;
        Changed(key, value);
    }

    static void Changed(string key, object? value)
    {
        madeMeanwhile?[key] = value;
        if (changedAt < 0)
            changedAt = Time.ExactRealNow;
    }

    public static void Delete(string key)
    {
        if (Values.Remove(key))
            Changed(key, null);
    }

    public static void DeleteAll()
    {
        foreach (string key in Values.Keys.ToArray())
            Delete(key);
    }

    /// <summary>What the disk refuses is tried again a little later.</summary>
    public static void Save()
    {
        if (changedAt < 0 || values is null)
            return;
        changedAt = TryMerge() && PreferencesFile.TryWrite(values) ? -1 : Time.ExactRealNow;
    }

    /// <summary>A file that could not be read at the start holds more than we know: it must be read before it is written.</summary>
    static bool TryMerge()
    {
        if (madeMeanwhile is null)
            return true;
        if (!PreferencesFile.TryRead(out var stored))
            return false;
        foreach (var (key, value) in madeMeanwhile)
            if (value is null)
                stored.Remove(key);
            else
                stored[key] = value;
        values = stored;
        madeMeanwhile = null;
        return true;
    }

    /// <summary>Called in each frame; saves a few seconds after a change.</summary>
    internal static void Advance()
    {
        if (changedAt >= 0 && Time.ExactRealNow - changedAt > SecondsToWait)
            Save();
    }
}
