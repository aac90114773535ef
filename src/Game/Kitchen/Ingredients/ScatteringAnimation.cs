namespace Corvel.QZB;

/// <summary>Pieces fall out of a jar, each to where it is seen in the bowl from then on.</summary>
public class ScatteringAnimation : SpoonAnimation
{
    const float TimeBetween = 0.07f;
    const float SizeInAir = 1.25f;
    const float Turn = 200;

    readonly record struct Piece(Transform At, Vector3 Place, Vector3 Size, float Angle);

    /// <summary>The jar as long as nothing has fallen out.</summary>
    [Authored]
    CorvelSprite? _full;

    readonly List<Piece> _pieces = [];
    Vector3 _sizeInBowl;

    protected override void SetDroppingTime()
    {
        AimAtBowl();
        base.SetDroppingTime();
        m_DropTime += TimeBetween * (_pieces.Count - 1);
        ShowFall();
    }

    void AimAtBowl()
    {
        var falling = m_Asset!.Transform;
        if (m_Bowl?.BowlContentController?.PlaceOfPieces is { } bowl)
        {
            var around = falling.Parent?.WorldScale ?? Vector3.One;
            falling.LocalScale = new Vector3(bowl.WorldScale.X / around.X, bowl.WorldScale.Y / around.Y, 1);
            falling.Position = bowl.Position.WithZ(falling.Position.Z);
            m_TargetPosition = bowl.Position;
        }
        _sizeInBowl = falling.LocalScale;
        _pieces.Clear();
        foreach (var piece in falling.Owner.Children)
            _pieces.Add(new Piece(piece.Transform, piece.Transform.Position, piece.Transform.LocalScale, piece.Transform.LocalAngle));
    }

    protected override void UpdateDrop()
    {
        m_CurrentTime += Time.Delta;
        ShowFall();
        Arrive(1);
    }

    void ShowFall()
    {
        float share = m_DropTime <= 0 ? 1 : Numbers.Clamp01(m_CurrentTime / m_DropTime);
        float flatness = share * share; // what swims is seen from the side
        m_Asset!.Transform.LocalScale = _sizeInBowl.WithY(Numbers.Lerp(_sizeInBowl.X, _sizeInBowl.Y, flatness));
        float fall = m_DropTime - TimeBetween * (_pieces.Count - 1);
        for (int i = 0; i < _pieces.Count; i++)
        {
            var (at, place, size, angle) = _pieces[i];
            float way = fall <= 0 ? 1 : Numbers.Clamp01((m_CurrentTime - TimeBetween * i) / fall);
            at.Owner.Active = way > 0;
            at.Position = new Vector3(
                Numbers.Lerp(m_StartDropPosition.X, place.X, way),
                Numbers.Lerp(m_StartDropPosition.Y, place.Y, way * way),
                place.Z
            );
            at.LocalScale = size * Numbers.Lerp(SizeInAir, 1, way * way);
            at.LocalAngle = angle + Turn * (1 - way);
        }
        _full.Live?.Alpha = Numbers.Clamp01(1 - m_CurrentTime / (TimeBetween * _pieces.Count));
    }
}
