/*
 * Reads one table of the help document into typed fields, so that HelpConfiguration can filter
 * pairs without checking types itself.
 */
using System.Collections;

namespace Corvel.Settings.Configurations;

/// <summary>A question of a new player; both texts are keys of the language documents.</summary>
public sealed class QuestionAnswerPair
{
    public static class Keys
    {
        public const string Question = "Question";
        public const string Answer = "Answer";
        public const string Platforms = "Platforms";
    }

    public QuestionAnswerPair(Hashtable table)
    {
        // A missing or mistyped text becomes empty, and
        // HelpConfiguration.ShouldShowQuestionAnswerPair then rejects the pair.
        Question = table[Keys.Question] as string ?? "";
        Answer = table[Keys.Answer] as string ?? "";
        Platforms = [.. (table[Keys.Platforms] as ArrayList ?? []).OfType<string>().Where(name => name.Length > 0)];
    }

    public string Question { get; }
    public string Answer { get; }
    public List<string> Platforms { get; }
}
