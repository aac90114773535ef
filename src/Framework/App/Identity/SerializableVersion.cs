/*
 * Stores a version as text with a separate development mark, so that it can be authored, and
 * converts to and from System.Version. Parse reads looser texts, such as names with a version in
 * them.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Corvel.Projects;

[Authored]
public sealed partial class SerializableVersion
{
    const string DevSuffix = "-dev";

    [Authored]
    string _value = "";

    [Authored]
    bool _isDev;

    public SerializableVersion() { }

    public SerializableVersion(Version version) => _value = (version ?? throw new ArgumentNullException(nameof(version))).ToString();

    public string Value => _value;
    public bool IsDev => _isDev;

    public override string ToString() => _isDev ? _value + DevSuffix : _value;

    public static implicit operator SerializableVersion(Version version) => new(version);

    /// <summary>
    /// The development mark is lost here. Empty text gives null, while a null argument or a
    /// malformed text throws.
    /// </summary>
    public static implicit operator Version?(SerializableVersion version) =>
        version is null ? throw new ArgumentNullException(nameof(version))
        : version._value.Length == 0 ? null
        : Version.Parse(version._value);

    public static implicit operator string(SerializableVersion version) =>
        (version ?? throw new ArgumentNullException(nameof(version))).ToString();

    public static SerializableVersion Parse(string value)
    {
        ArgumentNullException.ThrowIfNull(value);
        string[] pieces = value.Split('_', '-');
        string candidate = pieces[0];
        // The last piece made of digits and points wins: "module_2.3.1" gives 2.3.1. Text without
        // a separator is tried as it stands.
        if (pieces.Length > 1)
            foreach (string piece in pieces)
            {
                // Version needs at least two parts, so a whole number gets decimals: with a
                // decimal point in the current culture, "5-dev" turns 5 into "5.00", which reads
                // as 5.0.
                string text = int.TryParse(piece, NumberStyles.Any, CultureInfo.InvariantCulture, out int number)
                    ? number.ToString("F2", CultureInfo.CurrentCulture)
                    : piece;
                if (DigitsAndPoints().IsMatch(text))
                    candidate = text;
            }
        // Unreadable text becomes 0.0 instead of an exception; only null throws.
        return new SerializableVersion(Version.TryParse(candidate, out var version) ? version : new Version(0, 0))
        {
            _isDev = value.EndsWith(DevSuffix, StringComparison.Ordinal),
        };
    }

    [GeneratedRegex(@"^[\d.]*$")]
    private static partial Regex DigitsAndPoints();
}
