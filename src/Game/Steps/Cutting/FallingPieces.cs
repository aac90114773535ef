namespace Corvel.QZB;

/// <summary>What was cut falls into the dish, and each piece becomes what is seen there.</summary>
public class FallingPieces : DroppableIngredient
{
    const float Gravity = 2500;
    const float ShortestFall = 0.4f;
    const float LongestFall = 0.9f;
    const float TimeToLook = 0.4f;
    const float Depth = -30;

    readonly record struct Landing(float Time, CorvelSprite Picture);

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

    /// <summary>All come from above, one after the other. After `Init`.</summary>
    public void Become(List<CorvelSprite> pictures, float sizeOfDish)
    {
        var places = pictures.SelectMany(picture => PlacesIn(picture, Piece.Size * sizeOfDish)).ToArray();
        for (int i = 0; i < places.Length; i++)
        {
            float seconds = Numbers.Lerp(ShortestFall, LongestFall, (i + 0.5f) / places.Length);
            var (picture, place, width) = places[i];
            Drop(place, width, seconds);
            _landings.Enqueue(new Landing(seconds, picture));
            m_DropTime = seconds + TimeToLook;
        }
        foreach (var picture in pictures)
            Show(picture, false);
    }

    /// <summary>A picture of several pieces is filled from left to right.</summary>
    static IEnumerable<(CorvelSprite Picture, Vector2 Place, float Width)> PlacesIn(CorvelSprite picture, float pieceWidth)
    {
        var seen = picture.MeshRenderer!.Bounds;
        int count = Math.Max(1, (int)MathF.Round(seen.Size.X / pieceWidth));
        float width = seen.Size.X / count;
        for (int i = 0; i < count; i++)
            yield return (picture, new Vector2(seen.Min.X + width * (i + 0.5f), seen.Center.Y), width);
    }

    /// <summary>Who needs longer comes from higher up.</summary>
    void Drop(Vector2 to, float width, float seconds)
    {
        var piece = Piece;
        float size = piece.Size;
        float start = Transform.Position.Y + width / 2;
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

    void Land() => Show(_landings.Dequeue().Picture, true);

    static void Show(CorvelSprite picture, bool visible) => picture.Live?.MeshRenderer?.Enabled = visible;
}
