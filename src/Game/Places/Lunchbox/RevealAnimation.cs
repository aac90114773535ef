namespace Corvel.QZB;

/// <summary>Shows a thing with a flourish.</summary>
public class RevealAnimation : Component
{
    public enum eAnimationType
    {
        ANIMATION,
        PARTICLE_SYSTEM,
    }

    public static readonly Vector3 ANIMATION_RELATIVE_POSITION = new(0, 0, -100);

    public SceneObject? m_AnimationRoot;
    public SceneObject? m_ParticleSystemRoot;
    public float m_AnimationDelay;
    public float m_RevealDelay;
    public SceneObject? m_ObjectToReveal;

    [Authored]
    eAnimationType m_AnimationType = eAnimationType.PARTICLE_SYSTEM;

    ClipPlayer? m_Animation;
    Particles? m_ParticleSystem;

    public eAnimationType AnimationType
    {
        get => m_AnimationType;
        set
        {
            m_AnimationType = value;
            Build();
        }
    }

    protected override void OnWake()
    {
        m_AnimationDelay = MathF.Max(0, m_AnimationDelay);
        m_RevealDelay = MathF.Max(0, m_RevealDelay);
        Build();
    }

    void Build()
    {
        if (m_AnimationType == eAnimationType.PARTICLE_SYSTEM)
            Replace(ref m_ParticleSystem, m_ParticleSystemRoot);
        else
            Replace(ref m_Animation, m_AnimationRoot);
    }

    void Replace<TPart>(ref TPart? old, SceneObject? template)
        where TPart : Component
    {
        if (template == null)
            return;
        Destroy(old.Live?.Owner);
        var made = Copy(template, Transform);
        made.Transform.LocalPosition = ANIMATION_RELATIVE_POSITION;
        old = made.GetInChildren<TPart>(true);
    }

    [Callable]
    public void Reveal() => StartRoutine(Steps());

    System.Collections.IEnumerator Steps()
    {
        yield return Wait.Seconds(m_AnimationDelay);
        if (m_AnimationType == eAnimationType.PARTICLE_SYSTEM)
            m_ParticleSystem?.Play();
        else
            m_Animation?.Play();
        yield return Wait.Seconds(m_RevealDelay);
        m_ObjectToReveal.Live?.Active = true;
    }
}
