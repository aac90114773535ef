namespace Corvel.QZB;

/// <summary>Pixels that hang together. The picture has an empty margin.</summary>
public static class PixelGroups
{
    /// <summary>From a pixel to those beside, below and above it.</summary>
    public static int[] WaysAround(int width) => [-1, 1, -width, width];

    public static List<List<int>> Find(int width, int count, Func<int, bool> isMeant)
    {
        List<List<int>> groups = [];
        int[] around = WaysAround(width);
        bool[] isOpen = new bool[count];
        for (int i = 0; i < count; i++)
            isOpen[i] = isMeant(i);
        for (int first = 0; first < count; first++)
            if (isOpen[first])
                groups.Add(GrowFrom(first));
        return groups;

        List<int> GrowFrom(int first)
        {
            isOpen[first] = false;
            List<int> group = [first];
            for (int i = 0; i < group.Count; i++)
                foreach (int way in around)
                {
                    int near = group[i] + way;
                    if (near < 0 || near >= count || !isOpen[near])
                        continue;
                    isOpen[near] = false;
                    group.Add(near);
                }
            return group;
        }
    }
}
