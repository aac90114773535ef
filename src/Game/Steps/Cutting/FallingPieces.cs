namespace Corvel.QZB;

/// <summary>What was cut falls into the dish, and each piece becomes what is seen there.</summary>
public class FallingPieces : DroppableIngredient
{
    const float Before = 0.005f;

    /// <summary>How wide a piece is that lies partly under its neighbours.</summary>
    [Authored]
    float _width;

    readonly record struct Landing(float Time, CorvelSprite[] Pictures);

    readonly Queue<Landing> _landings = [];

    Particles Piece => m_ParticleSystems[0];

    protected override void OnDestroyed()
    {
        while (_landings.Count > 0)
            Land();
        base.OnDestroyed();
    }

    /// <summary>Each piece has a place of its own.</summary>
    protected override void SetParticleSystemWidth(float maxWidth) { }

    /// <summary>One picture after the other, with its shadow. After `Init`.</summary>
    public void Become(List<CorvelSprite> pictures, float sizeOfDish)
    {
        var whole = pictures.GroupBy(p => pictures.Find(other => other != p && p.Transform.IsUnder(other.Transform)) ?? p).ToArray();
        float width = Piece.Size * sizeOfDish;
        float ground = whole.Select(p => p.Key.MeshRenderer!.Bounds.Center.Y).DefaultIfEmpty().Min();
        float nearest = whole.Select(p => p.Key.Transform.Position.Z).DefaultIfEmpty().Min();
        Piece.Transform.Position = new Vector3(0, 0, nearest - Before); // the wall of a pot hides what falls into it
        float longestFall = (Transform.Position.Y + width - ground) / velocity;
        for (int i = 0; i < whole.Length; i++)
        {
            float seconds = longestFall + Piece.Duration * i / whole.Length;
            Drop(whole[i].Key.MeshRenderer!.Bounds, width, _width * sizeOfDish, seconds);
            _landings.Enqueue(new Landing(seconds, [.. whole[i]]));
        }
        m_DropTime = longestFall + Piece.Duration;
        foreach (var picture in pictures)
        {
            picture.GetInParents<IngredientLayer>()?.StopRevealing();
            Show(picture, false);
        }
    }

    /// <summary>A picture may show several pieces. They land together, or they would fall onto themselves.</summary>
    void Drop(Box picture, float pieceWidth, float fullWidth, float seconds)
    {
        int count = Math.Max(1, (int)MathF.Round(picture.Size.X / pieceWidth));
        float width = count == 1 ? picture.Size.X : MathF.Max(picture.Size.X / count, fullWidth);
        float step = (picture.Size.X - width) / Math.Max(1, count - 1);
        float apart = MathF.Max(0, picture.Size.Y - width) / 2; // a heap has two rows
        for (int i = 0; i < count; i++)
            Drop(new Vector2(picture.Min.X + width / 2 + step * i, picture.Center.Y + (i % 2 == 0 ? -apart : apart)), width, seconds);
    }

    /// <summary>The later one lands, the higher above the picture it starts.</summary>
    void Drop(Vector2 to, float width, float seconds)
    {
        var piece = Piece;
        float size = piece.Size;
        piece.Transform.Position = new Vector3(to.X, to.Y + velocity * seconds, piece.Transform.Position.Z);
        (piece.Speed, piece.Direction) = (velocity, -90);
        piece.Lifetime = seconds + Time.Delta; // until its picture is seen in the dish
        piece.Turn = -piece.Spin * seconds;
        piece.Size = width;
        piece.Emit(1);
        piece.Size = size;
    }

    protected override void OnFrame()
    {
        while (m_IsDropping && _landings.TryPeek(out var next) && next.Time <= m_Timer + Time.Delta)
            Land(); // in the last picture of its fall
        base.OnFrame();
    }

    void Land()
    {
        foreach (var picture in _landings.Dequeue().Pictures)
            Show(picture, true);
    }

    static void Show(CorvelSprite picture, bool visible) => picture.Live?.MeshRenderer?.Enabled = visible;
}
