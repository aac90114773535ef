namespace Corvel.QZB;

/// <summary>Marks what is chosen, for as long as it is.</summary>
public class CheckmarkExtended : Checkmark
{
    const float FADE_TIME_OVERRIDE = 0.6f;
    const float ApparentSize = 1.5f;
    const float SameScale = 1e-10f;
    Vector3 m_PreviousScale;

    protected override void OnWake() => SetAlpha(0);

    /// <summary>It never calls back.</summary>
    public override void Show(OnCheckMarkDisappeared? onCheckMarkDisappeared)
    {
        base.Show(onCheckMarkDisappeared);
        m_OnCheckMarkDisappeared = null;
    }

    public void Hide()
    {
        if (m_IsShowing && !m_IsFading)
        {
            m_IsFading = true;
            m_Timer = FADE_TIME_OVERRIDE;
        }
    }

    protected override void OnFrame()
    {
        KeepSize();
        if (!m_IsShowing || !m_IsFading || PauseManager.Instance.IsPaused)
            return;
        m_Timer -= Time.Delta;
        SetAlpha(Numbers.Clamp01(m_Timer / FADE_TIME_OVERRIDE));
        if (m_Timer <= 0)
        {
            m_IsShowing = false;
            m_IsFading = false;
            m_Timer = 0;
        }
    }

    void KeepSize()
    {
        var scale = Transform.LocalScale;
        var change = scale - m_PreviousScale;
        if (m_Sprite == null || Vector3.Dot(change, change) < SameScale)
            return;
        m_PreviousScale = scale;
        m_Sprite.Transform.LocalScale = new Vector3(ApparentSize / scale.X, ApparentSize / scale.Y, 1);
    }
}
