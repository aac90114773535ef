using System.Runtime.InteropServices;

namespace Corvel.QZB;

/// <summary>
/// What is left of a dish, pixel by pixel. A bite takes from one piece only, and along with it what would be too thin or too small to stand
/// alone. All pictures have an empty margin.
/// </summary>
public sealed class Leftovers
{
    sealed class Piece
    {
        public int Size;
        public int Left;

        /// <summary>The lowest row.</summary>
        public int Foot;

        /// <summary>Seen from the side, it is eaten from above, so that nothing hangs in the air.</summary>
        public bool Stands;
    }

    /// <summary>So many bites make a meal.</summary>
    const int Bites = 12;

    /// <summary>In mouthfuls: what is not larger is eaten whole.</summary>
    const float LastBite = 1.5f;

    /// <summary>A small piece is nibbled: half a mouth is no wider than this part of it.</summary>
    const float PartOfPiece = 0.3f;

    /// <summary>The share of a mouth that is full when it bites into an edge.</summary>
    const float Fullness = 0.65f;

    /// <summary>Pieces that only touch hang together by less than this on either side.</summary>
    const int Neck = 3;

    /// <summary>So few pixels are no piece, but belong to the next one.</summary>
    const int Speck = 60;

    /// <summary>A piece stands if more than this part of it is seen beyond the dish.</summary>
    const float PartBeyond = 0.08f;

    /// <summary>What is thinner than this part of a mouth can't stand, unless it is only the point between two teeth.</summary>
    const float Thin = 0.4f;
    const float Point = 0.02f;

    /// <summary>What is thinner than this part of its height falls over.</summary>
    const float Steady = 0.6f;

    readonly Vector2[] _places; // a bite asks for each of them several times
    readonly int[] _areas;
    readonly bool[] _isLeft;
    readonly bool[] _isBitten;
    readonly NearestPixels _nearest;
    readonly List<Piece> _pieces = [new()];
    readonly List<int> _taken = [];

    /// <summary>Half as wide as this bite.</summary>
    float _mouth;

    /// <summary>Pieces that are known are given by their number at each pixel; the others are found.</summary>
    public Leftovers(int width, bool[] food, bool[] dish, float mouth = 0, int[]? known = null, int knownPieces = 0)
    {
        Width = width;
        _places = new Vector2[food.Length];
        for (int i = 0; i < food.Length; i++)
            _places[i] = new Vector2(i % width, i / width);
        _areas = known ?? new int[food.Length];
        for (int i = 0; i < knownPieces; i++)
            _pieces.Add(new Piece());
        _isLeft = new bool[food.Length];
        _isBitten = new bool[food.Length];
        _nearest = new NearestPixels(width, food.Length);
        Groups = new PixelGroups(width, food.Length);
        FindPieces(food);
        Measure(food, dish);
        Mouth = _mouth = mouth > 0 ? mouth : MathF.Sqrt(_pieces.Sum(piece => piece.Size) / (Bites * Fullness * MathF.PI));
        Reset();
    }

    public int Width { get; }

    /// <summary>Of a dish that is seen from above. It carries no thin slices.</summary>
    public int Height { get; init; }

    float Mouthful => _mouth * _mouth * MathF.PI * Fullness;

    /// <summary>Half as wide as the widest bite.</summary>
    public float Mouth { get; }

    /// <summary>The piece to which each pixel belongs, or 0.</summary>
    public int[] Areas => _areas;
    public bool[] IsLeft => _isLeft;

    /// <summary>Free for others between two bites.</summary>
    public PixelGroups Groups { get; }
    public int Size => _pieces.Sum(piece => piece.Size);
    public int Left => _pieces.Sum(piece => piece.Left);

    public void Reset()
    {
        for (int i = 0; i < _areas.Length; i++)
            _isLeft[i] = _areas[i] > 0;
        foreach (var piece in _pieces)
            piece.Left = piece.Size;
    }

    public bool IsWhole(int piece) => _pieces[piece] is { Left: > 0 } whole && whole.Left == whole.Size;

    /// <summary>What was eaten there hid another piece.</summary>
    public void Uncover(int pixel, int piece)
    {
        if (_isLeft[pixel])
            return;
        _pieces[_areas[pixel]].Size--;
        _areas[pixel] = piece;
        _isLeft[pixel] = true;
        _pieces[piece].Size++;
        _pieces[piece].Left++;
    }

    // ---- pieces ----

    /// <summary>Each grows from its thick middle, so that pieces that only touch are two.</summary>
    void FindPieces(bool[] food)
    {
        for (int i = 0; i < food.Length; i++)
            _nearest.Mark(i, !food[i] || _areas[i] > 0);
        _nearest.Find();
        AddPieces(i => _nearest.Distance(i) > Neck);
        GrowPieces(i => food[i]);
        AddPieces(i => food[i] && _areas[i] == 0);
        GrowPieces(i => i > Width && i < food.Length - Width);
    }

    void AddPieces(Func<int, bool> isMeant)
    {
        for (int i = 0; i < _areas.Length; i++)
            Groups.Mark(i, isMeant(i));
        foreach (var part in Groups.Find())
        {
            if (part.Count < Speck)
                continue;
            foreach (int pixel in part)
                _areas[pixel] = _pieces.Count;
            _pieces.Add(new Piece());
        }
    }

    void GrowPieces(Func<int, bool> isMeant)
    {
        Queue<int> next = new(Enumerable.Range(0, _areas.Length).Where(i => _areas[i] > 0));
        int[] around = [-1, 1, -Width, Width];
        while (next.TryDequeue(out int pixel))
            foreach (int way in around)
            {
                int near = pixel + way;
                if (_areas[near] > 0 || !isMeant(near))
                    continue;
                _areas[near] = _areas[pixel];
                next.Enqueue(near);
            }
    }

    void Measure(bool[] food, bool[] dish)
    {
        int[] beyond = new int[_pieces.Count];
        for (int i = 0; i < food.Length; i++)
        {
            if (!food[i])
                _areas[i] = 0;
            else if (!dish[i])
                beyond[_areas[i]]++;
            var piece = _pieces[_areas[i]];
            if (piece.Size++ == 0)
                piece.Foot = i / Width;
        }
        _pieces[0].Size = 0;
        for (int i = 1; i < beyond.Length; i++)
            _pieces[i].Stands = beyond[i] > _pieces[i].Size * PartBeyond;
    }

    bool IsBesideBite(int pixel) => _isBitten[pixel - 1] || _isBitten[pixel + 1] || _isBitten[pixel - Width] || _isBitten[pixel + Width];

    bool IsEdge(int pixel) => !(_isLeft[pixel - 1] && _isLeft[pixel + 1] && _isLeft[pixel - Width] && _isLeft[pixel + Width]);

    // ---- one bite ----

    /// <summary>All that goes when a child touches there; nothing if all is eaten. The teeth tell which places a bite covers, from its middle and in mouths.</summary>
    public IReadOnlyList<int> Bite(Vector2 touch, Func<Vector2, bool> teeth)
    {
        _taken.Clear();
        int touched = Nearest(touch, i => _isLeft[i]);
        if (touched < 0)
            return _taken;
        int area = _areas[touched];
        _mouth = Mouth;
        if (_pieces[area].Left <= Mouthful * LastBite)
        {
            for (int i = 0; i < _areas.Length; i++)
                if (IsLeftOf(area, i))
                    Take(i);
            return _taken;
        }
        _mouth = MathF.Min(Mouth, MathF.Sqrt(_pieces[area].Size) * PartOfPiece);
        BiteInto(area, touch, teeth);
        return _taken;
    }

    void BiteInto(int area, Vector2 touch, Func<Vector2, bool> teeth)
    {
        var middle = FindBite(area, touch);
        var (from, to) = RowsAround(middle);
        for (int i = from; i < to; i++)
            if (IsLeftOf(area, i) && teeth((At(i) - middle) / _mouth))
                Take(i);
        foreach (int i in _taken)
            _isBitten[i] = true;
        int bitten = _taken.Count;
        float thick = FindThick();
        for (int i = 0; i < _areas.Length; i++)
            Groups.Mark(i, IsLeftOf(area, i) && _nearest.Distance(i) > thick);
        foreach (var part in Groups.Find())
            if (part.Count > Mouthful * Point && part.Any(IsBesideBite))
                Take(part);
        foreach (int i in CollectionsMarshal.AsSpan(_taken)[..bitten])
            _isBitten[i] = false;
        for (int i = 0; i < _areas.Length; i++)
            Groups.Mark(i, IsLeftOf(area, i));
        var parts = Groups.Find();
        int largest = 0;
        foreach (var part in parts)
            largest = Math.Max(largest, part.Count);
        foreach (var part in parts)
            if (part.Count < Mouthful || part.Count < largest && IsTower(part) || !IsHeld(part))
                Take(part);
    }

    /// <summary>Beside the rest of a high dish it would seem to hang in the air.</summary>
    bool IsTower(ArraySegment<int> part) => part.Count < Height * Height;

    /// <summary>Food that stands needs its foot; what lies on the dish holds anyway.</summary>
    bool IsHeld(ArraySegment<int> part) =>
        _pieces[_areas[part[0]]] is var piece && (!piece.Stands || part[0] / Width < piece.Foot + _mouth / 2);

    public Vector2 At(int pixel) => _places[pixel];

    bool IsLeftOf(int area, int pixel) => _isLeft[pixel] && _areas[pixel] == area;

    void Take(ArraySegment<int> part)
    {
        foreach (int pixel in part)
            Take(pixel);
    }

    void Take(int pixel)
    {
        _isLeft[pixel] = false;
        _pieces[_areas[pixel]].Left--;
        _taken.Add(pixel);
    }

    /// <summary>Looks at the rows from the place on, up and down, only as far as one may be nearer. Of two the lower one counts.</summary>
    int Nearest(Vector2 place, Func<int, bool> isMeant)
    {
        var (nearest, least) = (-1, float.MaxValue);
        int rows = _areas.Length / Width;
        int middle = Math.Clamp((int)place.Y, 0, rows - 1);
        for (int way = 0; way < rows && (way - 1) * (way - 1) <= least; way++)
        {
            LookAt(middle - way);
            if (way > 0)
                LookAt(middle + way);
        }
        return nearest;

        void LookAt(int row)
        {
            if (row < 0 || row >= rows)
                return;
            float toRow = (row - place.Y) * (row - place.Y);
            for (int x = 0; x < Width; x++)
            {
                float distance = (x - place.X) * (x - place.X) + toRow;
                if (distance > least || distance == least && row * Width + x > nearest || !isMeant(row * Width + x))
                    continue;
                (nearest, least) = (row * Width + x, distance);
            }
        }
    }

    /// <summary>The middle of what a mouth reaches at the next edge.</summary>
    Vector2 FindBite(int area, Vector2 touch)
    {
        int[] tops = _pieces[area].Stands ? FindTops(area) : [];
        var edge = At(Nearest(touch, i => IsLeftOf(area, i) && (tops.Length > 0 ? IsSummit(tops, i) : IsEdge(i))));
        var (sum, count) = (Vector2.Zero, 0);
        var (from, to) = RowsAround(edge);
        for (int i = from; i < to; i++)
        {
            if (!IsLeftOf(area, i) || (At(i) - edge).SquaredLength > _mouth * _mouth)
                continue;
            sum += At(i);
            count++;
        }
        return sum / count;
    }

    /// <summary>The pixels of all rows that a mouth there can reach: a dish has many more.</summary>
    (int From, int To) RowsAround(Vector2 place)
    {
        int low = (int)(place.Y - _mouth);
        int high = (int)(place.Y + _mouth) + 1;
        return (Math.Max(0, low * Width), Math.Min(_areas.Length, (high + 1) * Width));
    }

    /// <summary>The highest row of each column.</summary>
    int[] FindTops(int area)
    {
        int[] tops = new int[Width];
        for (int i = 0; i < _areas.Length; i++)
            if (IsLeftOf(area, i))
                tops[i % Width] = i / Width;
        return tops;
    }

    /// <summary>A bite there leaves nothing above it.</summary>
    bool IsSummit(int[] tops, int pixel)
    {
        var (row, column) = Math.DivRem(pixel, Width);
        if (tops[column] != row)
            return false;
        int reach = (int)_mouth;
        var around = tops.AsSpan(Math.Max(0, column - reach)..Math.Min(Width, column + reach));
        return !around.ContainsAnyInRange(row + reach / 2, int.MaxValue);
    }

    /// <summary>Thick is what is no farther than this from the middle of a disc that fits in.</summary>
    float FindThick()
    {
        float radius = MathF.Max(_mouth * Thin, Height * Steady / 2);
        for (int i = 0; i < _areas.Length; i++)
            _nearest.Mark(i, !_isLeft[i]);
        _nearest.Find();
        for (int i = 0; i < _areas.Length; i++)
            _nearest.Mark(i, _nearest.Distance(i) > radius);
        _nearest.Find();
        return radius;
    }
}
