namespace Corvel.QZB;

/// <summary>What was cut flies from the board into the dish, and each piece becomes what is seen there.</summary>
public class TossedPieces : DroppableIngredient
{
    const float Gravity = 2500;
    const float ShortestFlight = 0.5f;
    const float LongestFlight = 0.95f;
    const float TimeToLook = 0.1f;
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

    /// <summary>All leave the board together and come down one after the other.</summary>
    public void Toss(SceneObject cut, List<CorvelSprite> pictures, float sizeOfDish)
    {
        var board = DishPlace.SeenBounds(cut) ?? new Box(cut.Transform.Position, default);
        var places = pictures.SelectMany(picture => PlacesIn(picture, Piece.Size * sizeOfDish)).ToArray();
        for (int i = 0; i < places.Length; i++)
        {
            float share = (i + 0.5f) / places.Length;
            float seconds = Numbers.Lerp(ShortestFlight, LongestFlight, share);
            var (picture, place, width) = places[i];
            Throw(new Vector2(Numbers.Lerp(board.Min.X, board.Max.X, share), board.Center.Y), place, width, seconds);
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

    void Throw(Vector2 from, Vector2 to, float width, float seconds)
    {
        var speed = (to - from) / seconds + new Vector2(0, Gravity * seconds / 2);
        var piece = Piece;
        float size = piece.Size;
        piece.Transform.Position = new Vector3(from.X, from.Y, Depth);
        piece.Speed = speed.Length;
        piece.Direction = MathF.Atan2(speed.Y, speed.X) / Numbers.ToRadians;
        piece.Gravity = Gravity / -World.GravityY;
        piece.Lifetime = seconds;
        piece.Turn = -piece.Spin * seconds;
        piece.SizeOverLife = Curve.Linear(0, size / width, 1, 1);
        piece.Size = width;
        piece.Emit(1);
        piece.Size = size;
    }

    protected override void OnFrame()
    {
        while (m_IsDropping && _landings.TryPeek(out var next) && next.Time <= m_Timer + Time.Delta)
            Land(); // in the last picture of its flight
        base.OnFrame();
    }

    void Land() => Show(_landings.Dequeue().Picture, true);

    static void Show(CorvelSprite picture, bool visible) => picture.Live?.MeshRenderer?.Enabled = visible;
}
