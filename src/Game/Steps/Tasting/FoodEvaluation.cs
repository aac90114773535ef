using Corvel.Gameplay.Drawing;
using Corvel.Gameplay.Drawing.Evaluation;

namespace Corvel.QZB;

/// <summary>
/// What is left of a dish, in small squares. A bite begins at an edge and takes along whatever would hang in the air without it.
/// </summary>
public class FoodEvaluation : CanvasEvaluation
{
    sealed class Square(Vector2 position, int place) : CanvasEvaluationCheckpoint(position)
    {
        public int Place => place;

        /// <summary>By the dish itself.</summary>
        public bool IsHeld;

        /// <summary>So many squares may still hang on at its side; 0 is held by nothing.</summary>
        public int Hold;

        /// <summary>Of the pieces as they are, and as they would be after a bite.</summary>
        public int Piece;
        public int PieceThen;

        /// <summary>It has others all around it, or is next to one that has.</summary>
        public bool IsThick;
        public bool WasThick;
        public bool IsErased;
    }

    /// <summary>Pixels of a photograph for one of its mask.</summary>
    const int Coarseness = 8;

    /// <summary>Who taps beside the food bites what lies next.</summary>
    const float Reach = 200;

    /// <summary>A piece smaller than this part of the dish goes with the bite that cut it off.</summary>
    const int LeastPart = 12;

    /// <summary>So many squares stand out sideways without falling.</summary>
    const int Overhang = 5;
    const int Gone = -1;
    const int Unknown = -2;

    /// <summary>With an empty margin, so that every square has neighbours.</summary>
    Square?[] _grid = [];
    int _above;
    int[] _around = [];
    readonly List<Square> _squares = [];
    readonly List<Square> _edges = [];
    readonly List<(int Size, bool IsCut)> _pieces = [];
    readonly List<Vector2> _taken = [];
    readonly Queue<Square> _next = [];

    /// <summary>Where a photographed dish can be eaten, if another photograph shows what stays. What has no dish behind it is black.</summary>
    public static Texture MaskOf(Texture food, Texture dish)
    {
        byte[] all = food.LookAtPixels();
        byte[] stays = dish.LookAtPixels();
        var (width, height) = (food.PixelWidth / Coarseness, food.PixelHeight / Coarseness);
        byte[] mask = new byte[width * height * 4];
        for (int i = 0; i < Math.Min(all.Length, stays.Length); i += 4)
        {
            if (all[i + 3] == 0 || all.AsSpan(i, 4).SequenceEqual(stays.AsSpan(i, 4)))
                continue;
            var (y, x) = Math.DivRem(i / 4, food.PixelWidth);
            if (x / Coarseness >= width || y / Coarseness >= height)
                continue;
            var square = mask.AsSpan((y / Coarseness * width + x / Coarseness) * 4, 4);
            square[3] = byte.MaxValue;
            if (stays[i + 3] > 0)
                square.Fill(byte.MaxValue);
        }
        return new Texture(width, height, mask);
    }

    public override void GenerateReadableTextureCheckpoints(
        Renderer objectRenderer,
        string textureName,
        bool ignoreTiling,
        bool deleteOldPoints
    )
    {
        Checkpoints.Clear();
        _squares.Clear();
        if (DrawingHelper.TextureToTexture2D(objectRenderer.SharedMaterial?.GetTexture(textureName)) is not { } picture)
            return;
        var shown = objectRenderer.Bounds;
        var (columns, rows) = ((int)(shown.Size.X / Interval), (int)(shown.Size.Y / Interval));
        _above = columns + 2;
        _around = [-1, 1, _above, -_above, _above - 1, _above + 1, -_above - 1, -_above + 1];
        _grid = new Square?[_above * (rows + 2)];
        for (int y = 0; y < rows; y++)
        for (int x = 0; x < columns; x++)
        {
            var (u, v) = ((x + 0.5f) / columns, (y + 0.5f) / rows);
            var pixel = picture[(int)(u * picture.Width), (int)(v * picture.Height)];
            if (pixel.A == 0)
                continue;
            var at = new Vector2(shown.Min.X + u * shown.Size.X, shown.Min.Y + v * shown.Size.Y);
            var square = new Square(at, (y + 1) * _above + x + 1) { IsHeld = pixel.R > 0 };
            _grid[square.Place] = square;
            _squares.Add(square);
        }
        Checkpoints.AddRange(_squares);
        FindFeet();
        FindThickness();
        foreach (var square in _squares)
            square.WasThick = square.IsThick;
    }

    /// <summary>What stands out beyond the dish stands on it: only its foot holds it, not all that has the dish behind it.</summary>
    void FindFeet()
    {
        FindPieces(default, default);
        int[] beyond = new int[_pieces.Count];
        foreach (var square in _squares)
            if (!square.IsHeld)
                beyond[square.PieceThen]++;
        foreach (var square in _squares)
            if (beyond[square.PieceThen] * LeastPart > _pieces[square.PieceThen].Size)
                square.IsHeld &= _grid[square.Place - _above] is null;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _squares.Clear();
        _grid = [];
    }

    public override void Reset()
    {
        base.Reset();
        foreach (var square in _squares)
            square.IsErased = false;
    }

    // ---- one bite ----

    /// <summary>Half of a stamp, which is an ellipse on a canvas that is no square.</summary>
    Vector2 BiteRadius()
    {
        float x = CalculateBrushWidth() / 2 * BrushWidthApproximation;
        return Canvas is { Renderer: { } shown, CanvasCamera.RenderTexture: { } picture }
            ? new Vector2(x, x * shown.Bounds.Size.Y / shown.Bounds.Size.X * picture.Width / picture.Height)
            : new Vector2(x, x);
    }

    static bool IsIn(Vector2 bite, Vector2 radius, Square square) => radius.X > 0 && ((square.Position - bite) / radius).SquaredLength <= 1;

    protected override bool IsCheckpointHit(
        CanvasEvaluationCheckpoint checkpoint,
        Vector2 hitPosition,
        float squareMagnitudeBrushRadius,
        object? pointID
    )
    {
        if (checkpoint is not Square square)
            return base.IsCheckpointHit(checkpoint, hitPosition, squareMagnitudeBrushRadius, pointID);
        if (!square.IsHit && IsIn(hitPosition, BiteRadius(), square))
            square.SetHit(pointID);
        return square.IsHit;
    }

    /// <summary>Where to bite for a touch: at the nearest edge where nothing else is bitten, and nothing large loses its hold.</summary>
    public Vector2? FindBite(Vector2 touch)
    {
        _edges.Clear();
        foreach (var square in _squares)
            if (!square.IsHit && (square.Position - touch).SquaredLength <= Reach * Reach && IsEdge(square.Place))
                _edges.Add(square);
        _edges.Sort((a, b) => (a.Position - touch).SquaredLength.CompareTo((b.Position - touch).SquaredLength));
        FindPieces(default, default);
        foreach (var square in _squares)
            square.Piece = square.PieceThen;
        var radius = BiteRadius();
        Vector2? best = null;
        int least = int.MaxValue;
        foreach (var edge in _edges)
        {
            var bite = Mouthful(edge, radius);
            int loss = LossWith(bite, radius, edge.Piece);
            if (loss >= least)
                continue;
            (best, least) = (bite, loss);
            if (loss == 0)
                break;
        }
        return best;
    }

    /// <summary>No mouth comes from below.</summary>
    bool IsEdge(int place) => !IsOpen(place - 1) || !IsOpen(place + 1) || !IsOpen(place + _above);

    bool IsOpen(int place) => _grid[place] is { IsHit: false };

    /// <summary>The middle of what is within reach at an edge.</summary>
    Vector2 Mouthful(Square edge, Vector2 radius)
    {
        var sum = edge.Position;
        int count = 1;
        foreach (var square in _squares)
            if (!square.IsHit && square.Piece == edge.Piece && IsIn(edge.Position, radius, square))
            {
                sum += square.Position;
                count++;
            }
        return sum / count;
    }

    /// <summary>How much of other pieces a bite would take, and how much would fall.</summary>
    int LossWith(Vector2 bite, Vector2 radius, int piece)
    {
        FindPieces(bite, radius);
        FindHold();
        int loss = 0;
        foreach (var square in _squares)
            if (!square.IsHit && (square.PieceThen == Gone ? square.Piece != piece : square.Hold == 0 && !IsCrumb(square)))
                loss++;
        return loss;
    }

    /// <summary>After a bite: takes what it has cut off, what has rested on it, and thin remains. Tells all that is gone since the last one.</summary>
    public IReadOnlyList<Vector2> TakeLoosePieces()
    {
        FindThickness();
        foreach (var square in _squares)
            if (
                !square.IsThick
                && (square.WasThick || Array.Exists(_around, way => _grid[square.Place + way] is { WasThick: true, IsHit: true }))
            )
                Take(square);
        FindPieces(default, default);
        FindHold();
        _taken.Clear();
        foreach (var square in _squares)
        {
            if (!square.IsHit && (square.Hold == 0 || IsCrumb(square)))
                Take(square);
            if (!square.IsHit || square.IsErased)
                continue;
            square.IsErased = true;
            _taken.Add(square.Position);
        }
        UpdatePercentage();
        return _taken;
    }

    void Take(Square square)
    {
        if (square.IsHit)
            return;
        square.SetHit(null);
        HitCount++;
    }

    // ---- what hangs together, and on what ----

    bool IsCrumb(Square square) => _pieces[square.PieceThen] is { IsCut: true } piece && piece.Size < _squares.Count / LeastPart;

    void FindThickness()
    {
        foreach (var square in _squares)
            square.IsThick = false;
        foreach (var square in _squares)
        {
            if (square.IsHit || !Array.TrueForAll(_around, way => IsOpen(square.Place + way)))
                continue;
            square.IsThick = true;
            foreach (int way in _around)
                _grid[square.Place + way]!.IsThick = true;
        }
    }

    /// <summary>As they are, or as a bite would leave them.</summary>
    void FindPieces(Vector2 bite, Vector2 radius)
    {
        _pieces.Clear();
        foreach (var square in _squares)
            square.PieceThen = square.IsHit || IsIn(bite, radius, square) ? Gone : Unknown;
        foreach (var first in _squares)
        {
            if (first.PieceThen != Unknown)
                continue;
            var (size, isCut) = (0, false);
            Add(first);
            while (_next.TryDequeue(out var square))
            {
                size++;
                foreach (int way in _around)
                {
                    if (_grid[square.Place + way] is not { } near)
                        continue;
                    isCut |= near.PieceThen == Gone;
                    if (near.PieceThen == Unknown)
                        Add(near);
                }
            }
            _pieces.Add((size, isCut));
        }
    }

    void Add(Square square)
    {
        square.PieceThen = _pieces.Count;
        _next.Enqueue(square);
    }

    /// <summary>What lies on the dish holds what stands on it; sideways and downwards that goes only so far.</summary>
    void FindHold()
    {
        foreach (var square in _squares)
        {
            bool holds = square.PieceThen != Gone && (square.IsHeld || !_pieces[square.PieceThen].IsCut);
            square.Hold = holds ? Overhang : 0;
            if (holds)
                _next.Enqueue(square);
        }
        while (_next.TryDequeue(out var square))
            foreach (int way in _around)
            {
                int hold = way == _above ? square.Hold : square.Hold - 1;
                if (_grid[square.Place + way] is not { } near || near.PieceThen == Gone || near.Hold >= hold)
                    continue;
                near.Hold = hold;
                _next.Enqueue(near);
            }
    }
}
