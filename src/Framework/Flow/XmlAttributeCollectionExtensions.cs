/*
 * Reads typed values from XML attributes without failing on missing or malformed text. The Read
 * overloads build on the TryParse methods and touch the caller's variable only on success, so its
 * earlier value serves as the default.
 */
using System.Globalization;
using System.Xml;

namespace Corvel.Flow;

public static class XmlAttributeCollectionExtensions
{
    public static bool TryParseBool(this XmlAttributeCollection self, string name, out bool result)
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(name);
        return bool.TryParse(self[name]?.Value, out result);
    }

    public static bool TryParseFloat(
        this XmlAttributeCollection self,
        string name,
        NumberStyles style,
        IFormatProvider provider,
        out float result
    )
    {
        ArgumentNullException.ThrowIfNull(self);
        ArgumentNullException.ThrowIfNull(name);
        return float.TryParse(self[name]?.Value, style, provider, out result);
    }

    /// <summary>
    /// Accepts "true" and "false" in any case. Text such as "1" does not parse and leaves the value
    /// alone.
    /// </summary>
    internal static void Read(this XmlAttributeCollection self, string name, ref bool value)
    {
        if (self.TryParseBool(name, out bool read))
            value = read;
    }

    /// <summary>
    /// The invariant culture makes "1.5" mean the same on every machine. A comma counts as a
    /// thousands separator.
    /// </summary>
    internal static void Read(this XmlAttributeCollection self, string name, ref float value)
    {
        if (self.TryParseFloat(name, NumberStyles.Any, CultureInfo.InvariantCulture, out float read))
            value = read;
    }

    internal static string Text(this XmlAttributeCollection self, string name) => self[name]?.Value ?? "";
}
