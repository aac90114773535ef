namespace Corvel.QZB;

/// <summary>A thing that rocks to say: tilt me.</summary>
public class TiltHint : Help
{
    public const float SIN_SCALE = 0.8f;
    public const float SIN_SPEED = 3;
    public const float MAX_ANIMATION_DURATION = 3;

    public SceneObject? m_TiltObject;
    public float m_FirstWaitDelay = 3;
    public float m_OnPausedDelay;
    public float m_InactivityDelay = 5;
    float _time;
    Vector3 m_StartingRotation;

    protected override float FirstWait => m_OnPausedDelay;
    protected override float ShownTime => MAX_ANIMATION_DURATION;
    protected override float TimeBetween => m_InactivityDelay;

    protected override void OnStart()
    {
        if (m_TiltObject != null)
            m_StartingRotation = m_TiltObject.Transform.LocalEuler;
    }

    protected override void Appear() => ShowItems();

    protected override void Disappear()
    {
        HideItems();
        m_TiltObject.Live?.Transform.LocalEuler = m_StartingRotation;
    }

    protected override void Move(float time)
    {
        _time = time;
        UpdateAnimation();
    }

    public void UpdateAnimation() =>
        m_TiltObject.Live?.Transform.LocalEuler += new Vector3(0, 0, SIN_SCALE * MathF.Sin(_time * SIN_SPEED * MathF.PI));

    public void Reset() => BeginAnew();

    public void StartAnimation()
    {
        IsOffered = true;
        Reset();
    }

    public void StopAnimation()
    {
        IsOffered = false;
        Reset();
    }

    public void OnAnimationComplete() => Reset();

    public void ShowItems() => m_TiltObject.Live?.Active = true;

    public void HideItems() => m_TiltObject.Live?.Active = false;
}
