namespace Corvel.QZB;

/// <summary>Turns a thing about its middle: by an angle, to an angle, or for ever.</summary>
public class AnimateZAxisRotation : Component
{
    public delegate void RotationCompleteDelegate(SceneObject animatedObject);

    public bool m_StartOnAwake;
    public bool m_Clockwise;
    public bool m_ContinuousRotation;
    public bool m_RelativeRotation = true;
    public int m_NumbOfFullRotations;
    public float m_RotationAngle;
    public bool m_UseFixedTime;
    public float m_AnimationTime = 1;
    public float m_AnimationSpeed = 1;
    bool m_IsAnimating;
    float m_CurrentRotationAngle;
    float _speed;
    Vector3 m_StartingEulerAngle;
    RotationCompleteDelegate? m_RotationCompleteDelegate;

    public bool IsAnimating => m_IsAnimating;
    public float RotationAngle
    {
        get => m_RotationAngle;
        set
        {
            m_RotationAngle = value;
            ShowAnimationStart();
            SetRotatingAngle();
        }
    }

    protected override void OnWake()
    {
        m_StartingEulerAngle = Transform.LocalEuler;
        m_IsAnimating = m_StartOnAwake;
        SetRotatingAngle();
    }

    public void SetRotatingAngle()
    {
        float amount = m_RotationAngle;
        _speed = m_AnimationSpeed;
        if (m_UseFixedTime)
        {
            if (m_ContinuousRotation)
                _speed = 360 / m_AnimationTime;
            else
            {
                if (!m_RelativeRotation)
                {
                    float target = Numbers.Repeat(m_RotationAngle, 360);
                    float z = Numbers.Repeat(Transform.LocalEuler.Z, 360);
                    amount =
                        (
                            m_Clockwise
                                ? target <= z
                                    ? z - target
                                    : z + 360 - target
                                : z <= target
                                    ? target - z
                                    : 360 - z + target
                        )
                        + m_NumbOfFullRotations * 360;
                }
                _speed = amount / m_AnimationTime;
            }
        }
        if (m_Clockwise)
            _speed = -_speed;
        m_CurrentRotationAngle = MathF.Abs(amount);
    }

    public void Animate(RotationCompleteDelegate? completeDelegate)
    {
        ShowAnimationStart();
        m_RotationCompleteDelegate = completeDelegate;
        m_IsAnimating = true;
    }

    public void ShowAnimationStart() => Transform.LocalEuler = m_StartingEulerAngle;

    public void ShowAnimationEnd() => Transform.LocalEuler = Transform.LocalEuler with { Z = m_RotationAngle };

    protected override void OnFrame()
    {
        if (!m_IsAnimating)
            return;
        float step = Time.Delta * _speed;
        if (!m_ContinuousRotation && (m_CurrentRotationAngle -= MathF.Abs(step)) <= 0)
        {
            m_IsAnimating = false;
            step += MathF.Sign(step) * m_CurrentRotationAngle; // what went too far
        }
        Transform.LocalEuler += new Vector3(0, 0, step);
        if (!m_IsAnimating)
            RotationObjectEnd(Owner);
    }

    void RotationObjectEnd(SceneObject animatedObject)
    {
        var call = m_RotationCompleteDelegate;
        m_RotationCompleteDelegate = null;
        call?.Invoke(animatedObject);
    }
}
