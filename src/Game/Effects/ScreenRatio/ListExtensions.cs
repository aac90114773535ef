/*
 * Indexes the entries by screen shape for ScaleToDevice; the dictionary holds the same entry
 * objects as the list, so a change to one shows in both.
 */
namespace CorvelStudios.Extensions;

public static class ListExtensions
{
    /// <summary>Of two entries for one shape the later one counts.</summary>
    public static Dictionary<ScaleToDevice.eScreenRatio, ScaleToDevice.ScreenRatioTransform> ConvertToScreenRatioTransformDictionnary(
        this List<ScaleToDevice.ScreenRatioTransform> entries
    )
    {
        Dictionary<ScaleToDevice.eScreenRatio, ScaleToDevice.ScreenRatioTransform> found = [];
        foreach (var entry in entries)
            found[entry.m_ScreenRatio] = entry;
        return found;
    }
}
