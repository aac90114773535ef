namespace Corvel.Localization.Locales;

using Alpha2 = LanguageCodes.ISO6391.Alpha2;
using Alpha3B = LanguageCodes.ISO6392.Alpha3B;
using Alpha3T = LanguageCodes.ISO6392.Alpha3T;

[Authored]
public struct Language : IEquatable<Language>
{
    public string Name;
    public Alpha2 Alpha2;
    public Alpha3B Alpha3B;
    public Alpha3T Alpha3T;

    public Language(Alpha2 alpha2, Alpha3B alpha3B = default, Alpha3T alpha3T = default, string name = "")
    {
        if (alpha2 == 0 && alpha3B == 0 && alpha3T == 0)
            throw new ArgumentException("A language has a code.");
        Alpha2 = alpha2;
        Alpha3B = alpha3B;
        Alpha3T = alpha3T;
        Name = name;
    }

    public readonly bool IsEmpty => Alpha2 == 0 && Alpha3B == 0 && Alpha3T == 0;

    public readonly string? GetTag() =>
        Alpha2 != 0 ? Alpha2.ToString().ToLowerInvariant()
        : Alpha3B != 0 ? Alpha3B.ToString().ToLowerInvariant()
        : Alpha3T != 0 ? Alpha3T.ToString().ToLowerInvariant()
        : null;

    /// <summary>One shared code is enough.</summary>
    public static bool operator ==(Language a, Language b) =>
        a.IsEmpty && b.IsEmpty
        || a.Alpha2 != 0 && a.Alpha2 == b.Alpha2
        || a.Alpha3B != 0 && a.Alpha3B == b.Alpha3B
        || a.Alpha3T != 0 && a.Alpha3T == b.Alpha3T;

    public static bool operator !=(Language a, Language b) => !(a == b);

    public readonly bool Equals(Language other) => this == other;

    public override readonly bool Equals(object? other) => other is Language l && this == l;

    public override readonly int GetHashCode() =>
        Alpha2 != 0 ? Alpha2.GetHashCode()
        : Alpha3B != 0 ? Alpha3B.GetHashCode()
        : Alpha3T.GetHashCode();

    public override readonly string ToString() => $"Language (Alpha2={Alpha2}, Alpha3B={Alpha3B}, Alpha3T={Alpha3T}, Name=\"{Name}\")";
}
