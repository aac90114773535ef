/*
 * Restyles, trims and searches strings, and handles ANSI colour codes. The case converters all go
 * through Restyle, which cuts words and changes case in one pass. The searches over several
 * patterns go through Any; the AnyOf forms try the invariant culture as well when asked for the
 * current one. The two ANSI methods share the colour table.
 */
using System.Text;

namespace Corvel.Extensions;

public static class StringExtensions
{
    /// <summary>
    /// The order matters: both ANSI methods walk the table from the top, not the text from its
    /// start.
    /// </summary>
    static readonly (string Code, string Name)[] s_ansiColorMap =
    [
        ("[0m", "white"),
        ("[90m", "grey"),
        ("[91m", "red"),
        ("[92m", "green"),
        ("[93m", "yellow"),
        ("[94m", "blue"),
    ];

    enum Case
    {
        Lower,
        Upper,
        Title,
    }

    /// <summary>Cuts a name into words and joins them in another style.</summary>
    static string Restyle(string self, Case style, char? separator, bool lowerFirst = false)
    {
        ArgumentNullException.ThrowIfNull(self);
        var text = new StringBuilder();
        bool cut = false;
        for (int i = 0; i < self.Length; i++)
        {
            char c = self[i];
            // Marks are dropped and only remembered, so several in a row make one cut and trailing
            // ones leave nothing behind.
            if (!char.IsLetter(c) && !char.IsDigit(c))
            {
                cut = true;
                continue;
            }
            bool starts = false;
            if (i > 0)
            {
                char p = self[i - 1];
                // A word starts after a mark, at a change between lower and upper case or between
                // letters and digits, and at the last capital of a run when a small letter
                // follows. In snake case, "HTTPServer2" thus becomes "http_server_2".
                starts =
                    cut
                    || char.IsUpper(c) && char.IsLower(p)
                    || char.IsLetter(c) && char.IsDigit(p)
                    || char.IsDigit(c) && char.IsLetter(p)
                    || char.IsUpper(c) && i + 1 < self.Length && char.IsLower(self[i + 1]);
            }
            if (starts && separator is { } s)
                text.Append(s);
            // The first character is no word start, so lowerFirst alone decides its case in title
            // style: "user id" gives "userId" with it and "UserId" without.
            bool upper = style == Case.Upper || style == Case.Title && (starts || i == 0 && !lowerFirst);
            text.Append(upper ? char.ToUpperInvariant(c) : char.ToLowerInvariant(c));
            cut = false;
        }
        return text.ToString();
    }

    public static string ToCamelCaseInvariant(this string self) => Restyle(self, Case.Title, null, true);

    public static string ToPascalCaseInvariant(this string self) => Restyle(self, Case.Title, null);

    public static string ToTitleCaseInvariant(this string self, char separator = ' ') => Restyle(self, Case.Title, separator);

    public static string ToSnakeCaseInvariant(this string self) => Restyle(self, Case.Lower, '_');

    public static string ToConstantCaseInvariant(this string self) => Restyle(self, Case.Upper, '_');

    public static string ToKebabCaseInvariant(this string self) => Restyle(self, Case.Lower, '-');

    public static string ToKebabCase(this string self) => self.ToKebabCaseInvariant();

    /// <summary>
    /// An underscore goes before a capital or non-letter that follows a letter: "BigTree2" gives
    /// "BIG_TREE_2", and "Tree12" gives "TREE_12". Each capital of a run is cut off, so "UIRoot"
    /// gives "U_I_ROOT".
    /// </summary>
    public static string AssetNameToEnum(this string self)
    {
        ArgumentNullException.ThrowIfNull(self);
        var text = new StringBuilder();
        // The first branch needs no upper-casing, since its character is a capital or no letter.
        for (int i = 0; i < self.Length; i++)
            if (i > 0 && char.IsLetter(self[i - 1]) && (!char.IsLetter(self[i]) || char.IsUpper(self[i])))
                text.Append('_').Append(self[i]);
            else
                text.Append(char.ToUpperInvariant(self[i]));
        return text.ToString();
    }

    /// <summary>
    /// Turns "BIG_TREE_2" into "BigTree2". Dropping empty parts keeps part[0] valid when
    /// underscores are doubled or stand at an end.
    /// </summary>
    public static string EnumToAssetName(this string self)
    {
        ArgumentNullException.ThrowIfNull(self);
        return string.Concat(
            self.ToLowerInvariant()
                .Split('_', StringSplitOptions.RemoveEmptyEntries)
                .Select(part => char.ToUpperInvariant(part[0]) + part[1..])
        );
    }

    /// <summary>
    /// Takes off one occurrence at most, so a repeated prefix stays after the first.
    /// </summary>
    public static string TrimPrefix(this string self, string prefix)
    {
        ArgumentNullException.ThrowIfNull(self);
        return self.StartsWith(prefix, StringComparison.CurrentCulture) ? self[prefix.Length..] : self;
    }

    public static string TrimSuffix(this string self, string suffix)
    {
        ArgumentNullException.ThrowIfNull(self);
        return self.EndsWith(suffix, StringComparison.CurrentCulture) ? self[..^suffix.Length] : self;
    }

    /// <summary>
    /// The suffix counts towards the length: "abcdefgh" cut to 5 with "..." gives "ab...". A suffix
    /// longer than the length throws once a cut is needed.
    /// </summary>
    public static string Truncate(this string self, int length, string? suffix = null)
    {
        ArgumentNullException.ThrowIfNull(self);
        return length >= self.Length ? self : self[..(length - (suffix?.Length ?? 0))] + suffix;
    }

    /// <summary>
    /// For the current culture a match under the invariant culture is enough; other comparisons run
    /// once, as given. An empty substring is found in every string.
    /// </summary>
    public static bool Contains(this string self, string substring, StringComparison comparison = StringComparison.CurrentCulture)
    {
        ArgumentNullException.ThrowIfNull(substring);
        ArgumentNullException.ThrowIfNull(self);
        return comparison == StringComparison.CurrentCulture && self.IndexOf(substring, StringComparison.InvariantCulture) >= 0
            || self.IndexOf(substring, comparison) >= 0;
    }

    /// <summary>
    /// The name puts the caller's own parameter into the exception. An empty list gives false, and
    /// the first hit ends the search.
    /// </summary>
    static bool Any(string self, IList<string> patterns, string name, Func<string, bool> test)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(patterns, name);
        foreach (string pattern in patterns)
            if (test(pattern))
                return true;
        return false;
    }

    /// <summary>
    /// Ignores case by default, whereas ContainsAnyOf by default does not, so swapping one for the
    /// other can change results.
    /// </summary>
    public static bool ContainsAny(
        this string self,
        IList<string> substrings,
        StringComparison comparison = StringComparison.OrdinalIgnoreCase
    ) => Any(self, substrings, nameof(substrings), p => self.IndexOf(p, comparison) >= 0);

    /// <summary>
    /// Contains is called in its static form because self.Contains(p, comparison) would bind to
    /// string's own method and lose the extra invariant try.
    /// </summary>
    public static bool ContainsAnyOf(
        this string self,
        string[] substrings,
        StringComparison comparison = StringComparison.CurrentCulture
    ) => Any(self, substrings, nameof(substrings), p => Contains(self, p, comparison));

    public static bool StartsWithAny(
        this string self,
        IList<string> prefixes,
        StringComparison comparison = StringComparison.OrdinalIgnoreCase
    ) => Any(self, prefixes, nameof(prefixes), p => self.StartsWith(p, comparison));

    /// <summary>
    /// The whole list is tried under the invariant culture first, then again under the current one.
    /// </summary>
    public static bool StartsWithAnyOf(
        this string self,
        string[] prefixes,
        StringComparison comparison = StringComparison.CurrentCulture
    ) =>
        comparison == StringComparison.CurrentCulture && self.StartsWithAny(prefixes, StringComparison.InvariantCulture)
        || self.StartsWithAny(prefixes, comparison);

    public static bool EndsWithAny(
        this string self,
        IList<string> suffixes,
        StringComparison comparison = StringComparison.OrdinalIgnoreCase
    ) => Any(self, suffixes, nameof(suffixes), p => self.EndsWith(p, comparison));

    public static bool EndsWithAnyOf(this string self, string[] suffixes, StringComparison comparison = StringComparison.CurrentCulture) =>
        comparison == StringComparison.CurrentCulture && self.EndsWithAny(suffixes, StringComparison.InvariantCulture)
        || self.EndsWithAny(suffixes, comparison);

    /// <summary>
    /// The struct constraint also admits types that are no enums, hence the check at run time.
    /// Enum.TryParse accepts numbers too, so "7" succeeds even if no member has that value.
    /// </summary>
    public static bool TryParse<TEnum>(this string self, bool ignoreCase, out TEnum result)
        where TEnum : struct
    {
        ArgumentNullException.ThrowIfNull(self);
        if (!typeof(TEnum).IsEnum)
            throw new ArgumentException("@TEnum is not an enumeration type.");
        return Enum.TryParse(self, ignoreCase, out result);
    }

    /// <summary>Only the first code that the text holds becomes a tag.</summary>
    public static string? ConvertAnsiColorToRichText(this string? self)
    {
        if (string.IsNullOrEmpty(self))
            return self;
        foreach (var (code, name) in s_ansiColorMap)
        {
            if (!self.Contains(code, StringComparison.Ordinal))
                continue;
            // All occurrences of the chosen code go, so "[92mok" gives "<color=green>ok</color>";
            // a text of nothing but that code gives an empty string, without a tag.
            string rest = self.Replace(code, "", StringComparison.Ordinal);
            return rest.Length == 0 ? "" : $"<color={name}>{rest}</color>";
        }
        return self;
    }

    /// <summary>
    /// One pass takes each code off at most once, in table order: "ok[91m[0m" loses "[0m" first,
    /// then "[91m", and gives "ok".
    /// </summary>
    public static string? TrimEndAnsiColors(this string? self)
    {
        if (string.IsNullOrEmpty(self))
            return self;
        foreach (var (code, _) in s_ansiColorMap)
            if (self.EndsWith(code, StringComparison.CurrentCulture))
                self = self[..^code.Length];
        return self;
    }
}
