/*
 * Turns the preferences into tab-separated text and back, and keeps them in a main file and a
 * backup. Writing sorts and escapes the entries, appends a hash of them, and replaces the main
 * file before the backup. Reading keeps each line it can parse and turns to the backup when the
 * main file is missing, unreadable or damaged. A caller must heed a false from reading: the values
 * may then be incomplete, and writing them would lose what the main file holds.
 */
using System.Globalization;

namespace Corvel.Engine;

/// <summary>One line for each value and a check sum, with a backup for the day when the sum is wrong.</summary>
static class PreferencesFile
{
    const string SumKey = "\tsum\t";

    static string Main => Path.Combine(Paths.Data, "preferences.tsv");
    static string Backup => Main + ".backup";

    /// <summary>False when there is a file that cannot be read now; the values are then those of the backup.</summary>
    public static bool TryRead(out Dictionary<string, object> values)
    {
        bool canRead = TryRead(Main, out values, out bool isWhole);
        if (isWhole)
            return true;
        TryRead(Backup, out var older, out bool isBackupWhole);
        // The whole one wins and the other only fills gaps: with a=1 and b=2 in a damaged main
        // file and a=5 in a whole backup, the result is a=5 and b=2. When neither is whole, the
        // main file wins.
        var (good, rest) = isBackupWhole ? (older, values) : (values, older);
        foreach (var (key, value) in rest)
            good.TryAdd(key, value);
        values = good;
        return canRead;
    }

    static bool TryRead(string path, out Dictionary<string, object> values, out bool isWhole)
    {
        values = [];
        isWhole = false;
        try
        {
            // A missing file counts as readable but not whole, so the backup is consulted and the
            // caller may still write.
            if (File.Exists(path))
                isWhole = TryParse(File.ReadAllText(path), values);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            if (SafeFile.IsNews(path))
                Log.Warning($"The preferences cannot be read: {e.Message}");
            return false;
        }
    }

    public static bool TryWrite(Dictionary<string, object> values)
    {
        string text = string.Concat(values.OrderBy(v => v.Key, StringComparer.Ordinal).Select(ToLine));
        text += $"{SumKey}{Numbers.Hash(text)}\n";
        return SafeFile.TryWrite(Main, text, true) && SafeFile.TryWrite(Backup, text, true);
    }

    /// <summary>False when something in it is damaged; the rest is read all the same. Older files have no sum.</summary>
    static bool TryParse(string text, Dictionary<string, object> values)
    {
        int end = text.LastIndexOf(SumKey, StringComparison.Ordinal);
        // The comparison takes in the last line break, so a cut-off end shows too. An empty file
        // has neither sum nor line break and counts as damaged.
        bool isWhole = end < 0 ? text.EndsWith('\n') : text[end..] == $"{SumKey}{Numbers.Hash(text[..end])}\n";
        foreach (string line in text[..(end < 0 ? text.Length : end)].Split('\n', StringSplitOptions.RemoveEmptyEntries))
            isWhole &= TryParseLine(line, values);
        return isWhole;
    }

    static bool TryParseLine(string line, Dictionary<string, object> values)
    {
        // Escaping turns tabs and line breaks within keys and texts into %09 and %0A, so a sound
        // line has exactly three parts: key, type and value.
        string[] parts = line.Split('\t');
        if (parts.Length != 3)
            return false;
        object? value = parts[1] switch
        {
            "i" when int.TryParse(parts[2], CultureInfo.InvariantCulture, out int i) => i,
            "f" when float.TryParse(parts[2], CultureInfo.InvariantCulture, out float f) => f,
            "s" => Uri.UnescapeDataString(parts[2]),
            _ => null,
        };
        if (value is null)
            return false;
        values[Uri.UnescapeDataString(parts[0])] = value;
        return true;
    }

    static string ToLine(KeyValuePair<string, object> entry)
    {
        string value = entry.Value switch
        {
            int i => "i\t" + i.ToString(CultureInfo.InvariantCulture),
            float f => "f\t" + f.ToString("R", CultureInfo.InvariantCulture),
            _ => "s\t" + Uri.EscapeDataString((string)entry.Value),
        };
        return $"{Uri.EscapeDataString(entry.Key)}\t{value}\n";
    }
}
