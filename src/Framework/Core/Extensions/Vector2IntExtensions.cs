/*
 * Reads a Vector2Int from text such as (3, -4), and answers anything but two integers with a
 * warning and the default value.
 */
using System.Globalization;

namespace Corvel.Extensions;

public static class Vector2IntExtensions
{
    public static Vector2Int Parse(this Vector2Int self, string text)
    {
        text = text.Replace("(", "").Replace(")", "");
        string[] parts = text.Split(',');
        // The current culture is a fallback, tried only for a part the invariant culture rejects.
        static bool Read(string part, out int value) =>
            int.TryParse(part.Trim(), NumberStyles.Any, CultureInfo.InvariantCulture, out value)
            || int.TryParse(part.Trim(), NumberStyles.Any, CultureInfo.CurrentCulture, out value);
        if (parts.Length == 2 && Read(parts[0], out int x) && Read(parts[1], out int y))
            return new Vector2Int(x, y);
        Log.Warning("Cannot parse text: " + text);
        return default;
    }
}
