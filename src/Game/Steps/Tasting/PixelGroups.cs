/*
 * Collects the wanted pixels of a picture into groups joined by their sides, not corners. Find
 * scans for an unseen pixel and GrowFrom spreads from it through Around, with isSeen shared
 * between them so that no pixel lands in two groups.
 */
namespace Corvel.QZB;

/// <summary>Pixels that hang together. The picture has an empty margin.</summary>
public static class PixelGroups
{
    /// <summary>
    /// Row ends are not checked: at width 10, pixels 9 and 10 count as neighbours, which is why the
    /// margin must be empty.
    /// </summary>
    public static int[] Around(int pixel, int width) => [pixel - 1, pixel + 1, pixel - width, pixel + width];

    public static List<List<int>> Find(int width, int count, Func<int, bool> isMeant)
    {
        List<List<int>> groups = [];
        bool[] isSeen = new bool[count];
        for (int first = width + 1; first < count - width - 1; first++)
        {
            if (isSeen[first] || !isMeant(first))
                continue;
            isSeen[first] = true;
            groups.Add(GrowFrom(first));
        }
        return groups;

        List<int> GrowFrom(int first)
        {
            List<int> group = [first];
            // The group is its own queue and grows during the loop, so Count must be read afresh
            // each round; a foreach over it would throw.
            for (int i = 0; i < group.Count; i++)
                foreach (int near in Around(group[i], width))
                {
                    if (near < 0 || near >= count || isSeen[near] || !isMeant(near))
                        continue;
                    // Marked when added, not when visited, or a pixel with two neighbours in the
                    // group could enter twice.
                    isSeen[near] = true;
                    group.Add(near);
                }
            return group;
        }
    }
}
