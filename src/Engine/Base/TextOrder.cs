namespace Corvel.Engine;

/// <summary>The order of a dictionary, the same on every machine: signs, digits, letters; small letters first when nothing else differs.</summary>
public sealed class TextOrder : IComparer<string?>
{
    public static readonly TextOrder Default = new();

    public int Compare(string? a, string? b)
    {
        if (a is null || b is null)
            return (a is null ? 0 : 1) - (b is null ? 0 : 1);
        for (int i = 0; i < Math.Min(a.Length, b.Length); i++)
            if (RankOf(a[i]) - RankOf(b[i]) is not 0 and var difference)
                return difference;
        return a.Length != b.Length ? a.Length - b.Length : string.CompareOrdinal(b, a);
    }

    static int RankOf(char c) =>
        char.IsLetter(c) ? 0x20000 + char.ToLowerInvariant(c)
        : char.IsDigit(c) ? 0x10000 + c
        : c;
}
