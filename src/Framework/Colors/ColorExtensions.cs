/*
 * Adjusts colours and converts them to and from text. The lightness and saturation changes convert
 * implicitly to HSLColor, alter one component through With and convert back, so hue and alpha are
 * carried over. The Color32 forms go through Color.
 */
using System.Globalization;

namespace Corvel.Colors;

public static class ColorExtensions
{
    static HSLColor With(HSLColor c, float s, float l) => new(c.H, s, l, c.A);

    /// <summary>
    /// The var pattern always matches and only names the sum, so default is never returned.
    /// </summary>
    public static Color ToLuminosity(this Color c) => 0.21f * c.R + 0.71f * c.G + 0.07f * c.B is var y ? new Color(y, y, y, c.A) : default;

    /// <summary>
    /// The amount is a share of the present lightness: 0.8 darkened by 0.25 gives 0.6.
    /// </summary>
    public static Color Darken(this Color color, float amount)
    {
        HSLColor c = color;
        return With(c, c.S, c.L - c.L * amount);
    }

    /// <summary>
    /// The amount is a share of the distance to full lightness: 0.6 lightened by 0.5 gives 0.8.
    /// </summary>
    public static Color Lighten(this Color color, float amount)
    {
        HSLColor c = color;
        return With(c, c.S, c.L + (1 - c.L) * amount);
    }

    public static Color Desaturate(this Color color, float amount)
    {
        HSLColor c = color;
        return With(c, c.S - c.S * amount, c.L);
    }

    public static Color Saturate(this Color color, float amount)
    {
        HSLColor c = color;
        return With(c, c.S + (1 - c.S) * amount, c.L);
    }

    public static Color32 Darken(this Color32 color, float amount) => (Color32)((Color)color).Darken(amount);

    public static Color32 Lighten(this Color32 color, float amount) => (Color32)((Color)color).Lighten(amount);

    /// <summary>Reads "name(r, g, b, a)"; white and a warning for anything else.</summary>
    public static Color Parse(this Color color, string text)
    {
        string inside = text[(text.IndexOf('(') + 1)..];
        var parts = inside[..^1].Split(',');
        var numbers = new float[4];
        if (parts.Length == 4)
        {
            int read = 0;
            // Stops at the first part that isn't a number, so read reaches 4 only when all four
            // are good.
            while (read < 4 && float.TryParse(parts[read].Trim(), NumberStyles.Any, CultureInfo.InvariantCulture, out numbers[read]))
                read++;
            if (read == 4)
                return new Color(numbers[0], numbers[1], numbers[2], numbers[3]);
        }
        Log.Warning("Invalid color from parsing: " + text + " returning white instead.");
        return Color.White;
    }

    /// <summary>
    /// Takes six hex digits without a leading #. A wrong length is logged and gives default, while
    /// a character that isn't a hex digit makes int.Parse throw.
    /// </summary>
    public static Color FromHex(string text, float alpha = 1)
    {
        if (text.Length != 6)
        {
            Log.Error("ColorExtensions FromHex: string passed in is not 6 characters long!");
            return default;
        }
        float Pair(int at) => int.Parse(text.AsSpan(at, 2), NumberStyles.HexNumber, CultureInfo.InvariantCulture) / 255f;
        return new Color(Pair(0), Pair(2), Pair(4), alpha);
    }

    /// <summary>
    /// The cast truncates, so 0.5 * 255 = 127.5 becomes 7F. Alpha is left out.
    /// </summary>
    public static string ToHex(this Color c) =>
        string.Create(CultureInfo.InvariantCulture, $"{(int)(c.R * 255):X2}{(int)(c.G * 255):X2}{(int)(c.B * 255):X2}");
}
