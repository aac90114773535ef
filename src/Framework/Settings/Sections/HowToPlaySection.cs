/*
 * Builds the help text from pairs of localization keys, with the question in bold above its
 * answer.
 */
using System.Text;
using Corvel.Settings.Configurations;

namespace Corvel.Settings.Sections;

public class HowToPlaySection : TextSection
{
    protected override string GetContent(SettingsConfiguration? configuration) =>
        configuration == null ? "" : GetContent(configuration.HowToPlay);

    public static string GetContent(IEnumerable<KeyValuePair<string, string>> howToPlay)
    {
        var text = new StringBuilder();
        foreach (var (questionKey, answerKey) in howToPlay)
        {
            string? question = GetText(questionKey);
            string? answer = GetText(answerKey);
            // A pair that lacks either text is left out whole.
            if (!string.IsNullOrEmpty(question) && !string.IsNullOrEmpty(answer))
            {
                // Tags are closed on each line, so bold never runs across a line break.
                foreach (string line in question.Split('\n'))
                    text.Append("<b>").Append(line).Append("</b>\n");
                text.Append(answer).Append('\n');
            }
            text.Append('\n');
        }
        // Removes the blank lines that pairs leave at either end.
        return text.ToString().Trim('\n');
    }
}
