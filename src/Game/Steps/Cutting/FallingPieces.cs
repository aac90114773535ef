namespace Corvel.QZB;

/// <summary>What was cut falls into the dish, and each piece becomes what is seen there.</summary>
public class FallingPieces : DroppableIngredient
{
    const float Gravity = 2500;
    const float ShortestFall = 0.4f;
    const float LongestFall = 0.9f;
    const float TimeToLook = 0.6f;
    const float Depth = -30;
    const float HigherUp = 45;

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
        for (int i = 0; i < whole.Length; i++)
        {
            float seconds = Numbers.Lerp(ShortestFall, LongestFall, (i + 0.5f) / whole.Length);
            Drop(whole[i].Key.MeshRenderer!.Bounds, Piece.Size * sizeOfDish, seconds);
            _landings.Enqueue(new Landing(seconds, [.. whole[i]]));
            m_DropTime = seconds + TimeToLook;
        }
        foreach (var picture in pictures)
            Show(picture, false);
    }

    /// <summary>A picture may show several pieces. They land together, or they would fall onto themselves.</summary>
    void Drop(Box picture, float pieceWidth, float seconds)
    {
        int count = Math.Max(1, (int)MathF.Round(picture.Size.X / pieceWidth));
        float width = picture.Size.X / count;
        for (int i = 0; i < count; i++)
            Drop(new Vector2(picture.Min.X + width * (i + 0.5f), picture.Center.Y), i * 2 % 3 * HigherUp, width, seconds);
    }

    void Drop(Vector2 to, float higherUp, float width, float seconds)
    {
        var piece = Piece;
        float size = piece.Size;
        float start = Transform.Position.Y + width / 2 + higherUp;
        float speed = (start - to.Y) / seconds - Gravity * seconds / 2;
        piece.Transform.Position = new Vector3(to.X, start, Depth);
        (piece.Speed, piece.Direction) = (MathF.Abs(speed), speed > 0 ? -90 : 90);
        piece.Gravity = Gravity / -World.GravityY;
        piece.Lifetime = seconds;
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
