namespace Corvel.QZB;

/// <summary>Shows a gesture for a while, again and again until the child has understood.</summary>
public class HintAnimation : Component
{
    public const float InactivityDelay = 5;
    public const float FirstInactivityDelay = 1;
    public const float DEFAULT_ANIM_DURATION = 2;

    public float m_AnimationDuration = DEFAULT_ANIM_DURATION;
    protected bool m_StartAnimation;
    protected bool m_Animating;
    protected float m_NextInactivityPrompt;
    protected float m_AnimTimer;

    protected override void OnWake() => StopAnimation();

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        if (Hand.IsBusy)
        {
            if (m_Animating)
                OnAnimationComplete();
            m_NextInactivityPrompt = MathF.Max(m_NextInactivityPrompt, Time.Now + FirstInactivityDelay);
            return;
        }
        if (m_StartAnimation && !m_Animating && Time.Now > m_NextInactivityPrompt)
        {
            m_StartAnimation = false;
            ShowItems();
        }
        if (m_Animating)
            UpdateAnimation();
    }

    protected override void OnDestroyed() => m_StartAnimation = false;

    public virtual void Reset()
    {
        m_AnimTimer = 0;
        m_Animating = false;
        HideItems();
        m_StartAnimation = true;
        m_NextInactivityPrompt = Time.Now + InactivityDelay;
    }

    public virtual void StopAnimation()
    {
        Reset();
        m_StartAnimation = false;
    }

    public virtual void StartAnimation()
    {
        Reset();
        m_StartAnimation = true;
        m_NextInactivityPrompt = Time.Now + FirstInactivityDelay;
    }

    public virtual void OnAnimationComplete() => Reset();

    public virtual void HideItems() { }

    public virtual void ShowItems() => m_Animating = true;

    public virtual void UpdateAnimation()
    {
        m_AnimTimer += Time.Delta;
        if (m_AnimTimer > m_AnimationDuration)
            OnAnimationComplete();
    }
}
