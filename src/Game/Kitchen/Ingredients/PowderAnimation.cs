namespace Corvel.QZB;

/// <summary>Puffs of powder.</summary>
public class PowderAnimation : GenericDropIngredientAnimation
{
    public SoundClip? m_AddPowderSFX;
    public float m_FirstDropTime;
    public float m_TimeBetweenDrops;
    public int m_NbOfDrops = 1;
    public SparkleManager? m_Sparkles;
    protected float m_Timer;
    protected bool m_IsPouring;
    protected int m_CurrentDropIndex;

    float NextPuff => m_CurrentDropIndex == 0 ? m_FirstDropTime : m_TimeBetweenDrops;

    protected override void OnAddAnimationStarted()
    {
        base.OnAddAnimationStarted();
        m_IsPouring = true;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!m_IsPouring || m_CurrentDropIndex >= m_NbOfDrops || PauseManager.Instance.IsPaused)
            return;
        if (m_Timer >= NextPuff)
            DropPowder();
        m_Timer += Time.Delta;
    }

    protected virtual void DropPowder()
    {
        m_Timer -= NextPuff;
        m_CurrentDropIndex++;
        m_Sparkles.Live?.Play();
        AudioManager.Instance?.PlaySFX(m_AddPowderSFX);
    }

    protected override void OnAddAnimationEnded()
    {
        base.OnAddAnimationEnded();
        m_IsPouring = false;
    }
}
