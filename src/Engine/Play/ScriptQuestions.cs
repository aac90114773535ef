/*
 * Answers a script's question by passing the rest of its line to the function stored under its
 * first word. Null means that it holds, and a text says what is the case instead. A question that
 * is written wrongly throws a `ScriptException`, so it stays distinct from one that merely does
 * not hold yet. The word "value" goes through `Compare`, which lets `Read` walk from an object to
 * a member by reflection.
 */
using System.Globalization;
using System.Reflection;

namespace Corvel.Engine;

/// <summary>What scripts may wait for and expect, by its first word: "view MAIN_MENU", "object Bowl".</summary>
public static class ScriptQuestions
{
    static readonly Dictionary<string, Func<string, string?>> all = [];

    static ScriptQuestions()
    {
        AddOwn();
        Statics.OnReset(() =>
        {
            // Drops words that were added through `Add`, then puts the built-in ones back.
            all.Clear();
            AddOwn();
        });
    }

    static void AddOwn()
    {
        all["object"] = path => ScriptTarget.Find(path) is null ? $"there is no active '{path}'" : null;
        all["scene"] = name => Scenes.ByName(name) is null ? $"loaded are {string.Join(", ", Scenes.Loaded.Select(s => s.Name))}" : null;
        all["text"] = text => SceneObject.FindAll<SceneText>().Exists(t => t.Text.Contains(text)) ? null : $"nothing shows '{text}'";
        all["value"] = Compare;
    }

    /// <summary>The answer is none when it holds, else what is the case instead.</summary>
    public static void Add(string word, Func<string, string?> answer) => all[word] = answer;

    internal static string? Ask(string word, string rest) =>
        all.TryGetValue(word, out var answer)
            ? answer(rest)
            : throw new ScriptException($"nobody knows what '{word}' is; known are {string.Join(", ", all.Keys.Order())}");

    /// <summary>"Bowl Mixer.Progress > 0.5": a member of a component on the object.</summary>
    static string? Compare(string text)
    {
        int at = text.IndexOfAny(['=', '<', '>']);
        if (at < 0)
            throw new ScriptException("write OBJECT Component.Member = value");
        string wanted = text[(at + 1)..].Trim();
        if (Read(text[..at], out string has) is { } missing)
            return missing;
        // The single `&` runs both parses, so that `a` and `b` are both assigned for the
        // comparison below.
        bool areNumbers =
            double.TryParse(has, CultureInfo.InvariantCulture, out double a)
            & double.TryParse(wanted, CultureInfo.InvariantCulture, out double b);
        // Numbers count as equal when less than 0.001 apart: 0.5 and 0.5004 match, 0.5 and 0.502
        // do not. If either side is no number, `<` and `>` never hold and equality compares text
        // without regard to case.
        bool holds = text[at] switch
        {
            '<' => areNumbers && a < b,
            '>' => areNumbers && a > b,
            _ => areNumbers ? Math.Abs(a - b) < 0.001 : string.Equals(has, wanted, StringComparison.OrdinalIgnoreCase),
        };
        return holds ? null : $"it is '{has}'";
    }

    /// <summary>"Bowl Mixer.Progress": what that member holds. The answer is what is missing.</summary>
    internal static string? Read(string text, out string found)
    {
        found = "";
        text = text.Trim();
        // Splits at the last space, so the object's name may contain spaces: "Big Bowl
        // Mixer.Progress" gives the path "Big Bowl" and the members "Mixer" and "Progress".
        int dot = text.LastIndexOf(' ');
        if (dot < 0)
            throw new ScriptException("write OBJECT Component.Member");
        string path = text[..dot].Trim();
        string[] members = text[(dot + 1)..].Split('.');
        if (ScriptTarget.Find(path) is not { } o)
            return $"there is no active '{path}'";
        object? value = null;
        // Compares the exact type name, so a base class is not found by its name. Among several of
        // the same name the last one wins.
        foreach (var component in o.Components)
            if (component.GetType().Name == members[0])
                value = component;
        if (value is null)
            return $"'{path}' has no {members[0]}";
        foreach (string member in members.Skip(1))
        {
            const BindingFlags Any = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
            // Taken anew from the value at each step, so members of the actual type are found even
            // where the declared type lacks them.
            var type = value.GetType();
            if (type.GetProperty(member, Any) is { } property)
                value = property.GetValue(value);
            else if (type.GetField(member, Any) is { } field)
                value = field.GetValue(value);
            else
                throw new ScriptException($"{type.Name} has no '{member}'");
            if (value is null)
                break;
        }
        // The invariant culture writes 0.5 with a point on every machine, which is how `Compare`
        // parses it again.
        found = Convert.ToString(value, CultureInfo.InvariantCulture) ?? "";
        return null;
    }
}
