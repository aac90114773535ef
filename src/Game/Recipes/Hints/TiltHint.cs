namespace Corvel.QZB;

/// <summary>A thing that rocks to say: tilt me.</summary>
public class TiltHint : Component
{
    public const float SIN_SCALE = 0.8f;
    public const float SIN_SPEED = 3;
    public const float MAX_ANIMATION_DURATION = 3;

    public SceneObject? m_TiltObject;
    public float m_FirstWaitDelay = 3;
    public float m_OnPausedDelay;
    public float m_InactivityDelay = 5;
    bool m_StartAnimation;
    float m_NextInactivityPrompt;
    float m_CurrentDurationTime;
    float m_HoveringValue;
    Vector3 m_AnimationVector = new(0, 0, 1);
    Vector3 m_StartingRotation;

    protected override void OnStart()
    {
        m_NextInactivityPrompt = m_FirstWaitDelay;
        if (m_TiltObject != null)
            m_StartingRotation = m_TiltObject.Transform.LocalEuler;
    }

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused || !m_StartAnimation || m_TiltObject == null)
            return;
        if (m_CurrentDurationTime > MAX_ANIMATION_DURATION)
            Reset();
        else if ((m_NextInactivityPrompt -= Time.Delta) <= 0)
            UpdateAnimation();
    }

    protected override void OnDestroyed() => m_StartAnimation = false;

    public void UpdateAnimation()
    {
        ShowItems();
        m_CurrentDurationTime += Time.Delta;
        m_HoveringValue = (m_HoveringValue + Time.Delta * SIN_SPEED) % 2;
        m_TiltObject!.Transform.LocalEuler += m_AnimationVector * (SIN_SCALE * MathF.Sin(m_HoveringValue * MathF.PI));
    }

    public void Reset()
    {
        HideItems();
        m_CurrentDurationTime = 0;
        m_StartAnimation = true;
        m_NextInactivityPrompt = m_InactivityDelay;
        m_TiltObject.Live?.Transform.LocalEuler = m_StartingRotation;
    }

    public void StartAnimation()
    {
        Reset();
        m_NextInactivityPrompt = m_OnPausedDelay;
    }

    public void StopAnimation()
    {
        Reset();
        m_StartAnimation = false;
    }

    public void OnAnimationComplete() => Reset();

    public void ShowItems() => m_TiltObject.Live?.Active = true;

    public void HideItems() => m_TiltObject.Live?.Active = false;
}
