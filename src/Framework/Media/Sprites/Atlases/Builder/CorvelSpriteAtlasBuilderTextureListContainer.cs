/*
 * Keeps the textures of an atlas in a list and sorts them by name so that numbers count by value.
 * SortByName compares through NaturalSort, which cuts both names into runs of digits and other
 * characters, pads the numbers to one width and compares the results as text.
 */
using System.Globalization;
using System.Text.RegularExpressions;

namespace Corvel.Sprites.AtlasBuilder;

[Authored]
public sealed partial class CorvelSpriteAtlasBuilderTextureListContainer
{
    [Authored]
    public List<CorvelSpriteAtlasBuilderTextureInfo> TextureInfos = [];

    public CorvelSpriteAtlasBuilderTextureInfo this[int index]
    {
        get => TextureInfos[index];
        set => TextureInfos[index] = value;
    }
    public int Count => TextureInfos.Count;

    /// <summary>
    /// Compares the full path exactly, including case.
    /// </summary>
    public bool Contains(string path) => TextureInfos.Exists(t => t.TexturePath == path);

    /// <summary>
    /// Does not look for duplicates; a caller that wants each path once has to ask Contains first.
    /// </summary>
    public void Add(string path) => TextureInfos.Add(new CorvelSpriteAtlasBuilderTextureInfo(path));

    public void AddTextureInfo(CorvelSpriteAtlasBuilderTextureInfo entry) => TextureInfos.Add(entry);

    public void Clear() => TextureInfos.Clear();

    public void RemoveRange(int index, int count) => TextureInfos.RemoveRange(index, count);

    public void RemoveAt(int index) => TextureInfos.RemoveAt(index);

    public int FindIndex(Predicate<CorvelSpriteAtlasBuilderTextureInfo> match) => TextureInfos.FindIndex(match);

    /// <summary>
    /// Removes the first match only, and does nothing when there is none.
    /// </summary>
    public void Remove(Predicate<CorvelSpriteAtlasBuilderTextureInfo> match)
    {
        if (FindIndex(match) is >= 0 and var at)
            RemoveAt(at);
    }

    /// <summary>
    /// Names such as frame2 and frame02 become the same padded text, and List.Sort promises no
    /// order among equals.
    /// </summary>
    public void SortByName() => TextureInfos.Sort(CompareTextureName);

    public void SetOverlapForAll(bool overlap)
    {
        foreach (var info in TextureInfos)
            info.OverlapVertices = overlap;
    }

    public static int CompareTextureName(CorvelSpriteAtlasBuilderTextureInfo a, CorvelSpriteAtlasBuilderTextureInfo b) =>
        NaturalSort(a.Name, b.Name);

    /// <summary>frame2 comes before frame10.</summary>
    public static int NaturalSort(string a, string b)
    {
        string[] runsOfA = [.. Runs().Matches(a).Select(m => m.Value)];
        string[] runsOfB = [.. Runs().Matches(b).Select(m => m.Value)];
        // Both names need the same width, or digits of different weight would meet. For frame2 and
        // frame10 the longest run is "frame", so the texts are frame00002 and frame00010. The 1
        // stands in when both names are empty, as Max throws on an empty sequence.
        string pad = new('0', runsOfA.Concat(runsOfB).Select(r => r.Length).DefaultIfEmpty(1).Max());
        return TextOrder.Default.Compare(GetNaturalString(runsOfA, pad), GetNaturalString(runsOfB, pad));
    }

    public static string GetNaturalString(string[] runs, string padFormat) =>
        string.Concat(
            runs.Select(run =>
                int.TryParse(run, NumberStyles.Any, CultureInfo.InvariantCulture, out int number)
                    ? number.ToString(padFormat, CultureInfo.InvariantCulture)
                    : run
            )
        );

    /// <summary>
    /// Every character belongs to one of the two kinds of run, so joining the runs loses nothing.
    /// </summary>
    [GeneratedRegex(@"\d+|\D+")]
    private static partial Regex Runs();
}
