namespace Corvel.QZB;

/// <summary>A dark sheet that breathes.</summary>
public class FadingHint : Component
{
    public const float HINT_MAX_ALPHA_VALUE = 0.3921568691730499f;
    public Renderer? m_Hint;
    bool m_IsHintActive;
    float m_HintTimer;

    public Renderer? Target => m_Hint;

    public void StartHint()
    {
        if (m_Hint != null)
        {
            m_HintTimer = 0;
            m_IsHintActive = true;
        }
    }

    public void StopHint()
    {
        if (m_Hint == null)
            return;
        Darken(0);
        m_IsHintActive = false;
    }

    protected override void OnFrame()
    {
        if (!m_IsHintActive || m_Hint == null || PauseManager.Instance.IsPaused)
            return;
        m_HintTimer += Time.Delta;
        Darken(MathF.Abs(MathF.Sin(m_HintTimer) * HINT_MAX_ALPHA_VALUE));
    }

    void Darken(float alpha)
    {
        if (m_Hint!.OwnMaterial is { } material)
            material.Color = new Color(0, 0, 0, alpha);
    }

    protected override void OnDestroyed() => m_Hint = null;
}
