/*
 * Fades a sheet's alpha from 0 to 1 and back, driven by a countdown in OnFrame. Play enters
 * FLASH_IN; when the time is up OnFlashInCompleted goes on to FLASH_OUT, and OnFlashOutCompleted
 * returns to IDLE, each calling its callback once. Stop drops both callbacks uncalled and switches
 * the renderer off, while a flash that runs out leaves it on at alpha 0.
 */
namespace Corvel.QZB;

/// <summary>A white sheet that lights up and fades.</summary>
public class BakingFlash : Component
{
    public enum eState
    {
        IDLE,
        FLASH_IN,
        FLASH_OUT,
    }

    public delegate void OnStateCompleted();
    public const float TIME_FLASH_IN = 0.5f;
    public const float TIME_FLASH_OUT = 1;

    OnStateCompleted? m_OnFlashInCompleted;
    OnStateCompleted? m_OnFlashOutCompleted;
    public Renderer? m_FlashAsset;
    /// <summary>
    /// Both times must be above zero, for OnFrame takes a timer at zero as nothing to do.
    /// </summary>
    public float m_TimeFlashIn = TIME_FLASH_IN;
    public float m_TimeFlashOut = TIME_FLASH_OUT;
    /// <summary>
    /// Seconds left in the current phase.
    /// </summary>
    float m_Timer;
    eState m_CurrentState;

    public virtual void Play(OnStateCompleted? onFlashInComplete, OnStateCompleted? onFlashOutComplete)
    {
        m_CurrentState = eState.FLASH_IN;
        m_Timer = m_TimeFlashIn;
        m_OnFlashInCompleted = onFlashInComplete;
        m_OnFlashOutCompleted = onFlashOutComplete;
        SetAlpha(0);
        m_FlashAsset.Live?.Enabled = true;
    }

    protected override void OnFrame()
    {
        if (m_Timer <= 0)
            return;
        m_Timer -= Time.Delta;
        // The frame that ends a phase skips the ratio, which would overshoot, and the completion
        // method sets the exact value. Before that, 0.2 left of 0.5 on the way in gives 1 - 0.4 =
        // 0.6, and 0.25 left of 1 on the way out gives 0.25.
        if (m_Timer <= 0)
        {
            if (m_CurrentState == eState.FLASH_IN)
                OnFlashInCompleted();
            else if (m_CurrentState == eState.FLASH_OUT)
                OnFlashOutCompleted();
        }
        else if (m_CurrentState == eState.FLASH_IN)
            SetAlpha(1 - m_Timer / m_TimeFlashIn);
        else if (m_CurrentState == eState.FLASH_OUT)
            SetAlpha(m_Timer / m_TimeFlashOut);
    }

    public virtual void Stop()
    {
        m_Timer = 0;
        m_CurrentState = eState.IDLE;
        m_OnFlashInCompleted = null;
        m_OnFlashOutCompleted = null;
        m_FlashAsset.Live?.Enabled = false;
    }

    public virtual void SetAlpha(float alpha)
    {
        if (m_FlashAsset?.OwnMaterial is { } material && material.Has("_Color"))
            material.Color = material.Color.WithAlpha(alpha);
    }

    protected virtual void OnFlashInCompleted()
    {
        SetAlpha(1);
        // The next phase is set up before the callback runs, so a callback that calls Stop or Play
        // has the last word.
        m_CurrentState = eState.FLASH_OUT;
        m_Timer = m_TimeFlashOut;
        var call = m_OnFlashInCompleted;
        m_OnFlashInCompleted = null;
        call?.Invoke();
    }

    protected virtual void OnFlashOutCompleted()
    {
        SetAlpha(0);
        m_CurrentState = eState.IDLE;
        var call = m_OnFlashOutCompleted;
        // Cleared before the call; afterwards it would wipe out the callback of a Play made from
        // inside.
        m_OnFlashOutCompleted = null;
        call?.Invoke();
    }

    protected override void OnDestroyed() => m_FlashAsset = null;
}
