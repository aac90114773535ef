namespace Corvel.QZB;

/// <summary>A burst of sparkles.</summary>
public class SparkleManager : Component
{
    public string m_ParticleSystemAssetName = "GenericParticleSystem";
    public int m_NbParticles = 30;
    public Color m_ParticleColor = Color.White;
    public float m_ParticleSize = 9;
    public Vector3 m_ParticleAngle;
    Particles? m_ParticleSystem;

    protected override void OnStart() => InitParticleSystem();

    public virtual void InitParticleSystem()
    {
        m_ParticleSystem = RecipeAssetsLoader.LoadAssetItem<Particles>(m_ParticleSystemAssetName);
        if (m_ParticleSystem is not { } sparkles)
            return;
        sparkles.Transform.MoveUnder(Transform, keepWorld: false);
        (sparkles.Transform.LocalPosition, sparkles.Transform.LocalEuler) = (default, m_ParticleAngle);
        sparkles.Size = m_ParticleSize;
        sparkles.Color = m_ParticleColor;
    }

    [Callable]
    public virtual void Play()
    {
        if (m_ParticleSystem == null)
            return;
        m_ParticleSystem.Emitting = true;
        m_ParticleSystem.Emit(m_NbParticles);
    }

    protected override void OnDestroyed()
    {
        m_ParticleSystem.Live?.Stop();
        m_ParticleSystem = null;
    }
}
