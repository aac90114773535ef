namespace Corvel.QZB;

/// <summary>Twinkles where sprinkles may go, the more the larger the place is.</summary>
public class SprinklesHint : Help
{
    const string Template = "Prefabs/GameScene/Sprinkles/SprinklesHint";
    const float EmissionRatio = 9.206068e-5f;
    const float MinEmission = 3;
    static readonly Vector3 Place = new(0, 0, -4);

    Particles? m_ParticleHint;

    protected override void OnWake() => SetAlpha(0); // its first picture comes before its start

    protected override void OnStart()
    {
        if (Get<Renderer>() is not { } painter || Assets.ByPath<SceneObject>(Template) is not { } template)
            return;
        var size = painter.Bounds.Extents * 2;
        var twinkling = Copy(template);
        twinkling.MoveUnder(Owner, keepWorld: false);
        twinkling.Transform.LocalPosition = Place;
        var above = Transform.WorldScale;
        twinkling.Transform.LocalScale = new Vector3(above.X == 0 ? 1 : size.X / above.X, above.Y == 0 ? 1 : size.Y / above.Y, 1);
        m_ParticleHint = twinkling.Get<Particles>();
        if (m_ParticleHint == null)
            return;
        m_ParticleHint.Rate = MathF.Max(MinEmission, size.X * size.Y * EmissionRatio);
        Disappear();
    }

    public void SetAlpha(float alpha)
    {
        if (Get<Renderer>()?.OwnMaterial is { } material)
            material.Color = material.Color.WithAlpha(alpha);
    }

    protected override float FirstWait => 0;

    public void StartAnimation() => IsOffered = true;

    public void StopAnimation() => IsOffered = false;

    protected override void Appear()
    {
        if (m_ParticleHint == null)
            return;
        m_ParticleHint.Owner.Active = true;
        m_ParticleHint.Clear();
        m_ParticleHint.Play();
    }

    protected override void Disappear()
    {
        if (m_ParticleHint == null)
            return;
        m_ParticleHint.Stop();
        m_ParticleHint.Owner.Active = false;
    }
}
