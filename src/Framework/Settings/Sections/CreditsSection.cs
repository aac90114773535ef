using Corvel.Settings.Configurations;

namespace Corvel.Settings.Sections;

public class CreditsSection : TextSection
{
    const string KeyStart = "CREDITS_";

    /// <summary>Lines that are keys speak the player's language; names are the same in all.</summary>
    protected override string GetContent(SettingsConfiguration? configuration) =>
        configuration == null
            ? ""
            : string.Join('\n', configuration.Credits.ReplaceLineEndings("\n").TrimEnd('\n').Split('\n').Select(Translate));

    static string Translate(string line) => line.StartsWith(KeyStart, StringComparison.Ordinal) ? GetText(line) ?? line : line;
}
