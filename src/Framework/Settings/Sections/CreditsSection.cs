using Corvel.Settings.Configurations;

namespace Corvel.Settings.Sections;

public class CreditsSection : TextSection
{
    const string KeyStart = "CREDITS_";

    protected override string GetContent(SettingsConfiguration? configuration)
    {
        if (configuration == null)
            return "";
        string[] lines = configuration.Credits.ReplaceLineEndings("\n").TrimEnd('\n').Split('\n');
        return string.Join('\n', lines.Select(Translate));
    }

    /// <summary>Lines that are keys speak the player's language; names are the same in all.</summary>
    static string Translate(string line) => line.StartsWith(KeyStart, StringComparison.Ordinal) ? GetText(line) ?? line : line;
}
