namespace Corvel.QZB;

/// <summary>Ticks and glows while it bakes, rings, and cools down.</summary>
public class OvenConventionnal : ApplianceTool
{
    public enum eOvenConventionnalEvent
    {
        COOLDOWN_ENDED,
    }

    const string TickTockTag = "TickTock";
    const string CookingTag = "Cooking";
    static readonly object s_cool = eOvenConventionnalEvent.COOLDOWN_ENDED;

    public SoundClip? m_TickTockSFX;
    public SoundClip? m_DoneSFX;
    public SoundClip? m_CookingSFXLoop;
    public SoundClip? m_CookingSFX;
    public List<CorvelSprite> m_SpriteAffectedByRatio = [];
    public BakingConventionnalTimerVisual? m_BakingConventionnalTimerVisual;
    public Transform? m_BakeDessertAnchor;
    public float m_OvenBakeDurationFactor = 1;
    public float m_CoolingSpeed = 1;
    protected bool m_IsCoolingDown;
    protected float m_CurrentHeat;

    public Transform? BakeDessertAnchor => m_BakeDessertAnchor;
    public float OvenBakeDurationFactor => m_OvenBakeDurationFactor;

    void Glow(float heat)
    {
        foreach (var sprite in m_SpriteAffectedByRatio)
            if (sprite != null)
                sprite.Color = sprite.Color.WithAlpha(Numbers.Clamp01(heat));
    }

    static void Loop(string tag, SoundClip? clip)
    {
        if (clip != null)
            AudioManager.Instance?.PlayLoopingSFX(tag, clip, 1, false);
    }

    static void Once(SoundClip? clip)
    {
        if (clip != null)
            AudioManager.Instance?.PlaySFX(clip);
    }

    protected override void OnStart()
    {
        base.OnStart();
        Glow(0);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_BakeDessertAnchor = null;
        if (AudioManager.IsInstanceNull)
            return;
        if (m_TickTockSFX != null)
            AudioManager.Instance!.RemoveLoopingSFX(TickTockTag);
        if (m_CookingSFXLoop != null)
            AudioManager.Instance!.RemoveLoopingSFX(CookingTag);
    }

    public virtual void Init(float bakeDuration)
    {
        m_BakingConventionnalTimerVisual.Live?.Init(bakeDuration);
        Loop(TickTockTag, m_TickTockSFX);
        Once(m_CookingSFX);
        Loop(CookingTag, m_CookingSFXLoop);
    }

    public virtual void UpdateRatio(float ratio)
    {
        if (m_IsCoolingDown)
            return;
        Glow(ratio);
        m_BakingConventionnalTimerVisual.Live?.UpdateRatio(ratio);
    }

    public virtual void End()
    {
        m_IsCoolingDown = true;
        m_CurrentHeat = 1;
        if (m_TickTockSFX != null)
            AudioManager.Instance?.StopLoopingSFX(TickTockTag, false);
        if (m_CookingSFXLoop != null)
            AudioManager.Instance?.StopLoopingSFX(CookingTag);
        Once(m_DoneSFX);
    }

    protected override void OnFrame()
    {
        if (!m_IsCoolingDown)
            return;
        if (m_CurrentHeat >= 0)
            Glow(m_CurrentHeat -= m_CoolingSpeed * Time.Delta);
        if (m_CurrentHeat < 0)
            NotifyObservers(s_cool);
    }
}
