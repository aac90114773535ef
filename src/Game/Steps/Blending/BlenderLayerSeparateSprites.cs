/*
 * Uses the timing of the base class, but each step switches on the next sprite of the list instead
 * of changing a picture. The reveal ends when the index reaches the number of sprites.
 */
namespace Corvel.QZB;

/// <summary>Separate pictures that appear one after the other.</summary>
public class BlenderLayerSeparateSprites : BlenderLayer
{
    [Authored]
    bool _includeInitialTimeBetweenRevealDelay = true;
    /// <summary>
    /// Without the initial wait the timer starts with a full step already in it, so the first
    /// sprite appears on the next counted frame.
    /// </summary>
    float StartTime => _includeInitialTimeBetweenRevealDelay ? 0 : m_TimeBetweenReveal;

    protected override void OnFrame()
    {
        if (!m_IsRevealing || PauseManager.Instance.IsPaused)
            return;
        m_Timer += Time.Delta;
        if (!m_DelayComplete)
        {
            if (m_Timer < m_RevealStartDelay)
                return;
            m_DelayComplete = true;
            m_Timer = StartTime;
            return;
        }
        if (m_Timer < m_TimeBetweenReveal)
            return;
        m_Timer -= m_TimeBetweenReveal;
        RevealLayer(m_LayerIndex++);
        m_IsRevealing = m_LayerIndex < m_LayerSprites.Count;
    }

    public override void Reset()
    {
        base.Reset();
        // The base has just set the timer to 0. It must stay there while a start delay is pending,
        // because the same timer measures that delay.
        if (m_DelayComplete)
            m_Timer = StartTime;
    }

    public override void Show()
    {
        // Ends a running reveal, since everything is shown at once below.
        m_IsRevealing = false;
        for (int i = 0; i < m_LayerSprites.Count; i++)
        {
            RevealLayer(i);
            m_LayerSprites[i].Color = m_LayerSprites[i].Color.WithAlpha(1);
        }
    }

    public override void RevealLayer(int index)
    {
        if (index >= 0 && index < m_LayerSprites.Count)
            Show(m_LayerSprites[index], true);
    }
}
