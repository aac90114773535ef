/*
 * Reads a text from front to back as runs of one look. Start sets the first look, then Next is
 * called until it returns false; each call ends its run at the next tag that Apply accepts, and
 * the changed look holds from the following run on. Whatever Apply refuses stays in the run as
 * plain text, and leaves the look and the open tags as they were.
 */
using System.Globalization;

namespace Corvel.Engine;

/// <summary>How a piece of a text looks. Size 0 and no colour are those of the whole text.</summary>
record struct TextLook(FontStyle Style, float Size, Color? Color, string? Link);

/// <summary>Cuts a text with tags into pieces of one look: b, i, size, color, link. What is no such tag is text.</summary>
sealed class TextMarkup
{
    /// <summary>
    /// Each open tag keeps the look from before it, which its closing tag brings back whole.
    /// </summary>
    readonly Stack<(string Tag, TextLook Before)> open = [];
    TextLook look;
    /// <summary>
    /// Where the next run starts; one past the text's length means that the last run was given out.
    /// </summary>
    int at;

    public void Start(FontStyle style)
    {
        open.Clear();
        look = new TextLook(style, 0, null, null);
        at = 0;
    }

    /// <summary>The next piece between two tags, which may be empty; false at the end.</summary>
    public bool Next(string text, bool isRich, out int start, out int end, out TextLook its)
    {
        start = at;
        // Taken before Apply changes the look, since this run lies in front of the tag.
        its = look;
        end = text.Length;
        if (at > text.Length)
            return false;
        // A refused '<' is passed over alone, not up to its '>': in "a < b <b>c" the first try
        // reads " b <b" and fails, the second finds the b tag.
        for (int i = isRich ? text.IndexOf('<', at) : -1; i >= 0; i = text.IndexOf('<', i + 1))
        {
            int close = text.IndexOf('>', i);
            if (close < 0)
                break;
            if (!Apply(text[(i + 1)..close]))
                continue;
            end = i;
            at = close + 1;
            return true;
        }
        at = text.Length + 1;
        return true;
    }

    bool Apply(string tag)
    {
        if (tag.StartsWith('/'))
        {
            // Only the innermost open tag can be closed, so tags that cross remain text.
            if (!open.TryPeek(out var last) || last.Tag != tag[1..])
                return false;
            look = open.Pop().Before;
            return true;
        }
        int equals = tag.IndexOf('=');
        string name = equals < 0 ? tag : tag[..equals];
        string value = equals < 0 ? "" : tag[(equals + 1)..].Trim('"');
        var next = look;
        switch (name)
        {
            case "b":
                next.Style |= FontStyle.Bold;
                break;
            case "i":
                next.Style |= FontStyle.Italic;
                break;
            // A value that fails its condition falls to the default, and the tag shows as text.
            // The invariant culture reads "1.5" alike on all systems.
            case "size" when float.TryParse(value, CultureInfo.InvariantCulture, out float size) && size > 0:
                next.Size = size;
                break;
            case "color" when ColorOf(value) is { } color:
                next.Color = color;
                break;
            case "link" when value.Length > 0:
                next.Link = value;
                break;
            default:
                return false;
        }
        // Only the name is kept, so "size=20" is closed by "/size".
        open.Push((name, look));
        look = next;
        return true;
    }

    /// <summary>
    /// Names must match in exact lower case, and other values need a leading '#'. Null makes the
    /// tag plain text.
    /// </summary>
    static Color? ColorOf(string value) =>
        value switch
        {
            "red" => Color.Red,
            "green" => new Color(0, 0.5f, 0),
            "blue" => Color.Blue,
            "white" => Color.White,
            "black" => Color.Black,
            "yellow" => Color.Yellow,
            "cyan" => Color.Cyan,
            "magenta" => Color.Magenta,
            "grey" or "gray" => Color.Gray,
            "orange" => new Color(1, 0.65f, 0),
            "lime" => Color.Green,
            _ => value.StartsWith('#') && Color.TryParse(value, out var c) ? c : null,
        };
}
