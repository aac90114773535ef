/*
 * Moves signs that may not begin a line down together with the sign before them, by writing line
 * breaks into the text itself. FormatText lays the text out and hands the lines to GenerateText,
 * which inserts the breaks and answers whether it changed something; a change calls for a new
 * layout, so the two take turns until a pass leaves the text alone. The two static lists are
 * scratch space shared between calls, so passes must not overlap.
 */
namespace Corvel.UI;

/// <summary>Keeps closing marks from beginning a line: the sign before them comes down with them.</summary>
public static class TextLineBreakFormatter
{
    static readonly List<char> s_avoidAtStartOfLine =
    [
        '\uFF0C',
        ',',
        '\u3002',
        '\uFF01',
        '\uFF1F',
        '\uFF1A',
        ';',
        '\u300D',
        '\u300F',
        '\uFF3D',
        '\uFF5D',
        '\uFF1E',
        '\u300B',
        '\u3009',
        '\uFF0D',
        '\u22EF',
        '\uFF09',
        '\uFF08',
        '\u3001',
    ];
    static readonly List<char> s_leadingCharacters = [];
    static readonly List<int> s_leadingCharactersIndex = [];

    public static void FormatText(WidgetText? text)
    {
        if (text == null)
        {
            Log.Warning("Cannot find text to reformat.");
            return;
        }
        // Pending layout is settled first, because the loop wraps the text to the size of its
        // Rect.
        Layout.AllNow();
        var generator = new TextLayout();
        do generator.Set(text.Text, text.Settings, text.Rect.Size);
        while (GenerateText(generator.Lines, text.Text, text));
    }

    /// <summary>False when no line had to change.</summary>
    static bool GenerateText(IReadOnlyList<TextLine> lines, string value, WidgetText text)
    {
        s_leadingCharacters.Clear();
        s_leadingCharactersIndex.Clear();
        foreach (var line in lines)
        {
            // A line that starts at the end of the text has no first sign to look up.
            if (line.Start >= value.Length)
                continue;
            s_leadingCharactersIndex.Add(line.Start);
            s_leadingCharacters.Add(value[line.Start]);
        }
        // Counts the breaks put in so far. The starts were measured before them, so each later one
        // has moved on by that many places.
        int offset = 0;
        for (int i = 0; i < s_leadingCharacters.Count; i++)
        {
            if (!s_avoidAtStartOfLine.Contains(s_leadingCharacters[i]))
                continue;
            // With "ab,c" wrapped before the comma, the start is 2 and the search begins at 1, on
            // 'b'. The break goes in there and gives "a\nb,c".
            int at = FindNextMostValidIndex(value, offset + s_leadingCharactersIndex[i] - 1);
            if (at <= 0 || value[at] == '\n' || value[at - 1] == '\n')
                continue; // nothing before it that could come down
            value = value.Insert(at, "\n");
            offset++;
        }
        if (offset > 0)
            text.Text = value;
        return offset > 0;
    }

    /// <summary>
    /// Walks back over a run of listed signs to the nearest other one. If there is none it returns
    /// the index it was given, which is -1 for the first line.
    /// </summary>
    static int FindNextMostValidIndex(string text, int index)
    {
        for (int at = index; at >= 0; at--)
            if (!s_avoidAtStartOfLine.Contains(text[at]))
                return at;
        return index;
    }

    public static void PrintTextGenerator(TextLayout generator) =>
        Print("GENERATOR INFO", generator.GetType().GetProperties().Select(p => (p.Name, p.GetValue(generator))));

    public static void PrintTextGenerationSettings(TextSettings settings) =>
        Print("GENERATOR SETTINGS INFO", Fields.Of(typeof(TextSettings)).Select(f => (f.Name, f.Get(settings))));

    static void Print(string what, IEnumerable<(string Name, object? Value)> values)
    {
        Log.Info($"<color=yellow>===PRINTING TEXT {what}===</color>");
        foreach (var (name, value) in values)
            Log.Info($"{name}: {value}");
    }
}
