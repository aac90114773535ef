/*
 * Identifies a region by up to three codes, each of them 0 when unknown. Comparison works on
 * partly filled values, which lets ReferenceData find the full entry for a single code. The name
 * plays no part in it.
 */
namespace Corvel.Localization.Locales;

using Alpha2 = LanguageCodes.ISO6391.Alpha2;
using Area = RegionCodes.Unm49.Numeric;
using Country2 = RegionCodes.ISO31662.Alpha2;
using Country3 = RegionCodes.ISO31662.Alpha3;

[Authored]
public struct Region(Country2 alpha2, Country3 alpha3 = default, Area numeric = default, string name = "") : IEquatable<Region>
{
    public string Name = name;
    public Country2 Alpha2 = alpha2;
    public Country3 Alpha3 = alpha3;
    public Area Numeric = numeric;

    public readonly bool IsEmpty => Alpha2 == 0 && Alpha3 == 0 && Numeric == 0;

    /// <summary>
    /// Prefers two letters, then three, then the number. Members of the numeric enum start with an
    /// underscore, which is cut off: `_419` becomes "419". Null if no code is set.
    /// </summary>
    public readonly string? GetTag() =>
        Alpha2 != 0 ? Alpha2.ToString()
        : Alpha3 != 0 ? Alpha3.ToString()
        : Numeric != 0 ? Numeric.ToString()[1..]
        : null;

    /// <summary>
    /// One shared code that is set is enough: a region with just DE equals one with DE, DEU and
    /// 276. A region with just DE and one with just DEU share none and differ.
    /// </summary>
    public static bool operator ==(Region a, Region b) =>
        a.IsEmpty && b.IsEmpty
        || a.Alpha2 != 0 && a.Alpha2 == b.Alpha2
        || a.Alpha3 != 0 && a.Alpha3 == b.Alpha3
        || a.Numeric != 0 && a.Numeric == b.Numeric;

    public static bool operator !=(Region a, Region b) => !(a == b);

    public readonly bool Equals(Region other) => this == other;

    public override readonly bool Equals(object? other) => other is Region r && this == r;

    public override readonly int GetHashCode() =>
        Alpha2 != 0 ? Alpha2.GetHashCode()
        : Alpha3 != 0 ? Alpha3.GetHashCode()
        : Numeric.GetHashCode();

    public override readonly string ToString() => $"Region (Alpha2={Alpha2}, Alpha3={Alpha3}, Name=\"{Name}\", Numeric={Numeric})";
}
