namespace Corvel.QZB;

/// <summary>A coloured stream that is drawn.</summary>
public class LiquidAnimation : TippingAnimation
{
    public Color m_LiquidColor = Color.White;
    public CycleAnimation? m_LiquidCycleAnimation;

    protected override void OnWake()
    {
        base.OnWake();
        if (m_LiquidCycleAnimation == null)
            m_LiquidCycleAnimation = GetInChildren<CycleAnimation>(true);
        if (m_LiquidCycleAnimation != null)
            SetLiquidColor(m_LiquidColor, m_LiquidCycleAnimation.Owner);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_LiquidCycleAnimation = null;
    }

    public virtual void SetLiquidColor(Color color, SceneObject painted)
    {
        foreach (var painter in painted.GetAllInChildren<Renderer>(true))
            painter.OwnMaterial?.Color = color;
    }

    public override void StopAnimation()
    {
        m_LiquidCycleAnimation.Live?.Stop();
        base.StopAnimation();
    }

    protected override void OnAddAnimationStarted()
    {
        base.OnAddAnimationStarted();
        if (m_LiquidCycleAnimation == null)
            return;
        m_LiquidCycleAnimation.Play();
        SetLiquidColor(m_LiquidColor, m_LiquidCycleAnimation.Owner); // a sprite gets its material when it first shows
    }

    protected override void OnAddAnimationEnded()
    {
        base.OnAddAnimationEnded();
        m_LiquidCycleAnimation.Live?.Stop();
    }

    protected override void PlayAnimationClip(string clipName)
    {
        string before = m_CurrentAnimationName;
        bool turnsBack =
            (before, clipName) == (m_InAnimationName, m_BackToIdleAnimationName)
            || (before, clipName) == (m_BackToIdleAnimationName, m_InAnimationName);
        float left = turnsBack && m_IngredientAnimator?[before] is { IsPlaying: true } now ? 1 - now.Share : -1;
        base.PlayAnimationClip(clipName);
        if (left >= 0 && m_CurrentAnimationName == clipName && m_IngredientAnimator?[clipName] is { } clip)
            clip.Share = left;
    }
}
