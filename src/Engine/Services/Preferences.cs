using System.Globalization;

namespace Corvel.Engine;

/// <summary>Small values by key: whole numbers, floats, texts. In memory at once, on disk a little later, on pause and on quit.</summary>
public static class Preferences
{
    const string FileName = "preferences.tsv";
    static Dictionary<string, object>? values;
    static double changedAt = -1;

    static Preferences()
    {
        Statics.OnReset(() =>
        {
            values = null;
            changedAt = -1;
        });
    }

    static Dictionary<string, object> Values
    {
        get
        {
            if (values is not null)
                return values;
            values = [];
            try
            {
                string file = Path.Combine(Paths.Data, FileName);
                if (File.Exists(file))
                    foreach (string line in File.ReadLines(file))
                        ReadLine(line);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                Log.Warning($"The preferences cannot be read: {e.Message}");
            }
            return values;
        }
    }

    static void ReadLine(string line)
    {
        string[] parts = line.Split('\t');
        if (parts.Length != 3)
            return;
        string key = Uri.UnescapeDataString(parts[0]);
        if (parts[1] == "i" && int.TryParse(parts[2], CultureInfo.InvariantCulture, out int i))
            values![key] = i;
        else if (parts[1] == "f" && float.TryParse(parts[2], CultureInfo.InvariantCulture, out float f))
            values![key] = f;
        else if (parts[1] == "s")
            values![key] = Uri.UnescapeDataString(parts[2]);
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
        Changed();
    }

    static void Changed()
    {
        if (changedAt < 0)
            changedAt = Time.ExactRealNow;
    }

    public static void Delete(string key)
    {
        if (Values.Remove(key))
            Changed();
    }

    public static void DeleteAll()
    {
        Values.Clear();
        Changed();
    }

    public static void Save()
    {
        if (changedAt < 0 || values is null)
            return;
        changedAt = -1;
        SafeFile.TryWrite(
            Path.Combine(Paths.Data, FileName),
            string.Concat(
                values
                    .OrderBy(v => v.Key, StringComparer.Ordinal)
                    .Select(v =>
                        Uri.EscapeDataString(v.Key)
                        + "\t"
                        + v.Value switch
                        {
                            int i => "i\t" + i.ToString(CultureInfo.InvariantCulture),
                            float f => "f\t" + f.ToString("R", CultureInfo.InvariantCulture),
                            _ => "s\t" + Uri.EscapeDataString((string)v.Value),
                        }
                        + "\n"
                    )
            )
        );
    }

    /// <summary>A few seconds after a change.</summary>
    internal static void Advance()
    {
        if (changedAt >= 0 && Time.ExactRealNow - changedAt > 3)
            Save();
    }
}
