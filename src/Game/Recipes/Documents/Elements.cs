using System.Globalization;
using System.Xml.Linq;

namespace Corvel.QZB.Recipes;

/// <summary>How recipe documents write their values: words and numbers in any usual form, never by the player's language.</summary>
static class Elements
{
    const NumberStyles AnyNumber = NumberStyles.Any;

    public static string? Text(this XElement element, string attribute) => element.Attribute(attribute)?.Value;

    public static string Needed(this XElement element, string attribute) =>
        element.Attribute(attribute)?.Value ?? throw new FormatException($"<{element.Name}> needs the attribute '{attribute}'.");

    public static bool Flag(this XElement element, string attribute, bool otherwise)
    {
        if (element.Text(attribute) is not { } text)
            return otherwise;
        return bool.TryParse(text, out bool value)
            ? value
            : throw new FormatException($"<{element.Name}> {attribute}=\"{text}\" is neither true nor false.");
    }

    /// <summary>Anything unreadable is false.</summary>
    public static bool LooseFlag(this XElement element, string attribute, bool otherwise = false) =>
        element.Text(attribute) is { Length: > 0 } text ? bool.TryParse(text, out bool value) && value : otherwise;

    public static int Whole(this XElement element, string attribute, int otherwise) =>
        element.Text(attribute) is not { } text ? otherwise
        : int.TryParse(text, AnyNumber, CultureInfo.InvariantCulture, out int value) ? value
        : 0;

    /// <summary>Unreadable is 0.</summary>
    public static float Number(this XElement element, string attribute, float otherwise) =>
        element.Text(attribute) is { Length: > 0 } text ? Number(text) : otherwise;

    public static float Number(string text, float otherwise = 0) =>
        float.TryParse(text, AnyNumber, CultureInfo.InvariantCulture, out float value) ? value : otherwise;

    public static float StrictNumber(this XElement element, string attribute, float otherwise) =>
        element.Text(attribute) is not { } text ? otherwise
        : float.TryParse(text, AnyNumber, CultureInfo.InvariantCulture, out float value) ? value
        : throw new FormatException($"<{element.Name}> {attribute}=\"{text}\" is no number.");
}
