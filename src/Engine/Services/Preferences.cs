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

/// <summary>Texts by key in the user's settings folder, for this user's eyes only: they survive the deletion of the game's data.</summary>
public static class DeviceStore
{
    static readonly Dictionary<string, string> refused = [];

    static DeviceStore() => Statics.OnReset(refused.Clear);

    static string FileOf(string key) =>
        Path.Combine(
            Paths.Settings,
            "Device",
            Convert.ToHexStringLower(System.Security.Cryptography.SHA256.HashData(System.Text.Encoding.UTF8.GetBytes(key)))[..24] + ".txt"
        );

    public static string? Get(string key)
    {
        if (refused.TryGetValue(key, out string? waiting))
            return waiting;
        try
        {
            return File.Exists(FileOf(key)) ? File.ReadAllText(FileOf(key)) : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    /// <summary>False when the disk refuses; the value is kept for `Complete`.</summary>
    public static bool Set(string key, string value)
    {
        bool isWritten = SafeFile.TryWrite(FileOf(key), value, isPrivate: true);
        if (isWritten)
            refused.Remove(key);
        else
            refused[key] = value;
        return isWritten;
    }

    /// <summary>Writes what the disk has refused so far. What is signed with a key that is not stored could never be read again.</summary>
    public static bool Complete()
    {
        if (refused.Count > 0)
            foreach (var (key, value) in refused.ToArray())
                Set(key, value);
        return refused.Count == 0;
    }

    public static void Delete(string key)
    {
        refused.Remove(key);
        if (File.Exists(FileOf(key)))
            File.Delete(FileOf(key));
    }
}
