using System.Runtime.CompilerServices;

namespace Corvel.QZB;

/// <summary>Of some pixels of a picture, the one that lies nearest to each. The picture has an empty margin.</summary>
sealed class NearestPixels(int width, int count)
{
    readonly struct Way(int x, int y)
    {
        public readonly int X = x;
        public readonly int Y = y;
        public int Squared => X * X + Y * Y;
    }

    static readonly Way s_far = new(10000, 10000);
    readonly Way[] _ways = new Way[count];

    /// <summary>Whether the next search is for this one.</summary>
    public void Mark(int pixel, bool isMeant) => _ways[pixel] = isMeant ? default : s_far;

    public void Find() => Find(0, count / width);

    /// <summary>Sweeps there and back between two rows. Nothing passes from one area to another.</summary>
    public void Find(int low, int end, int[]? areas = null)
    {
        int first = (low + 1) * width + 1;
        int last = (end - 1) * width - 2;
        for (int i = first; i <= last; i++)
            Sweep(i, -1, areas);
        for (int i = last; i >= first; i--)
            Sweep(i, 1, areas);
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)] // once for each pixel, in code that has hardly run yet
    void Sweep(int pixel, int side, int[]? areas)
    {
        var ways = _ways;
        var nearest = ways[pixel];
        int least = nearest.Squared;
        if (least <= 1)
            return; // nothing is nearer than its neighbour
        int beside = pixel + side * width;
        Compare(pixel + side, side, 0);
        Compare(beside - 1, -1, side);
        Compare(beside, 0, side);
        Compare(beside + 1, 1, side);
        ways[pixel] = nearest;

        [MethodImpl(MethodImplOptions.AggressiveInlining)]
        void Compare(int by, int x, int y)
        {
            var way = new Way(ways[by].X + x, ways[by].Y + y);
            int distance = way.Squared;
            if (distance < least && (areas is null || areas[by] == areas[pixel]))
                (nearest, least) = (way, distance);
        }
    }

    public float Distance(int pixel) => MathF.Sqrt(_ways[pixel].Squared);

    public int To(int pixel) => pixel + _ways[pixel].Y * width + _ways[pixel].X;
}
