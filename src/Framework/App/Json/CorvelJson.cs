/*
 * Decodes JSON by recursive descent and encodes values back into text. In reading, ParseValue
 * peeks at the next token and hands over to the parser for that kind, while one index passed by
 * reference moves through the text. A Failure thrown at any depth ends in JSONDecode, which keeps
 * the index for the error methods. In writing, WriteValue picks a form by runtime type, and one
 * value that cannot be written makes the whole result null. JSONFormat works apart from both, on
 * finished text. The outcome of the last decode is static, so read it before the next call.
 */
using System.Collections;
using System.Globalization;
using System.Text;

namespace Corvel.Json;

/// <summary>
/// Reads JSON into tables, lists, texts, doubles, booleans and null, and writes such values. The written form is binding:
/// files are compared and signed by it.
/// </summary>
public static class CorvelJson
{
    /// <summary>
    /// Stands for the end of the text as well as for a character that starts no token; the parsers
    /// treat both as a failure.
    /// </summary>
    public const int TokenNone = 0;
    public const int TokenCurlyOpen = 1;
    public const int TokenCurlyClose = 2;
    public const int TokenSquaredOpen = 3;
    public const int TokenSquaredClose = 4;
    public const int TokenColon = 5;
    public const int TokenComma = 6;
    public const int TokenString = 7;
    public const int TokenNumber = 8;
    public const int TokenTrue = 9;
    public const int TokenFalse = 10;
    public const int TokenNull = 11;
    public const int BuilderCapacity = 2000;
    internal const int Indent = 4;
    /// <summary>
    /// Bounds the recursion, because a stack overflow cannot be caught in .NET and would end the
    /// process.
    /// </summary>
    const int DeepestLevel = 512;

    /// <summary>
    /// -1 means that no error is recorded; otherwise it is the position where parsing stopped.
    /// </summary>
    public static int LastErrorIndex { get; private set; } = -1;
    public static string? LastDecode { get; private set; } = "";

    /// <summary>
    /// Private, so that JSONDecode catches only what the parsers themselves reject.
    /// </summary>
    sealed class Failure : Exception;

    // --- reading

    public static object? JSONDecode(string? json)
    {
        LastDecode = json;
        if (json is null)
            return null;
        int index = 0;
        try
        {
            object? value = ParseValue(json, ref index, 0);
            LastErrorIndex = -1;
            return value;
        }
        catch (Failure)
        {
            LastErrorIndex = index;
            return null;
        }
    }

    public static bool LastDecodeSuccessful() => LastErrorIndex == -1;

    public static int GetLastErrorIndex() => LastErrorIndex;

    public static string GetLastErrorSnippet()
    {
        if (LastErrorIndex == -1 || string.IsNullOrEmpty(LastDecode))
            return "";
        // Shows up to 5 characters before the error and 15 after it: index 10 in a text of 100
        // gives positions 5 to 25. Near an end of the text the piece is shorter.
        int from = Math.Max(0, LastErrorIndex - 5);
        int to = Math.Min(LastErrorIndex + 15, LastDecode.Length - 1);
        return from > to ? "" : LastDecode[from..(to + 1)];
    }

    /// <summary>
    /// The index is passed by value, so peeking does not move the caller's position.
    /// </summary>
    static int LookAhead(string json, int index) => NextToken(json, ref index);

    /// <summary>
    /// Moves past blanks and the token it finds. For a string that is only the opening quote, and
    /// for a number only its first character, so ParseNumber must start from a position that has
    /// not gone through here.
    /// </summary>
    static int NextToken(string json, ref int index)
    {
        while (index < json.Length && (json[index] is ' ' or '\t' or '\n' or '\r'))
            index++;
        if (index >= json.Length)
            return TokenNone;
        char c = json[index];
        int kind = c switch
        {
            '{' => TokenCurlyOpen,
            '}' => TokenCurlyClose,
            '[' => TokenSquaredOpen,
            ']' => TokenSquaredClose,
            ',' => TokenComma,
            ':' => TokenColon,
            '"' => TokenString,
            '-' or >= '0' and <= '9' => TokenNumber,
            _ => TokenNone,
        };
        if (kind != TokenNone)
        {
            index++;
            return kind;
        }
        // Compares just the length of the word; what follows it is left for the next token. Text
        // that ends within the word does not match.
        foreach (var (word, token) in ((string, int)[])[("true", TokenTrue), ("false", TokenFalse), ("null", TokenNull)])
            if (string.CompareOrdinal(json, index, word, 0, word.Length) == 0)
            {
                index += word.Length;
                return token;
            }
        return TokenNone;
    }

    static object? ParseValue(string json, ref int index, int depth)
    {
        // The outermost value has depth 0, so 513 nested empty brackets still parse, while
        // anything inside the 513th fails.
        if (depth > DeepestLevel)
            throw new Failure();
        switch (LookAhead(json, index))
        {
            case TokenString:
                return ParseString(json, ref index);
            case TokenNumber:
                return ParseNumber(json, ref index);
            case TokenCurlyOpen:
                return ParseObject(json, ref index, depth);
            case TokenSquaredOpen:
                return ParseArray(json, ref index, depth);
            case TokenTrue:
                NextToken(json, ref index);
                return true;
            case TokenFalse:
                NextToken(json, ref index);
                return false;
            case TokenNull:
                NextToken(json, ref index);
                return null;
            default:
                throw new Failure();
        }
    }

    static Hashtable ParseObject(string json, ref int index, int depth)
    {
        Hashtable table = [];
        NextToken(json, ref index);
        while (true)
            switch (LookAhead(json, index))
            {
                case TokenNone:
                    throw new Failure();
                // Commas are skipped wherever they stand between entries, so {"a":1,,"b":2,} gives
                // two entries.
                case TokenComma:
                    NextToken(json, ref index);
                    break;
                case TokenCurlyClose:
                    NextToken(json, ref index);
                    return table;
                default:
                    // Anything but a string in this place fails inside ParseString.
                    string name = ParseString(json, ref index);
                    if (NextToken(json, ref index) != TokenColon)
                        throw new Failure();
                    // Of two entries with the same name, the later one replaces the earlier.
                    table[name] = ParseValue(json, ref index, depth + 1);
                    break;
            }
    }

    static ArrayList ParseArray(string json, ref int index, int depth)
    {
        ArrayList list = [];
        NextToken(json, ref index);
        while (true)
            switch (LookAhead(json, index))
            {
                case TokenNone:
                    throw new Failure();
                // As in objects, extra commas add nothing: [1,,2,] gives two elements.
                case TokenComma:
                    NextToken(json, ref index);
                    break;
                case TokenSquaredClose:
                    NextToken(json, ref index);
                    return list;
                // A stray colon or curly bracket also lands here, and ParseValue rejects it.
                default:
                    list.Add(ParseValue(json, ref index, depth + 1));
                    break;
            }
    }

    static string ParseString(string json, ref int index)
    {
        // Skips blanks and takes the opening quote, so the loop starts at the first character of
        // the content.
        if (NextToken(json, ref index) != TokenString)
            throw new Failure();
        var text = new StringBuilder();
        while (index < json.Length)
        {
            char c = json[index++];
            if (c == '"')
                return text.ToString();
            if (c != '\\')
            {
                text.Append(c);
                continue;
            }
            // The text ends right after a backslash, so there is no closing quote and the method
            // fails below.
            if (index == json.Length)
                break;
            switch (json[index++])
            {
                case '"':
                    text.Append('"');
                    break;
                case '\\':
                    text.Append('\\');
                    break;
                case '/':
                    text.Append('/');
                    break;
                case 'b':
                    text.Append('\b');
                    break;
                case 'f':
                    text.Append('\f');
                    break;
                case 'n':
                    text.Append('\n');
                    break;
                case 'r':
                    text.Append('\r');
                    break;
                case 't':
                    text.Append('\t');
                    break;
                case 'u':
                    if (
                        json.Length - index < 4
                        || !ushort.TryParse(
                            json.AsSpan(index, 4),
                            NumberStyles.AllowHexSpecifier,
                            CultureInfo.InvariantCulture,
                            out ushort unit
                        )
                    )
                        throw new Failure();
                    text.Append((char)unit);
                    index += 4;
                    break;
            }
        }
        // Reached only when the text ends before the closing quote.
        throw new Failure();
    }

    static double ParseNumber(string json, ref int index)
    {
        // Needs no check for the end, since ParseValue has already seen a number's first character
        // ahead.
        while (json[index] is ' ' or '\t' or '\n' or '\r')
            index++;
        int end = index;
        // Takes the longest run of characters that can occur in a number and leaves the check to
        // TryParse: "1-2" is one run and fails as a whole.
        while (end < json.Length && "0123456789+-.eE".Contains(json[end]))
            end++;
        var run = json.AsSpan(index, end - index);
        if (
            !double.TryParse(run, NumberStyles.Any, CultureInfo.InvariantCulture, out double number)
            && !double.TryParse(run, NumberStyles.Any, CultureInfo.CurrentCulture, out number)
        )
            throw new Failure();
        // Set only after success, so that a failure reports the start of the number. As every
        // number becomes a double, whole numbers above 2^53 may be rounded: 9007199254740993 reads
        // as 9007199254740992.
        index = end;
        return number;
    }

    // --- writing

    /// <summary>None when anything inside cannot be written.</summary>
    public static string? JSONEncode(object? json, bool humanReadable = false, bool sortKeysAlphabetically = false)
    {
        var text = new JsonText(humanReadable);
        // After a failure the builder holds half a text, which is dropped here.
        return WriteValue(json, text, sortKeysAlphabetically) ? text.ToString() : null;
    }

    static bool WriteValue(object? value, JsonText to, bool sort)
    {
        // The order of the cases matters: special types must be caught before the general list
        // case and before the test for primitives at the end.
        switch (value)
        {
            case null:
                to.Builder.Append("null");
                return true;
            case Array array:
                return WriteArray(array, to, sort);
            case string text:
                WriteString(text, to.Builder);
                return true;
            case char c:
                WriteString(c.ToString(), to.Builder);
                return true;
            // Written as quoted text, which keeps every digit; a double could not. It therefore
            // reads back as a string.
            case decimal d:
                WriteString(d.ToString(CultureInfo.InvariantCulture), to.Builder);
                return true;
            // Keys must be strings, or the cast throws. A Hashtable has no dependable order, so
            // texts that will be compared need sorting.
            case Hashtable table:
                return WriteObject(table.Cast<DictionaryEntry>().Select(e => ((string)e.Key, e.Value)), to, sort);
            case IJsonTable table:
                return WriteValue(table.ToHashtable(), to, sort);
            // Written as its number, not its name; a value outside the range of int throws
            // OverflowException.
            case Enum e:
                WriteNumber(Convert.ToInt32(e), to.Builder);
                return true;
            case Dictionary<string, string> map:
                return WriteObject(map.Select(e => (e.Key, (object?)e.Value)), to, sort);
            case Dictionary<string, object?> map:
                return WriteObject(map.Select(e => (e.Key, e.Value)), to, sort);
            // Must stand before IList, where the pairs would count as unsupported values. Unlike a
            // dictionary, the list can carry the same key twice, and both are written.
            case List<KeyValuePair<string, object?>> pairs:
                if (sort)
                    pairs.Sort(static (a, b) => TextOrder.Default.Compare(a.Key, b.Key));
                return WriteObject(pairs.Select(e => (e.Key, e.Value)), to, sort);
            // The sort flag does not order the elements of a set or list; it only reaches objects
            // inside them.
            case HashSet<string> set:
                return WriteArray(set, to, sort);
            case IList list:
                return WriteArray(list, to, sort);
            // Also primitive: without this case true would be written as 1.
            case bool b:
                to.Builder.Append(b ? "true" : "false");
                return true;
        }
        // Structs and classes not handled above end here, for example DateTime or a
        // Dictionary<string, int>, and make JSONEncode return null.
        if (!value.GetType().IsPrimitive)
            return false;
        WriteNumber(Convert.ToDouble(value, CultureInfo.InvariantCulture), to.Builder);
        return true;
    }

    static bool WriteObject(IEnumerable<(string Key, object? Value)> entries, JsonText to, bool sort)
    {
        if (sort)
            entries = entries.OrderBy(e => e.Key, TextOrder.Default);
        to.Open('{');
        bool first = true;
        foreach (var (key, value) in entries)
        {
            // Next runs between entries only, so nothing follows the last one.
            if (!first)
                to.Next();
            first = false;
            WriteString(key, to.Builder);
            to.Colon();
            // Stops at once and leaves the object open, since the text will be dropped.
            if (!WriteValue(value, to, sort))
                return false;
        }
        to.Close('}');
        return true;
    }

    static bool WriteArray(IEnumerable values, JsonText to, bool sort)
    {
        to.Open('[');
        bool first = true;
        foreach (object? value in values)
        {
            if (!first)
                to.Next();
            first = false;
            if (!WriteValue(value, to, sort))
                return false;
        }
        to.Close(']');
        return true;
    }

    static void WriteString(string text, StringBuilder to)
    {
        to.Append('"');
        foreach (char c in text)
            switch (c)
            {
                case '"':
                    to.Append("\\\"");
                    break;
                case '\\':
                    to.Append("\\\\");
                    break;
                case '\b':
                    to.Append("\\b");
                    break;
                case '\f':
                    to.Append("\\f");
                    break;
                case '\n':
                    to.Append("\\n");
                    break;
                case '\r':
                    to.Append("\\r");
                    break;
                case '\t':
                    to.Append("\\t");
                    break;
                case >= ' ' and <= '~':
                    to.Append(c);
                    break;
                default:
                    to.Append("\\u").Append(((int)c).ToString("x4", CultureInfo.InvariantCulture));
                    break;
            }
        to.Append('"');
    }

    /// <summary>15 digits when they read back as the same number, else 17.</summary>
    static void WriteNumber(double number, StringBuilder to)
    {
        // JSON has no form for NaN or the infinities.
        if (!double.IsFinite(number))
        {
            Log.Warning("A number that is none was written as null.");
            to.Append("null");
            return;
        }
        // The short form keeps 0.1 as "0.1". The sum 0.1 + 0.2 would shorten to "0.3", which reads
        // back as another number, so it is written as 0.30000000000000004.
        string text = number.ToString("G15", CultureInfo.InvariantCulture);
        to.Append(double.Parse(text, CultureInfo.InvariantCulture) == number ? text : number.ToString("G17", CultureInfo.InvariantCulture));
    }

    /// <summary>
    /// Lays out JSON text without parsing or checking it: {"a":1} becomes three lines, with "a": 1
    /// indented by four blanks in the middle.
    /// </summary>
    public static string JSONFormat(string json)
    {
        var to = new StringBuilder(json.Length * 2);
        int level = 0;
        int slashes = 0;
        bool inside = false;
        // Uses the level at the time of the call, so the level must be changed first. Surplus
        // closing brackets can push it below 0, and Append would throw on a negative count.
        void Line() => to.Append(Environment.NewLine).Append(' ', Math.Max(0, level) * Indent);
        foreach (char c in json)
        {
            // A quote counts only after an even number of backslashes: \" stays inside the string,
            // while in \\" the backslash itself is escaped and the quote ends it.
            if (c == '"' && slashes % 2 == 0)
            {
                inside = !inside;
                to.Append(c);
            }
            else if (inside)
                to.Append(c);
            else
                switch (c)
                {
                    case ' ':
                        break;
                    case '{' or '[':
                        to.Append(c);
                        level++;
                        Line();
                        break;
                    case '}' or ']':
                        // Lowered before the line break, so that the bracket lines up with the
                        // line that opened it.
                        level--;
                        Line();
                        to.Append(c);
                        break;
                    case ',':
                        to.Append(c);
                        Line();
                        break;
                    case ':':
                        to.Append(": ");
                        break;
                    default:
                        to.Append(c);
                        break;
                }
            // Counts the backslashes directly before the next character; any other character
            // resets the count.
            slashes = c == '\\' ? slashes + 1 : 0;
        }
        return to.ToString();
    }
}
