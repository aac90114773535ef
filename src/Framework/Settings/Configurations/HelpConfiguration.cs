/*
 * Reads the addresses of the help page and a list of questions with answers from one document.
 * LoadFromJsonFile fills both, and lets a pair into HowToPlay only if it suits the platform and
 * its question is new.
 */
using System.Collections;
using Corvel.Configurations.Filtering;
using Corvel.Json;
using Corvel.Localization;

namespace Corvel.Settings.Configurations;

public sealed class HelpConfiguration : FilterableConfiguration
{
    public static class Keys
    {
        public const string HelpAndFaqUrl = "HelpAndFaqUrl";
        public const string HowToPlay = "HowToPlay";
    }

    const string Tag = "Settings";
    static readonly string[] s_platformKeywords = ["GOOGLEPLAY", "ANDROID"];

    readonly LocalizedUrl _helpAndFaqUrl = new();
    readonly List<KeyValuePair<string, string>> _howToPlay = [];

    public override string Key => "Help";
    public string HelpAndFaqUrl => _helpAndFaqUrl.Url;

    /// <summary>Answers by question, in the document's order.</summary>
    public IReadOnlyList<KeyValuePair<string, string>> HowToPlay => _howToPlay;

    /// <summary>
    /// The platform names are compared with letter case: "IOS" with "ANDROID" passes, "Android"
    /// alone fails. A pair that names no platform is not shown, because the intersection is empty.
    /// </summary>
    public static bool ShouldShowQuestionAnswerPair(QuestionAnswerPair pair) =>
        pair.Answer.Length > 0 && pair.Question.Length > 0 && pair.Platforms.Intersect(s_platformKeywords).Any();

    protected override void LoadFromJsonFile(JsonFile? document)
    {
        if (document == null)
            return;
        // Without a table here the addresses of an earlier load stay, whereas the pairs below are
        // rebuilt from nothing.
        if (document.Values[Keys.HelpAndFaqUrl] is Hashtable addresses)
            _helpAndFaqUrl.Load(addresses);
        _howToPlay.Clear();
        foreach (var table in (document.Values[Keys.HowToPlay] as ArrayList ?? []).OfType<Hashtable>())
        {
            var pair = new QuestionAnswerPair(table);
            if (!ShouldShowQuestionAnswerPair(pair))
                continue;
            // The first of two equal questions wins; the later one is logged and dropped.
            if (_howToPlay.Exists(known => known.Key == pair.Question))
                Zizorada.LogWarningFormat(
                    Tag,
                    "Attempted to add the same {0} twice. Check your Help.json file for conflicts.",
                    pair.Question
                );
            else
                _howToPlay.Add(new(pair.Question, pair.Answer));
        }
    }
}
