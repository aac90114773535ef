/*
 * Hides its sprites on waking and then switches them on in array order, one each time m_Timer
 * reaches the current wait. m_RevealOnAwake or StartReveal sets it going; OnFrame counts the time,
 * calls Reveal and ends the run after the last sprite.
 */
namespace Corvel.QZB;

/// <summary>Shows sprites one after the other.</summary>
public class RevealSprites : Component
{
    public CorvelSprite[] m_SpritesToReveal = [];
    public bool m_RevealOnAwake;
    public float m_RevealStartDelay;
    public float m_TimeBetweenReveal = 0.5f;
    public bool m_FadeSpritesIn = true;
    public float m_FadeSpritesInTime = 1;

    /// <summary>Set it to false to wait for the start delay first.</summary>
    public bool m_DelayComplete = true;
    bool m_IsRevealing;
    float m_Timer;
    int m_SpriteIndex;

    protected override void OnWake()
    {
        m_IsRevealing = m_RevealOnAwake;
        foreach (var sprite in m_SpritesToReveal)
        {
            sprite.MeshRenderer?.Enabled = false;
            if (m_FadeSpritesIn)
                sprite.Alpha = 0;
        }
    }

    [Callable]
    public void StartReveal() => m_IsRevealing = true;

    protected override void OnFrame()
    {
        // The timer grows only while revealing and unpaused, because the earlier tests cut the sum
        // short.
        if (
            !m_IsRevealing
            || PauseManager.Instance.IsPaused
            || (m_Timer += Time.Delta) < (m_DelayComplete ? m_TimeBetweenReveal : m_RevealStartDelay)
        )
            return;
        m_Timer = 0;
        // The end of the start delay shows nothing yet: with a delay of 2 and 0.5 between sprites,
        // the first comes at about 2.5, the second at about 3.
        if (!m_DelayComplete)
            m_DelayComplete = true;
        else if (m_SpriteIndex < m_SpritesToReveal.Length)
            Reveal(m_SpritesToReveal[m_SpriteIndex++]);
        m_IsRevealing = m_SpriteIndex < m_SpritesToReveal.Length;
    }

    void Reveal(CorvelSprite sprite)
    {
        if (sprite == null)
            return;
        sprite.MeshRenderer?.Enabled = true;
        if (m_FadeSpritesIn)
            Tweens.Value(0, 1, m_FadeSpritesInTime, a => sprite.Alpha = a, sprite);
    }
}
