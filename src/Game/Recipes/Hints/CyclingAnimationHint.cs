namespace Corvel.QZB;

/// <summary>Plays a few rounds of a clip, rests, and begins again.</summary>
public class CyclingAnimationHint : HintAnimation
{
    public ClipPlayer? m_Hint;
    public float m_HintInterval;
    public int m_AnimationCycles = 1;
    public bool m_PlayOnStart;
    int _rounds;
    float _wait;

    public bool PlayOnStart => m_PlayOnStart;
    protected override float FirstWait => _wait;
    protected override float ShownTime => m_AnimationCycles * (m_Hint?.DefaultState?.Length ?? 0);
    protected override float TimeBetween => m_HintInterval;

    SceneObject? Content => m_Hint is { IsDestroyed: false, Transform: { ChildCount: > 0 } place } ? place.Child(0).Owner : null;

    protected override void OnWake()
    {
        base.OnWake();
        if (!m_PlayOnStart)
            m_Hint.Live?.Owner.Active = false;
    }

    public override void StartAnimation()
    {
        _wait = 0;
        m_Hint.Live?.Owner.Active = true; // it may be what this hangs on
        base.StartAnimation();
    }

    /// <summary>It comes again after a whole interval.</summary>
    public void RestartHintTimer()
    {
        _wait = m_HintInterval;
        Reset();
    }

    public override void ShowItems()
    {
        if (m_Hint == null)
            return;
        _rounds = 0;
        m_Hint.Owner.Active = true;
        Content?.Active = true;
        m_Hint.Play();
    }

    public override void HideItems()
    {
        m_Hint.Live?.Stop();
        Content?.Active = false;
    }

    /// <summary>Clips that know their end say so.</summary>
    [Callable]
    public void AnimationCycleComplete()
    {
        if (++_rounds >= m_AnimationCycles)
            HideItems();
    }
}
