using Corvel.Localization.Services;

namespace Corvel.UI.Components.Text;

/// <summary>How a text breaks into lines, also in scripts that write no spaces.</summary>
public static class LocalizedTextUtility
{
    public static readonly string Space = " ";
    public static readonly string ZeroWidthSpace = "\u200B";
    public static readonly List<string> LanguagesThatDontUseSpaces = ["zh", "zh-Hant"];

    public static string GetLocalizedText(string key, string defaultValue) =>
        CoreServices.Get<ILocalizationService>()?.GetText(key, defaultValue) ?? defaultValue;

    public static List<string> SplitLines(string text, float lineWidth, Func<string, float> getWidth)
    {
        ArgumentNullException.ThrowIfNull(text);
        ArgumentNullException.ThrowIfNull(getWidth);
        ArgumentOutOfRangeException.ThrowIfNegative(lineWidth);
        string after = CoreServices.Get<ILocalizationService>()?.Locale?.ID is { } id && LanguagesThatDontUseSpaces.Contains(id) ? "" : " ";
        string separator = Space;
        if (text.Contains(ZeroWidthSpace, StringComparison.Ordinal))
        {
            text = text.Replace(Space, ZeroWidthSpace);
            separator = ZeroWidthSpace;
        }
        List<string> lines = [];
        string line = "";
        float total = 0;
        foreach (string word in text.Split(separator))
        {
            string part = word.Trim();
            if (part.Length == 0 || part == ZeroWidthSpace)
                continue;
            string piece = part + after;
            float width = getWidth(piece);
            total += width;
            if (total >= lineWidth)
            {
                if (char.IsPunctuation(part[0]) && line.Length > 0)
                {
                    line += part[0];
                    piece = part[1..] + (part.Length > 1 ? after : "");
                    width = getWidth(piece);
                }
                if (line.Length > 0)
                    lines.Add(line.Trim());
                line = "";
                total = width;
            }
            line += piece;
        }
        if (line.Trim().Length > 0)
            lines.Add(line.Trim());
        return lines;
    }

    public static string JoinLines(List<string> lines) => string.Join('\n', lines ?? throw new ArgumentNullException(nameof(lines))).Trim();

    public static string FormatMultiline(string text, float lineWidth, Func<string, float> getWidth)
    {
        ArgumentNullException.ThrowIfNull(text);
        return string.Join('\n', text.Split('\n').Select(paragraph => JoinLines(SplitLines(paragraph, lineWidth, getWidth))));
    }
}
