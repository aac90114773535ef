namespace Corvel.Engine;

/// <summary>
/// Where a picture hides all behind it and where it shows nothing. Most of a large sprite is one of both: drawn apart, the first costs
/// less and the second nothing, and cards that draw in tiles forget what lies behind.
/// </summary>
sealed class Coverage
{
    const int Cell = 32; // pixels
    const int MostSprites = 1024;
    const float LeastGain = 0.2f; // of a sprite's area

    enum Kind : byte
    {
        Mixed,
        Empty,
        Opaque,
    }

    /// <summary>A part of a sprite, from 0 to 1 of its sides.</summary>
    public readonly record struct Part(float Left, float Bottom, float Right, float Top);

    /// <summary>What of a sprite is drawn, and how.</summary>
    public sealed record Parts(Coverage Of, Part[] Opaque, Part[] Mixed)
    {
        /// <summary>To divide it would gain little.</summary>
        public bool IsWhole => Opaque.Length + Mixed.Length == 0;
    }

    readonly int width;
    readonly int height;
    readonly int columns;
    readonly Kind[] cells;
    readonly Dictionary<(float U0, float V0, float U1, float V1), Parts> sprites = [];

    /// <summary>Of premultiplied pixels.</summary>
    public unsafe Coverage(uint* pixels, int width, int height)
    {
        this.width = width;
        this.height = height;
        columns = (width + Cell - 1) / Cell;
        cells = new Kind[columns * ((height + Cell - 1) / Cell)];
        for (int i = 0; i < cells.Length; i++)
            cells[i] = Look(pixels, i % columns * Cell, i / columns * Cell);
    }

    /// <summary>With the pixels around it, which the card mixes in.</summary>
    unsafe Kind Look(uint* pixels, int x, int y)
    {
        int left = Math.Max(0, x - 1);
        int length = Math.Min(width, x + Cell + 1) - left;
        int end = Math.Min(height, y + Cell + 1);
        uint any = 0;
        uint all = uint.MaxValue;
        for (int row = Math.Max(0, y - 1); row < end; row++)
        {
            foreach (uint pixel in new ReadOnlySpan<uint>(pixels + (long)row * width + left, length))
            {
                any |= pixel;
                all &= pixel;
            }
            if (any != 0 && all >> 24 != 255)
                return Kind.Mixed;
        }
        return any == 0 ? Kind.Empty : Kind.Opaque;
    }

    /// <summary>Of the sprite that these corners cut out; the same object for the same corners.</summary>
    public Parts? Of(in Rectangle sprite)
    {
        var corners = (sprite.U0, sprite.V0, sprite.U1, sprite.V1);
        if (!sprites.TryGetValue(corners, out var parts))
        {
            if (sprites.Count >= MostSprites)
                return null;
            sprites[corners] = parts = Divide(in sprite);
        }
        return parts;
    }

    Parts Divide(in Rectangle sprite)
    {
        var across = Lines(sprite.U0 * width, sprite.U1 * width);
        var up = Lines(sprite.V0 * height, sprite.V1 * height);
        List<Part> opaque = [];
        List<Part> mixed = [];
        float drawn = 0;
        var open = new List<(Part Part, Kind Kind)>(); // their upper edge is the current line
        var next = new List<(Part Part, Kind Kind)>();
        for (int y = 0; y + 1 < up.Count; y++)
        {
            for (int x = 0; x + 1 < across.Count; )
            {
                var kind = KindAt(across[x].Cell, up[y].Cell);
                int first = x;
                while (x + 1 < across.Count && KindAt(across[x].Cell, up[y].Cell) == kind)
                    x++;
                if (kind == Kind.Empty)
                    continue;
                var run = new Part(across[first].At, up[y].At, across[x].At, up[y + 1].At);
                int below = open.FindIndex(o => o.Kind == kind && o.Part.Left == run.Left && o.Part.Right == run.Right);
                if (below >= 0)
                {
                    run = run with { Bottom = open[below].Part.Bottom };
                    open.RemoveAt(below);
                }
                next.Add((run, kind));
            }
            Close();
            (open, next) = (next, open);
        }
        Close();
        return drawn > 1 - LeastGain ? new Parts(this, [], []) : new Parts(this, [.. opaque], [.. mixed]);

        void Close()
        {
            foreach (var (part, kind) in open)
            {
                (kind == Kind.Opaque ? opaque : mixed).Add(part);
                if (kind == Kind.Mixed)
                    drawn += (part.Right - part.Left) * (part.Top - part.Bottom);
            }
            open.Clear();
        }
    }

    Kind KindAt(int column, int row) => cells[row * columns + column];

    /// <summary>The edges of cells between two places, as shares of the way, each with the cell that follows it.</summary>
    static List<(float At, int Cell)> Lines(float from, float to)
    {
        bool isMirrored = to < from;
        List<(float, int)> lines = [];
        int cell = isMirrored ? (int)MathF.Ceiling(from / Cell) - 1 : (int)(from / Cell);
        lines.Add((0, cell));
        while (true)
        {
            float at = isMirrored ? cell * Cell : (cell + 1) * Cell;
            if (isMirrored ? at <= to : at >= to)
                break;
            cell += isMirrored ? -1 : 1;
            lines.Add(((at - from) / (to - from), cell));
        }
        lines.Add((1, cell));
        return lines;
    }
}
