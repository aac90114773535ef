/*
 * Identifies a writing system by its four-letter code. Equality and hash code both rest on that
 * code, so the name can differ between equal values, and two empty scripts are equal.
 */
using Corvel.Extensions;

namespace Corvel.Localization.Locales;

using Alpha4 = ScriptCodes.ISO15924.Alpha4;

[Authored]
public struct Script(Alpha4 alpha4, string name = "") : IEquatable<Script>
{
    public string Name = name;
    public Alpha4 Alpha4 = alpha4;

    public readonly bool IsEmpty => Alpha4 == 0;

    /// <summary>
    /// The enum's capitals become title case, as language tags write scripts: HANS gives "Hans".
    /// Null if no code is set.
    /// </summary>
    public readonly string? GetTag() => Alpha4 != 0 ? Alpha4.ToString().ToTitleCaseInvariant() : null;

    public static bool operator ==(Script a, Script b) => a.Alpha4 == b.Alpha4;

    public static bool operator !=(Script a, Script b) => !(a == b);

    public readonly bool Equals(Script other) => this == other;

    public override readonly bool Equals(object? other) => other is Script s && this == s;

    public override readonly int GetHashCode() => Alpha4.GetHashCode();

    public override readonly string ToString() => $"Script (Alpha4={Alpha4}, Name=\"{Name}\")";
}
