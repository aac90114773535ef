namespace Corvel.QZB;

/// <summary>What floats in a stirred mixture goes round with its vortex, on the same flat circles.</summary>
public class CarriedRound : Component
{
    public Transform? m_Vortex;
    float _seen;

    /// <summary>How high its circles are seen for their width.</summary>
    public float Flatness => m_Vortex is { IsDestroyed: false, Parent.LocalScale: var around } ? around.Y / around.X : 1;

    protected override void OnEnabled() => _seen = m_Vortex == null ? 0 : m_Vortex.LocalAngle;

    protected override void OnFrame()
    {
        if (m_Vortex is not { IsDestroyed: false } vortex || vortex.LocalAngle == _seen)
            return;
        var (sin, cos) = MathF.SinCos((vortex.LocalAngle - _seen) * Numbers.ToRadians);
        _seen = vortex.LocalAngle;
        float flatness = Flatness;
        for (int i = 0; i < Owner.Children.Count; i++)
        {
            var pieces = Owner.Children[i].Children;
            for (int k = 0; k < pieces.Count; k++)
            {
                var piece = pieces[k].Transform;
                var shown = ShownAt(pieces[k]);
                var at = piece.LocalPosition + shown;
                piece.LocalPosition = new Vector3(at.X * cos - at.Y / flatness * sin, at.X * sin * flatness + at.Y * cos, at.Z) - shown;
            }
        }
    }

    /// <summary>A piece that has fallen lies beside its own place.</summary>
    static Vector3 ShownAt(SceneObject piece) =>
        piece.Children.Count == 1 ? Vector3.Scale(piece.Children[0].Transform.LocalPosition, piece.Transform.LocalScale) : default;
}
