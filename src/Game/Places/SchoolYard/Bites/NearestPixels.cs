namespace Corvel.QZB;

/// <summary>Of some pixels of a picture, the one that lies nearest to each. The picture has an empty margin.</summary>
sealed class NearestPixels(int width, int count)
{
    static readonly (int X, int Y) s_far = (10000, 10000);
    readonly (int X, int Y)[] _ways = new (int, int)[count];

    /// <summary>Sweeps there and back. Nothing passes from one area to another.</summary>
    public void Find(Func<int, bool> isMeant, int[]? areas = null)
    {
        for (int i = 0; i < count; i++)
            _ways[i] = isMeant(i) ? (0, 0) : s_far;
        for (int i = width + 1; i < count - width - 1; i++)
            Sweep(i, -1, areas);
        for (int i = count - width - 2; i > width; i--)
            Sweep(i, 1, areas);
    }

    void Sweep(int pixel, int side, int[]? areas)
    {
        var nearest = _ways[pixel];
        int least = Squared(nearest);
        if (least <= 1)
            return; // nothing is nearer than its neighbour
        Compare(side, 0);
        Compare(-1, side);
        Compare(0, side);
        Compare(1, side);
        _ways[pixel] = nearest;

        void Compare(int x, int y)
        {
            int by = pixel + y * width + x;
            var way = (X: _ways[by].X + x, Y: _ways[by].Y + y);
            int distance = Squared(way);
            if (distance < least && (areas is null || areas[by] == areas[pixel]))
                (nearest, least) = (way, distance);
        }
    }

    static int Squared((int X, int Y) way) => way.X * way.X + way.Y * way.Y;

    public float Distance(int pixel) => MathF.Sqrt(Squared(_ways[pixel]));

    public int To(int pixel) => pixel + _ways[pixel].Y * width + _ways[pixel].X;
}
