using System.Globalization;
using System.Text.RegularExpressions;

namespace Corvel.Engine;

/// <summary>A line of a script does not hold; the message says what is the case instead.</summary>
public sealed class ScriptException(string message) : Exception(message);

/// <summary>The words of one line. Names may have several, up to the next keyword; what stands in quotes is no keyword.</summary>
sealed partial class ScriptWords
{
    static readonly string[] keywords = ["to", "in", "for", "within", "radius", "turns", "times"];

    readonly List<(string Text, bool IsQuoted)> words = [];
    int at;

    [GeneratedRegex(
        """
            "([^"]*)"|(\S+)
            """
    )]
    private static partial Regex Word { get; }

    [GeneratedRegex(@"^([+-]?[\d.]+),([+-]?[\d.]+)$")]
    private static partial Regex Pair { get; }

    public ScriptWords(string line)
    {
        foreach (Match m in Word.Matches(line))
        {
            if (m.Value[0] == '#' && (m.Length == 1 || !char.IsDigit(m.Value[1])))
                break; // a comment
            words.Add(m.Value[0] == '"' ? (m.Groups[1].Value, true) : (m.Value, false));
        }
    }

    public bool IsAtEnd => at >= words.Count;

    public bool Take(string keyword)
    {
        if (IsAtEnd || words[at].IsQuoted || words[at].Text != keyword)
            return false;
        at++;
        return true;
    }

    public string Next(string what) => IsAtEnd ? throw new ScriptException($"{what} is missing") : words[at++].Text;

    public string Name()
    {
        int from = at;
        while (
            !IsAtEnd
            && (words[at].IsQuoted || !keywords.Contains(words[at].Text) && words[at].Text[0] != '#' && !Pair.IsMatch(words[at].Text))
        )
            at++;
        return at > from ? string.Join(' ', words[from..at].Select(w => w.Text)) : throw new ScriptException("a name is missing");
    }

    /// <summary>The number behind a keyword.</summary>
    public float Number(string keyword, float otherwise)
    {
        if (!Take(keyword))
            return otherwise;
        string word = Next("a number");
        return float.TryParse(word, CultureInfo.InvariantCulture, out float number) && number >= 0
            ? number
            : throw new ScriptException($"'{word}' is no number");
    }

    /// <summary>A number at the end of the line, behind its keyword, which may be left out where no name ends with a number.</summary>
    public float LastNumber(string keyword, float otherwise, bool isKeywordNeeded = false)
    {
        if (IsAtEnd || words[^1].IsQuoted || !float.TryParse(words[^1].Text, CultureInfo.InvariantCulture, out float number))
            return otherwise;
        bool hasKeyword = words.Count > at + 1 && words[^2] == (keyword, false);
        if (isKeywordNeeded && !hasKeyword)
            return otherwise;
        words.RemoveRange(words.Count - (hasKeyword ? 2 : 1), hasKeyword ? 2 : 1);
        return number;
    }

    public string Rest()
    {
        string rest = string.Join(' ', words.Skip(at).Select(w => w.Text));
        at = words.Count;
        return rest;
    }

    /// <summary>"NAME #2 +10,20": the second of that name, and a way from its middle. Or a place on the screen.</summary>
    public ScriptTarget Target()
    {
        if (TakePair() is { } place)
            return new ScriptTarget("", 1, place);
        string name = Name();
        int number = 1;
        if (!IsAtEnd && words[at] is { IsQuoted: false, Text: ['#', .. var digits] })
        {
            if (!int.TryParse(digits, out number) || number < 1)
                throw new ScriptException($"'#{digits}' is no number");
            at++;
        }
        return new ScriptTarget(name, number, TakePair() ?? default);
    }

    Vector2? TakePair()
    {
        if (IsAtEnd || words[at].IsQuoted || Pair.Match(words[at].Text) is not { Success: true } m)
            return null;
        at++;
        return new Vector2(
            float.Parse(m.Groups[1].Value, CultureInfo.InvariantCulture),
            float.Parse(m.Groups[2].Value, CultureInfo.InvariantCulture)
        );
    }

    public void End()
    {
        if (!IsAtEnd)
            throw new ScriptException($"'{words[at].Text}' is not understood");
    }
}
