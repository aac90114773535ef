/*
 * Assigns rectangles to pages of a given side and answers a spot for each, in input order, with
 * the used size of the pages. Pack tries the pages in turn through TryPlace and opens a new one
 * when none has room. A page keeps a skyline: segments from left to right that cover its width
 * without gaps, where Y is the first free row. TryPlace depends on that and restores it after
 * placing.
 */
namespace Corvel.ContentTool;

/// <summary>Places rectangles on pages along a skyline, large ones first.</summary>
static class Packer
{
    public readonly record struct Spot(int Page, int X, int Y);

    public static (Spot[] Spots, (int Width, int Height)[] Pages) Pack((int Width, int Height)[] sizes, int side)
    {
        var spots = new Spot[sizes.Length];
        var order = Enumerable
            .Range(0, sizes.Length)
            .OrderByDescending(i => sizes[i].Height)
            .ThenByDescending(i => sizes[i].Width)
            .ThenBy(i => i)
            .ToArray();
        List<List<(int X, int Y, int Width)>> lines = [];
        List<(int, int)> used = [];
        foreach (int i in order)
        {
            var (w, h) = sizes[i];
            for (int page = 0; ; page++)
            {
                if (page == lines.Count)
                {
                    lines.Add([(0, 0, side)]);
                    used.Add((0, 0));
                }
                if (!TryPlace(lines[page], w, h, side, out int x, out int y))
                {
                    // An untouched page is one flat segment at 0. What fails there fits on no
                    // page, and the loop would open new ones without end.
                    if (lines[page].Count == 1 && lines[page][0].Y == 0)
                        throw new InvalidDataException($"a sprite of {w} x {h} pixels does not fit a page of {side}");
                    continue;
                }
                spots[i] = new Spot(page, x, y);
                used[page] = (Math.Max(used[page].Item1, x + w), Math.Max(used[page].Item2, y + h));
                break;
            }
        }
        // Pages shrink to what is used, rounded up to a multiple of 4: 201 becomes 204, 200 stays.
        return (spots, [.. used.Select(u => ((u.Item1 + 3) / 4 * 4, (u.Item2 + 3) / 4 * 4))]);
    }

    static bool TryPlace(List<(int X, int Y, int Width)> line, int w, int h, int side, out int bestX, out int bestY)
    {
        bestX = 0;
        bestY = int.MaxValue;
        int at = -1;
        for (int i = 0; i < line.Count; i++)
        {
            int x = line[i].X;
            int y = 0;
            int left = w;
            if (x + w > side)
                break;
            for (int j = i; left > 0; left -= line[j++].Width)
                y = Math.Max(y, line[j].Y);
            // The smallest y wins and, as the test is strict, the leftmost of equals.
            if (y + h <= side && y < bestY)
            {
                bestX = x;
                bestY = y;
                at = i;
            }
        }
        if (at < 0)
            return false;
        // With segments (0, 50, 100) and (100, 20, 924), a 60 x 30 rectangle lands at 100, 20.
        // (100, 50, 60) is inserted, the next segment is cut to (160, 20, 864), and the first two
        // merge into (0, 50, 160).
        line.Insert(at, (bestX, bestY + h, w));
        for (int i = at + 1; i < line.Count; )
        {
            int over = line[i - 1].X + line[i - 1].Width - line[i].X;
            if (over <= 0)
                break;
            if (over < line[i].Width)
            {
                line[i] = (line[i].X + over, line[i].Y, line[i].Width - over);
                break;
            }
            line.RemoveAt(i);
        }
        for (int i = 0; i + 1 < line.Count; )
            if (line[i].Y == line[i + 1].Y)
            {
                line[i] = (line[i].X, line[i].Y, line[i].Width + line[i + 1].Width);
                line.RemoveAt(i + 1);
            }
            else
                i++;
        return true;
    }
}
