namespace Corvel.QZB;

/// <summary>
/// The photograph of a dish, painted anew with each bite, with an outline as all drawings have. A high dish that is seen from above has a
/// top, which is eaten, and below that its front; where the top is bitten one looks into the dish.
/// </summary>
public sealed class BittenPicture
{
    const float Line = 3;

    /// <summary>So many rows an outline may reach, softened.</summary>
    const int Outline = 6;

    /// <summary>Teeth leave no straight edge on the front either: it sways by this part of its height, and so often from top to foot.</summary>
    const float Sway = 0.08f;
    const float Waves = 1.5f;

    /// <summary>From the top to the foot of the inside. With as many on both sides it would look turned on a lathe.</summary>
    const int TeethAtLeft = 2;
    const int TeethAtRight = 3;

    /// <summary>The dish that is seen through so small a gap goes with the food.</summary>
    const int LargestHole = 150;

    /// <summary>Beside a bitten front one sees so little of the inside that it would only look like dirt.</summary>
    const int LargestScrap = 300;

    /// <summary>Few outlines reach as far as this to both sides.</summary>
    const int PlainReach = 3;
    const float PlainTolerance = 24;

    /// <summary>Colours that differ by less are of one kind, and crumbs fall of those with at least this share of a bite.</summary>
    const int KindWidth = 64;
    const int Kinds = 256 / KindWidth;
    const float LeastShare = 0.12f;
    const int Outside = -1;
    const int Nothing = 0;

    /// <summary>What stands throws a shadow on the plate, as long as this part of its height; without one it would seem to hang.</summary>
    const float ShadowLength = 0.3f;
    const float ShadowDarkness = 0.45f;
    const float DarkestShade = 0.5f;
    const float ShadeTolerance = 16;
    static readonly Vector3 s_shade = new(0.5f, 0.3f, 0.25f);
    static readonly Vector3 s_shadow = new(60, 30, 50);

    readonly byte[] _photo;
    readonly byte[] _dish;
    readonly IReadOnlyList<PhotographedThing> _morsels;
    readonly AreaInt _part;
    readonly bool[] _isFood;

    /// <summary>The shadow that food throws on its dish goes with it, but no outline runs over it.</summary>
    readonly bool[] _isShade;
    readonly NearestPixels _nearest;
    readonly NearestPixels _toCut;
    readonly NearestPixels _toNothing;

    /// <summary>Where what is left touches the plate.</summary>
    readonly NearestPixels _toFoot;

    /// <summary>From the top down, as deep as the dish is high.</summary>
    readonly Vector3[] _inside;

    /// <summary>What each pixel stands on or hangs from.</summary>
    readonly int[] _carriers;

    /// <summary>How deep one looks into the dish at each pixel.</summary>
    readonly int[] _seen;

    /// <summary>How far below a cut one is in each column, on the way down.</summary>
    readonly int[] _depths;

    /// <summary>The part with all its edges in steps.</summary>
    readonly byte[] _painted;
    readonly List<int> _nearBites = [];

    /// <summary>Of photographs: all, only what is not eaten, and a strip of the inside from the top to the foot. A mouth may be given.</summary>
    public BittenPicture(Texture all, Texture? dish, Texture? inside, float mouth = 0, IReadOnlyList<PhotographedThing>? morsels = null)
    {
        _morsels = morsels ?? [];
        _photo = _morsels.Count > 0 ? [.. all.LookAtPixels()] : all.LookAtPixels(); // what a morsel hid is painted into it
        byte[] stays = _dish = dish?.LookAtPixels() ?? new byte[_photo.Length];
        bool IsFood(int i) => _photo[i + 3] > 0 && !_photo.AsSpan(i, 4).SequenceEqual(stays.AsSpan(i, 4));
        Picture = new Texture(all.PixelWidth, all.PixelHeight);
        _part = FindPart(IsFood);
        int count = _part.Width * _part.Height;
        _nearest = new NearestPixels(_part.Width, count);
        _seen = new int[count];
        _depths = new int[_part.Width];
        _painted = new byte[count * 4];
        _isFood = Select(IsFood);
        _isShade = Select(i =>
            IsFood(i) && !SaveDessertManager.IsOpaqueFood(_photo.AsSpan(i, 4)) && IsShade(ColorAt(_photo, i), ColorAt(stays, i))
        );
        FillHoles();
        _inside = inside is null ? [] : ReadStrip(inside);
        if (!FindTop().Contains(true))
            _inside = []; // nothing is as high as that
        _toCut = new NearestPixels(_part.Width, _inside.Length > 0 ? count : 0);
        _toNothing = new NearestPixels(_part.Width, _inside.Length > 0 ? count : 0);
        _toFoot = new NearestPixels(_part.Width, _inside.Length > 0 ? count : 0);
        Food = new Leftovers(
            _part.Width,
            FindTop(),
            _inside.Length > 0 ? _isFood : Select(i => stays[i + 3] > 0),
            mouth,
            FindMorsels(),
            _morsels.Count
        )
        {
            Height = _inside.Length,
        };
        _carriers = FindCarriers();
        Paint();
    }

    public Texture Picture { get; }
    public Leftovers Food { get; }

    // ---- what the photographs tell ----

    /// <summary>All food, with an empty margin.</summary>
    AreaInt FindPart(Func<int, bool> isFood)
    {
        var (left, low, right, high) = (Picture.PixelWidth - 2, Picture.PixelHeight - 2, 1, 1);
        for (int y = 1; y < Picture.PixelHeight - 1; y++)
        for (int x = 1; x < Picture.PixelWidth - 1; x++)
            if (isFood((y * Picture.PixelWidth + x) * 4))
                (left, right, low, high) = (Math.Min(left, x), Math.Max(right, x), Math.Min(low, y), Math.Max(high, y));
        return new AreaInt(left - 1, low - 1, Math.Max(0, right - left) + 3, Math.Max(0, high - low) + 3);
    }

    /// <summary>Only the dish behind it, darker.</summary>
    static bool IsShade(Vector3 seen, Vector3 dish)
    {
        var darkest = s_shadow - dish;
        float darkness = Vector3.Dot(seen - dish, darkest) / MathF.Max(1, Vector3.Dot(darkest, darkest));
        return darkness is > 0 and < DarkestShade && (seen - dish - darkest * darkness).Length < ShadeTolerance;
    }

    static Vector3 ColorAt(byte[] pixels, int at) => new(pixels[at], pixels[at + 1], pixels[at + 2]);

    int InPhoto(int pixel) => ((pixel / _part.Width + _part.Y) * Picture.PixelWidth + pixel % _part.Width + _part.X) * 4;

    bool[] Select(Func<int, bool> isMeant)
    {
        bool[] selected = new bool[_part.Width * _part.Height];
        for (int y = 1; y < _part.Height - 1; y++)
        for (int x = 1; x < _part.Width - 1; x++)
            selected[y * _part.Width + x] = isMeant(InPhoto(y * _part.Width + x));
        return selected;
    }

    void FillHoles()
    {
        foreach (var hole in PixelGroups.Find(_part.Width, _isFood.Length, i => !_isFood[i]))
            if (hole.Count <= LargestHole && hole[0] > 0) // else it is all around the food
                hole.ForEach(i => _isFood[i] = true);
    }

    static Vector3[] ReadStrip(Texture photo)
    {
        byte[] pixels = photo.LookAtPixels();
        List<Vector3> colors = [];
        for (int y = photo.PixelHeight - 1; y >= 0; y--)
        for (int x = 0; x < photo.PixelWidth; x++)
        {
            int at = (y * photo.PixelWidth + x) * 4;
            if (pixels[at + 3] < byte.MaxValue)
                continue;
            colors.Add(new Vector3(pixels[at], pixels[at + 1], pixels[at + 2]));
            break;
        }
        return [.. colors];
    }

    /// <summary>Without the front, which is as high as the inside.</summary>
    bool[] FindTop()
    {
        int[] height = new int[_isFood.Length];
        for (int i = _part.Width; i < height.Length; i++)
            height[i] = _isFood[i] ? height[i - _part.Width] + 1 : 0;
        return Array.ConvertAll(height, pixels => pixels > _inside.Length);
    }

    /// <summary>Which one is seen at each pixel, from 1, or 0.</summary>
    int[] FindMorsels()
    {
        int[] seen = new int[_isFood.Length];
        for (int morsel = 0; morsel < _morsels.Count; morsel++)
            foreach (int place in _morsels[morsel].Places)
                if (InPart(place) is var pixel && _isFood[pixel])
                    seen[pixel] = morsel + 1;
        return seen;
    }

    /// <summary>The first pixel, which is never food, for all places beside it.</summary>
    int InPart(int place)
    {
        var (y, x) = Math.DivRem(place, Picture.PixelWidth);
        (x, y) = (x - _part.X, y - _part.Y);
        return x >= 0 && y >= 0 && x < _part.Width && y < _part.Height ? y * _part.Width + x : 0;
    }

    /// <summary>The top carries itself, and the front hangs from the edge of the top above it. What has no edge above hangs with its nearest neighbour.</summary>
    int[] FindCarriers()
    {
        int[] carriers = new int[_isFood.Length];
        if (Food.Size == 0)
            return carriers;
        for (int i = carriers.Length - _part.Width - 1; i >= 0; i--)
            carriers[i] =
                Food.Areas[i] > 0 ? i
                : _isFood[i] ? carriers[i + _part.Width]
                : 0;
        for (int i = 0; i < carriers.Length; i++)
            _nearest.Mark(i, carriers[i] > 0);
        _nearest.Find();
        return [.. carriers.Select((_, i) => _isFood[i] ? carriers[Beside(i)] : 0)];

        int Beside(int pixel)
        {
            if (carriers[pixel] == 0)
                return _nearest.To(pixel);
            float depth = (float)(carriers[pixel] - pixel) / _part.Width / Math.Max(1, _inside.Length);
            int way = (int)MathF.Round(MathF.Sin(depth * Waves * MathF.Tau) * Sway * _inside.Length);
            int column = pixel % _part.Width + way;
            return column >= 0 && column < _part.Width && carriers[pixel + way] > 0 ? pixel + way : pixel;
        }
    }

    // ---- bites ----

    /// <summary>Whether a mouth there meets the dish, or what was on it.</summary>
    public bool IsInReach(Vector2 place)
    {
        int reach = (int)Food.Mouth;
        for (int y = Math.Max(0, (int)place.Y - reach); y <= Math.Min(Picture.PixelHeight - 1, (int)place.Y + reach); y++)
        for (int x = Math.Max(0, (int)place.X - reach); x <= Math.Min(Picture.PixelWidth - 1, (int)place.X + reach); x++)
            if (_photo[(y * Picture.PixelWidth + x) * 4 + 3] > 0)
                return true;
        return false;
    }

    public Bite BiteAt(Vector2 place, Texture teeth)
    {
        byte[] shape = teeth.Pixels; // kept: the next bite wants them too
        var gone = Food.Bite(place - Origin, IsBitten);
        var sum = Vector2.Zero;
        foreach (int pixel in gone)
            sum += Food.At(pixel);
        Bite bite = new(sum / Math.Max(1, gone.Count) + Origin, FindColors(gone));
        if (gone.Count > 0 && Food.Areas[gone[0]] is var eaten && eaten <= _morsels.Count)
            foreach (int covered in _morsels[eaten - 1].Places)
                Uncover(InPart(covered));
        Paint();
        return bite;

        bool IsBitten(Vector2 inMouth)
        {
            int x = (int)((inMouth.X + 1) / 2 * teeth.PixelWidth);
            int y = (int)((inMouth.Y + 1) / 2 * teeth.PixelHeight);
            return x >= 0
                && x < teeth.PixelWidth
                && y >= 0
                && y < teeth.PixelHeight
                && shape[(y * teeth.PixelWidth + x) * 4 + 3] > byte.MaxValue / 2;
        }
    }

    /// <summary>Shows the morsels that nobody has bitten into as they look there without the others.</summary>
    void Uncover(int pixel)
    {
        if (!_isFood[pixel] || Food.IsLeft[pixel] && !Food.IsWhole(Food.Areas[pixel]))
            return;
        int at = InPhoto(pixel);
        Span<byte> color = stackalloc byte[4];
        _dish.AsSpan(at, 4).CopyTo(color);
        int front = 0;
        for (int morsel = 1; morsel <= _morsels.Count; morsel++)
            if (Food.IsWhole(morsel) && _morsels[morsel - 1].TryPaintOver(color, at / 4))
                front = morsel;
        if (front == 0)
            return;
        color.CopyTo(_photo.AsSpan(at, 4));
        Food.Uncover(pixel, front);
    }

    Vector2 Origin => new(_part.X, _part.Y);

    /// <summary>The end of what is left at the lower right.</summary>
    public Vector2? Corner
    {
        get
        {
            Vector2? corner = null;
            for (int end = _part.Width - 1; end < _seen.Length; end += _part.Width)
            {
                int last = Array.LastIndexOf(Food.IsLeft, true, end, _part.Width);
                if (last >= 0 && Food.At(last) is var at && (corner is not { } best || at.X - at.Y > best.X - best.Y))
                    corner = at;
            }
            return corner + Origin;
        }
    }

    /// <summary>By how much the food at this place is lower than it was; what stands there comes down to its foot at most.</summary>
    public float SinkingAt(Vector2 place)
    {
        if (_inside.Length > 0)
            return IsGone((int)place.X, (int)place.Y) ? _inside.Length : 0;
        int column = (int)place.X - _part.X;
        if (column < 0 || column >= _part.Width)
            return 0;
        int Top(Func<int, bool> isMeant) => Enumerable.Range(0, _part.Height).LastOrDefault(y => isMeant(y * _part.Width + column));
        int foot = Enumerable.Range(0, _part.Height).FirstOrDefault(y => _isFood[y * _part.Width + column]);
        int top = Top(i => _isFood[i]);
        int now = Math.Max(foot, Top(i => Food.IsLeft[i]));
        return Math.Min(top - now, Math.Max(0, place.Y - _part.Y - foot));
    }

    /// <summary>Where a bite shows, of a place in the photograph.</summary>
    public bool IsGone(int x, int y)
    {
        (x, y) = (x - _part.X, y - _part.Y);
        if (x < 0 || y < 0 || x >= _part.Width || y >= _part.Height)
            return false;
        int pixel = y * _part.Width + x;
        return _isFood[pixel] && _seen[pixel] != Outside;
    }

    public void Reset()
    {
        if (Food.Left == Food.Size)
            return;
        Food.Reset();
        Paint();
    }

    /// <summary>One of each kind that the food has: rice and seaweed together would be grey.</summary>
    List<Color> FindColors(IReadOnlyList<int> eaten)
    {
        List<int> plain = new(eaten.Count);
        foreach (int pixel in eaten)
            if (IsPlain(pixel))
                plain.Add(pixel);
        var seen = plain.Count > 0 ? plain : eaten;
        int[] counts = new int[Kinds * Kinds * Kinds];
        List<int> firsts = [];
        foreach (int pixel in seen)
            if (counts[KindOf(pixel)]++ == 0)
                firsts.Add(pixel);
        List<Color> colors = [];
        foreach (int first in firsts)
            if (counts[KindOf(first)] >= seen.Count * LeastShare)
                colors.Add(ColorOf(first));
        return colors;

        int KindOf(int pixel)
        {
            int at = InPhoto(pixel);
            return (_photo[at] / KindWidth * Kinds + _photo[at + 1] / KindWidth) * Kinds + _photo[at + 2] / KindWidth;
        }
    }

    /// <summary>Neither an outline nor the edge between two colours.</summary>
    bool IsPlain(int pixel)
    {
        int at = InPhoto(pixel);
        int above = PlainReach * Picture.PixelWidth;
        return !_isShade[pixel] && IsLike(-PlainReach) && IsLike(PlainReach) && IsLike(-above) && IsLike(above);

        bool IsLike(int way)
        {
            int near = Math.Clamp(at + way * 4, 0, _photo.Length - 4);
            return _photo[near + 3] > 0 && (ColorAt(_photo, near) - ColorAt(_photo, at)).Length < PlainTolerance;
        }
    }

    Color ColorOf(int pixel)
    {
        var color = ColorAt(_photo, InPhoto(pixel)) / byte.MaxValue;
        return new Color(color.X, color.Y, color.Z);
    }

    void Paint()
    {
        var (low, end) = FindSeen();
        if (_inside.Length > 0)
        {
            for (int i = 0; i < _seen.Length; i++)
            {
                _toCut.Mark(i, _isFood[i] && _seen[i] != Outside);
                _toNothing.Mark(i, _seen[i] <= 0 && !Food.IsLeft[i]);
                _toFoot.Mark(i, _seen[i] == _inside.Length || _seen[i] == Outside && !_isFood[i - _part.Width]);
            }
            _toCut.Find();
            _toNothing.Find();
            _toFoot.Find();
        }
        var (from, to) = (Math.Max(0, low - Outline), Math.Min(_part.Height, end + Outline));
        for (int i = from * _part.Width; i < to * _part.Width; i++)
            _nearest.Mark(i, Food.Areas[i] > 0 && !Food.IsLeft[i]);
        _nearest.Find(from, to, Food.Areas);
        byte[] pixels = Picture.Pixels;
        _nearBites.Clear();
        for (int i = low * _part.Width; i < end * _part.Width; i++)
        {
            if (!_isFood[i])
                continue;
            int at = InPhoto(i);
            var painted = _painted.AsSpan(i * 4, 4);
            _photo.AsSpan(at, 4).CopyTo(painted);
            if (_seen[i] == Outside && ToEdge(i) > Line + 1)
            {
                painted.CopyTo(pixels.AsSpan(at, 4));
                continue;
            }
            Paint(i, painted);
            _nearBites.Add(i);
        }
        foreach (int pixel in _nearBites)
            Smooth(pixel, pixels.AsSpan(InPhoto(pixel), 4));
        Picture.Apply(_part with { Y = _part.Y + low, Height = end - low });
    }

    float ToEdge(int pixel) =>
        _seen[pixel] > 0 ? _toNothing.Distance(pixel)
        : Food.Areas[pixel] > 0 || _inside.Length == 0 ? _nearest.Distance(pixel)
        : _toCut.Distance(pixel);

    /// <summary>
    /// From the top down: below each cut one looks into the dish. Tells which rows look otherwise now; in a flat dish these are only the ones
    /// around a bite.
    /// </summary>
    (int Low, int End) FindSeen()
    {
        var (low, high) = (_part.Height, 0);
        Array.Fill(_depths, _inside.Length);
        for (int i = _seen.Length - _part.Width - 1; i >= 0; i--)
        {
            ref int depth = ref _depths[i % _part.Width];
            depth = Food.IsLeft[i] ? 0 : depth + 1;
            int seen =
                !_isFood[i] ? Nothing
                : Food.IsLeft[_carriers[i]] ? Outside
                : depth <= _inside.Length ? depth
                : Nothing;
            if (seen == _seen[i])
                continue;
            _seen[i] = seen;
            (low, high) = (Math.Min(low, i / _part.Width), Math.Max(high, i / _part.Width));
        }
        if (_inside.Length > 0)
            NibbleSides();
        else if (_morsels.Count == 0 && low <= high)
            return (Math.Max(0, low - Outline), Math.Min(_part.Height, high + Outline + 1));
        return (0, _part.Height);
    }

    /// <summary>The inside hangs straight down from what is left of the top. Where it ends beside nothing, teeth were at it, too.</summary>
    void NibbleSides()
    {
        for (int end = 1; end < _seen.Length; end++)
        {
            if (_seen[end] > 0 || _seen[end - 1] <= 0)
                continue;
            int start = end - 1;
            while (_seen[start - 1] > 0)
                start--;
            var (isOpenAtLeft, isOpenAtRight) = (_seen[start - 1] == Nothing, _seen[end] == Nothing);
            int left = isOpenAtLeft ? Nibble(_seen[start], TeethAtLeft) : 0;
            int right = isOpenAtRight ? Nibble(_seen[end - 1], TeethAtRight) : 0;
            var row = _seen.AsSpan(start..end);
            if ((isOpenAtLeft || isOpenAtRight) && row.Length - left - right <= Line)
            {
                row.Fill(Nothing); // only an outline would be left
                continue;
            }
            row[..left].Fill(Nothing);
            row[^right..].Fill(Nothing);
        }
        for (int i = 0; i < _seen.Length; i++)
            Food.Groups.Mark(i, _seen[i] > 0);
        foreach (var scrap in Food.Groups.Find())
            if (scrap.Count < LargestScrap && scrap.Any(i => _seen[i - 1] == Nothing || _seen[i + 1] == Nothing))
                foreach (int pixel in scrap)
                    _seen[pixel] = Nothing;
    }

    int Nibble(int depth, int teeth)
    {
        float way = MathF.Sin(MathF.PI * teeth * depth / _inside.Length);
        return (int)MathF.Round(MathF.Abs(way) * Sway * _inside.Length);
    }

    /// <summary>Over its colour in the photograph.</summary>
    void Paint(int pixel, Span<byte> into)
    {
        if (_seen[pixel] == Nothing)
        {
            (into[0], into[1], into[2]) = ((byte)s_shadow.X, (byte)s_shadow.Y, (byte)s_shadow.Z);
            into[3] = (byte)(into[3] * ShadowAt(pixel));
            return;
        }
        float line = _isShade[pixel] ? 0 : Numbers.Clamp01(Line + 0.5f - ToEdge(pixel));
        if (_seen[pixel] <= 0 && line == 0)
            return;
        var color = _seen[pixel] > 0 ? _inside[_seen[pixel] - 1] : new Vector3(into[0], into[1], into[2]);
        color = Vector3.Lerp(color, Vector3.Scale(color, s_shade), line);
        (into[0], into[1], into[2]) = ((byte)color.X, (byte)color.Y, (byte)color.Z);
    }

    float ShadowAt(int pixel) =>
        _inside.Length == 0 ? 0 : ShadowDarkness * Numbers.Clamp01(1 - _toFoot.Distance(pixel) / (ShadowLength * _inside.Length));

    /// <summary>Mixes it with the food around it.</summary>
    void Smooth(int pixel, Span<byte> into)
    {
        var (sum, opacity, weights) = (Vector3.Zero, 0, 0);
        for (int y = -1; y <= 1; y++)
        for (int x = -1; x <= 1; x++)
        {
            int near = pixel + y * _part.Width + x;
            if (!_isFood[near])
                continue;
            int weight = (2 - Math.Abs(x)) * (2 - Math.Abs(y));
            var color = _painted.AsSpan(near * 4, 4);
            sum += new Vector3(color[0], color[1], color[2]) * (weight * color[3]);
            opacity += weight * color[3];
            weights += weight;
        }
        sum /= Math.Max(1, opacity);
        (into[0], into[1], into[2], into[3]) = ((byte)sum.X, (byte)sum.Y, (byte)sum.Z, (byte)(opacity / weights));
    }
}
