namespace Corvel.QZB;

/// <summary>The glass under the slush machine.</summary>
public class SlushBowl : GlassBowl
{
    public float m_FillingSpeed = 0.1f;

    [Authored]
    bool m_SkipAverageTint;

    float m_Ratio;

    public bool SkipAverageTint
    {
        get => m_SkipAverageTint;
        set => m_SkipAverageTint = value;
    }
    SlushMixture? Slush => BowlContentController?.CurrentBowlContent as SlushMixture;

    public virtual void Fill()
    {
        if (m_Ratio >= 1)
            return;
        m_Ratio += m_FillingSpeed * Time.Delta;
        Fill(m_Ratio);
    }

    public virtual void Fill(float ratio) => Slush?.SetMixtureRatio(ratio);

    public virtual void SetColor(Color color) => Slush?.SetNextColor(color);

    public override void Reset()
    {
        base.Reset();
        m_Ratio = 0;
        if (Slush is not { } slush)
            return;
        slush.IsFilling = true;
        slush.Reset(0);
    }

    public override void UpdateState(int stateIndex)
    {
        base.UpdateState(stateIndex);
        m_Shadow.Live?.Owner.Active = true;
    }

    public override void UpdateAverageTint()
    {
        if (!m_SkipAverageTint)
            base.UpdateAverageTint();
    }
}
