/*
 * Turns one text from a document into a value of a given type. TryParse tries the kinds of types
 * in a fixed order, and the first that fits decides how the text is read; lists call it again for
 * each entry. The small Try methods below read one notation each, and Done turns their result into
 * either a value or a fault. References that begin with '#' and authored events need the caller's
 * Resolve, because only the caller knows the document's objects.
 */
using System.Collections;
using System.Globalization;

namespace Corvel.Engine;

/// <summary>What a text in a document means for a field's type.</summary>
static class FieldValue
{
    /// <summary>Resolves references like "#Name/Child" for the document that is read.</summary>
    public delegate object? Resolve(Type type, string reference, out string? fault);

    /// <summary>A list with a fault comes all the same, without the entries that are no good.</summary>
    public static bool TryParse(Type type, string text, Resolve resolve, out object? value, out string? fault)
    {
        fault = null;
        value = null;
        if (type == typeof(string))
        {
            value = text;
            return true;
        }
        // An "int?" is read just as an "int", since a boxed value fits both.
        if (Nullable.GetUnderlyingType(type) is { } inner)
            type = inner;
        if (type == typeof(bool))
            return Done(bool.TryParse(text, out bool b), b, ref value, text, "true or false", ref fault);
        if (type.IsEnum)
            return Done(
                TryEnum(type, text, out object? e),
                e,
                ref value,
                text,
                $"one of {type.Name}: {string.Join(", ", Enum.GetNames(type))}",
                ref fault
            );
        // This and the tests for bool and enums must come before the primitive test, which would
        // otherwise take bool and float to ChangeType instead of the readers meant for them.
        if (type == typeof(float))
            return Done(Numbers.TryParse(text, out float number), number, ref value, text, "a number", ref fault);
        if (type.IsPrimitive || type == typeof(decimal))
        {
            try
            {
                // A char takes the first character and ignores the rest. An empty text, letters
                // for an int or "300" for a byte all throw, and the catch makes a fault of them.
                value = type == typeof(char) ? text[0] : System.Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
                return true;
            }
            catch (Exception)
            {
                fault = $"'{text}' is no {type.Name}";
                return false;
            }
        }
        if (type == typeof(Type))
            return Done(Classes.Find(text) is not null, Classes.Find(text), ref value, text, "a class", ref fault);
        if (type == typeof(Color))
            return Done(TryColor(text, out var c), c, ref value, text, "a colour", ref fault);
        if (type == typeof(Color32))
            return Done(TryColor(text, out var c32), (Color32)c32, ref value, text, "a colour", ref fault);
        if (type == typeof(LayerMask))
            return Done(TryMask(text, out int mask), new LayerMask(mask), ref value, text, "a set of layers", ref fault);
        if (type == typeof(Curve))
            return Done(TryCurve(text, out var curve), curve, ref value, text, "a curve", ref fault);
        if (type == typeof(Gradient))
            return Done(TryGradient(text, out var gradient), gradient, ref value, text, "a gradient", ref fault);
        // "none" and an empty text pass without a lookup that succeeds; any other text must name a
        // known shader.
        if (type == typeof(Shader))
            return Done(
                text is "none" or "" || Shaders.ByName(text) is not null,
                Shaders.ByName(text),
                ref value,
                text,
                "a shader",
                ref fault
            );
        if (type == typeof(AssetKey))
        {
            value = new AssetKey(text);
            return true;
        }
        if (typeof(AuthoredEvent).IsAssignableFrom(type))
        {
            value = AuthoredEvent.Parse(type, text, resolve, out fault);
            return fault is null;
        }
        // Engine values with a notation of their own were dealt with above. The others are rows of
        // numbers.
        if (type.IsValueType && type.Namespace == "Corvel.Engine")
            return Done(TryNumbers(type, text, out object? v), v, ref value, text, $"a {type.Name}", ref fault);
        if (Fields.ItemOf(type) is { } item)
        {
            // For a list of int, "1; x; 3" gives the entries 1 and 3, but returns false with the
            // fault for 'x'. Only the first fault is kept. Empty parts are not dropped, so a
            // semicolon at the end adds an empty entry, which is a fault for numbers and an empty
            // string for texts.
            List<object?> items = [];
            if (text is not ("none" or ""))
                foreach (string part in text.Split(';', StringSplitOptions.TrimEntries))
                    if (TryParse(item, part, resolve, out object? entry, out string? own))
                        items.Add(entry);
                    else
                        fault ??= own;
            value = ListOf(type, item, items);
            return fault is null;
        }
        if (typeof(EngineObject).IsAssignableFrom(type))
        {
            // No object is a proper value: the result is true and the value stays null.
            if (text is "none" or "")
                return true;
            if (type == typeof(Sprite))
                value = Assets.ByPath<Texture>(text) is { } texture ? new Sprite(texture) : null; // a whole picture
            else
                value = text.StartsWith('#') ? resolve(type, text, out fault) : Assets.ByPath(type, text);
            // A fault that the resolver gave says more, so it is kept; the general one only fills
            // the gap.
            if (value is null)
                fault ??= $"there is no {type.Name} '{text}'";
            return fault is null;
        }
        fault = $"a {type.Name} cannot be written as text";
        return false;
    }

    /// <summary>
    /// Shared with the JSON reader. The type must be one that ItemOf accepts: an array gets its
    /// exact length, a List is created empty and filled in order.
    /// </summary>
    public static object ListOf(Type type, Type item, List<object?> items)
    {
        if (type.IsArray)
        {
            var array = Array.CreateInstance(item, items.Count);
            for (int i = 0; i < items.Count; i++)
                array.SetValue(items[i], i);
            return array;
        }
        var list = (IList)Activator.CreateInstance(type)!;
        foreach (object? entry in items)
            list.Add(entry);
        return list;
    }

    /// <summary>
    /// The value is set only when the parse was good, so after a failure it keeps the null that
    /// TryParse gave it. Passing the result through lets each caller parse, store and return in one
    /// expression.
    /// </summary>
    static bool Done(bool good, object? parsed, ref object? value, string text, string wanted, ref string? fault)
    {
        if (good)
            value = parsed;
        else
            fault = $"'{text}' is not {wanted}";
        return good;
    }

    /// <summary>Names, several with blanks between, or a number.</summary>
    static bool TryEnum(Type type, string text, out object? value)
    {
        value = null;
        if (text.Length == 0)
            return false;
        // "Left Right" becomes "Left,Right", which Enum.TryParse combines as flags. Upper and
        // lower case count, and a number passes even when no member has it.
        string joined = string.Join(",", text.Split(' ', StringSplitOptions.RemoveEmptyEntries));
        return Enum.TryParse(type, joined, false, out value);
    }

    /// <summary>
    /// Reads numbers parted by blanks, commas, tabs or line breaks and tells how many there were. A
    /// text without numbers fails. After a failure the span may be partly filled and the count
    /// means nothing.
    /// </summary>
    public static bool TryFloats(string text, Span<float> into, out int count)
    {
        count = 0;
        foreach (var range in text.AsSpan().SplitAny(" ,\t\n"))
        {
            var part = text.AsSpan()[range];
            // "1, 2" splits into "1", an empty part and "2"; the empty one is no number and must
            // not count.
            if (part.IsEmpty)
                continue;
            // The length is tested first, so a number too many fails before anything is written
            // past the end of the span.
            if (count == into.Length || !Numbers.TryParse(part, out into[count++]))
                return false;
        }
        return count > 0;
    }

    static bool TryColor(string text, out Color color)
    {
        if (text.StartsWith('#'))
            return Color.TryParse(text, out color);
        Span<float> f = stackalloc float[4];
        // Alpha is opaque unless a fourth number is given: "1 0.5 0" becomes (1, 0.5, 0, 1).
        f[3] = 1;
        bool good = TryFloats(text, f, out int count) && count >= 3;
        color = new Color(f[0], f[1], f[2], f[3]);
        return good;
    }

    static bool TryMask(string text, out int mask)
    {
        mask = 0;
        if (text == "Everything")
        {
            mask = -1;
            return true;
        }
        if (text is "Nothing" or "")
            return true;
        // A failed parse leaves the mask at 0, so the names below start from an empty set.
        if (int.TryParse(text, CultureInfo.InvariantCulture, out mask))
            return true;
        foreach (string name in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            int layer = Layers.ByName(name);
            if (layer < 0)
                return false;
            // Names on the layers 0 and 3 give 1 | 8 = 9. One unknown name makes the whole text
            // fail.
            mask |= 1 << layer;
        }
        return true;
    }

    static bool TryNumbers(Type type, string text, out object? value)
    {
        value = null;
        Span<float> f = stackalloc float[8];
        // Components that the text leaves out are read as 0 below.
        f.Clear();
        if (!TryFloats(text, f, out int n))
            return false;
        // The type and the count of numbers choose the case together; a pair that matches none
        // gives null and so a fault. A single number fills a Vector2 or Vector3 evenly, "2" being
        // (2, 2, 2), while "1 2" as a Vector3 is (1, 2, 0). For a Quaternion one number is a turn
        // about z, two or three are Euler angles and four are its components. Whole-number types
        // cut fractions, 1.9 to 1.
        value = type.Name switch
        {
            nameof(Vector2) when n <= 2 => new Vector2(f[0], n == 1 ? f[0] : f[1]),
            nameof(Vector3) when n <= 3 => new Vector3(f[0], n == 1 ? f[0] : f[1], n == 1 ? f[0] : f[2]),
            nameof(Vector4) when n <= 4 => new Vector4(f[0], f[1], f[2], f[3]),
            nameof(Vector2Int) when n == 2 => new Vector2Int((int)f[0], (int)f[1]),
            nameof(Vector3Int) when n == 3 => new Vector3Int((int)f[0], (int)f[1], (int)f[2]),
            nameof(Quaternion) when n <= 3 => n == 1 ? Quaternion.Euler(0, 0, f[0]) : Quaternion.Euler(f[0], f[1], f[2]),
            nameof(Quaternion) when n == 4 => new Quaternion(f[0], f[1], f[2], f[3]),
            nameof(Area) when n == 4 => new Area(f[0], f[1], f[2], f[3]),
            nameof(Box) when n == 6 => new Box(new Vector3(f[0], f[1], f[2]), new Vector3(f[3], f[4], f[5])),
            nameof(RangeInt) when n == 2 => new RangeInt((int)f[0], (int)f[1]),
            nameof(AreaInt) when n == 4 => new AreaInt((int)f[0], (int)f[1], (int)f[2], (int)f[3]),
            _ => null,
        };
        return value is not null;
    }

    /// <summary>"time:value[:in:out]" with blanks between. Without tangents the curve passes smoothly.</summary>
    public static bool TryCurve(string text, out Curve curve)
    {
        curve = new Curve();
        List<(CurveKey Key, bool Auto)> keys = [];
        foreach (string part in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            string[] n = part.Split(':');
            // Tangents come as a pair or not at all; three parts are refused.
            if (n.Length is not (2 or 4))
                return false;
            var f = new float[4];
            for (int i = 0; i < n.Length; i++)
                if (!Numbers.TryParse(n[i], out f[i]))
                    return false;
            keys.Add((new CurveKey(f[0], f[1], f[2], f[3]), n.Length == 2));
        }
        // Only keys with a neighbour on both sides get a slope; the first and last keep 0 when
        // they have no tangents. The slope is that of the line between the neighbours: "0:0 1:1
        // 2:4" gives the middle key (4 - 0) / (2 - 0) = 2. In "0:0 1:5 2:3" the middle key is a
        // peak, as 5 * -2 is negative, so it stays flat. Neighbours at the same time also give 0,
        // which avoids a division by zero.
        for (int i = 1; i < keys.Count - 1; i++)
            if (keys[i].Auto)
            {
                CurveKey a = keys[i - 1].Key;
                CurveKey b = keys[i + 1].Key;
                CurveKey k = keys[i].Key;
                bool turns = (k.Value - a.Value) * (b.Value - k.Value) <= 0; // no swing beyond a peak
                float slope = turns || b.Time == a.Time ? 0 : (b.Value - a.Value) / (b.Time - a.Time);
                keys[i] = (k with { In = slope, Out = slope }, true);
            }
        curve = new Curve([.. keys.Select(k => k.Key)]);
        return keys.Count > 0;
    }

    static bool TryGradient(string text, out Gradient gradient)
    {
        gradient = new Gradient();
        List<ColorKey> colors = [];
        foreach (string part in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            int at = part.IndexOf(':');
            if (at < 0 || !Numbers.TryParse(part.AsSpan(0, at), out float time) || !Color.TryParse(part[(at + 1)..], out var color))
                return false;
            colors.Add(new ColorKey(color, time));
        }
        // Each colour's alpha becomes an alpha key at the same time, so colour and transparency
        // share their times.
        gradient.SetKeys([.. colors], [.. colors.Select(c => new AlphaKey(c.Color.A, c.Time))]);
        return colors.Count > 0;
    }
}
