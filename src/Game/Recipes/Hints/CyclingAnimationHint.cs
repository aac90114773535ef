using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>Plays a few rounds of a clip, rests, and begins again. The clip's last event calls `AnimationCycleComplete`.</summary>
public class CyclingAnimationHint : HintAnimation
{
    public ClipPlayer? m_Hint;
    public float m_HintInterval;
    public int m_AnimationCycles = 1;
    public bool m_PlayOnStart;
    readonly Timer m_HintTimer = new();
    int m_CurrentAnimationCycles;
    bool m_IsHinting;

    public bool PlayOnStart => m_PlayOnStart;

    protected override void OnWake()
    {
        m_HintTimer.OnDone = HintTimedOut;
        ShowContent(false);
        if (m_Hint != null && !m_PlayOnStart)
            m_Hint.Owner.Active = false;
    }

    void ShowContent(bool visible)
    {
        if (m_Hint != null && m_Hint.Transform.ChildCount > 0)
            m_Hint.Transform.Child(0).Owner.Active = visible;
    }

    public override void StartAnimation() => StartHint();

    public override void StopAnimation() => StopHint();

    public void StartHint()
    {
        if (m_Hint == null)
            return;
        m_IsHinting = true;
        m_Hint.Owner.Active = true;
        m_HintTimer.StartTime = m_HintInterval;
        PlayAnimation();
    }

    public void StopHint()
    {
        m_IsHinting = false;
        m_HintTimer.Stop();
        Rest();
    }

    void Rest()
    {
        m_Hint.Live?.Stop();
        ShowContent(false);
    }

    public void PlayAnimation()
    {
        ShowContent(true);
        m_Hint.Live?.Play();
        m_HintTimer.Stop();
    }

    [Callable]
    public void AnimationCycleComplete()
    {
        if (++m_CurrentAnimationCycles >= m_AnimationCycles)
            ResetAnimation();
    }

    public void ResetAnimation()
    {
        Rest();
        m_HintTimer.Restart();
        m_CurrentAnimationCycles = 0;
    }

    void HintTimedOut() => PlayAnimation();

    public void RestartHintTimer()
    {
        m_CurrentAnimationCycles = m_AnimationCycles;
        m_HintTimer.Restart();
    }

    protected override void OnFrame()
    {
        if (PauseManager.Instance.IsPaused)
            return;
        if (m_IsHinting && Hand.IsBusy)
            ResetAnimation();
        m_HintTimer.Update();
    }

    /// <summary>What was stopped does not begin by itself when it is enabled again.</summary>
    protected override void OnDisabled()
    {
        if (m_IsHinting)
            ResetAnimation();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_HintTimer.OnDone = null;
        m_HintTimer.Stop();
    }
}
