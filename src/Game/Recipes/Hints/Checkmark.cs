namespace Corvel.QZB;

/// <summary>Well done: stands a moment, fades, then tells.</summary>
public class Checkmark : Component
{
    public const float ShowingTime = 1;
    public const float FadeTime = 1.5f;
    public OnCheckMarkDisappeared? m_OnCheckMarkDisappeared;
    public CorvelSprite? m_Sprite;
    public SoundClip? m_CheckmarkSFX;
    protected float m_Timer;
    protected bool m_IsShowing;
    protected bool m_IsFading;

    public virtual void Show(OnCheckMarkDisappeared? onCheckMarkDisappeared)
    {
        AudioManager.Instance?.PlaySFX(m_CheckmarkSFX);
        m_IsShowing = true;
        m_IsFading = false;
        m_Timer = ShowingTime;
        m_OnCheckMarkDisappeared = onCheckMarkDisappeared;
        SetAlpha(1);
    }

    public void SetAlpha(float alpha)
    {
        if (m_Sprite != null)
            m_Sprite.Color = m_Sprite.Color.WithAlpha(alpha);
    }

    protected override void OnFrame()
    {
        if (!m_IsShowing || m_Timer <= 0 || PauseManager.Instance.IsPaused)
            return;
        m_Timer -= Time.Delta;
        if (!m_IsFading)
        {
            if (m_Timer <= 0)
            {
                m_Timer = FadeTime;
                m_IsFading = true;
            }
            return;
        }
        SetAlpha(Numbers.Clamp01(m_Timer / FadeTime));
        if (m_Timer > 0)
            return;
        m_IsFading = false;
        m_Timer = 0;
        Tell();
    }

    protected void Tell()
    {
        var callback = m_OnCheckMarkDisappeared;
        m_OnCheckMarkDisappeared = null;
        callback?.Invoke();
    }

    protected override void OnDestroyed()
    {
        m_Sprite = null;
        m_CheckmarkSFX = null;
        m_OnCheckMarkDisappeared = null;
    }
}
