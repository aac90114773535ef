/*
 * Runs an oven's sounds, glow and timer picture through one baking. Init starts the loops and the
 * timer, UpdateRatio follows the progress from 0 to 1, and End stops the loops, rings and starts
 * the cooling. From then on OnFrame lowers the glow and reports COOLDOWN_ENDED once the heat is
 * below zero.
 */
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

    static void Once(SoundClip? clip) => AudioManager.Instance?.PlaySFX(clip);

    protected override void OnStart()
    {
        base.OnStart();
        Glow(0);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_BakeDessertAnchor = null;
    }

    public virtual void Init(float bakeDuration)
    {
        m_BakingConventionnalTimerVisual.Live?.Init(bakeDuration);
        this.StartLoop(TickTockTag, m_TickTockSFX);
        Once(m_CookingSFX);
        this.StartLoop(CookingTag, m_CookingSFXLoop);
    }

    public virtual void UpdateRatio(float ratio)
    {
        // From End on, the glow belongs to the cooling; a late ratio would light the oven up again
        // and turn the timer.
        if (m_IsCoolingDown)
            return;
        Glow(ratio);
        m_BakingConventionnalTimerVisual.Live?.UpdateRatio(ratio);
    }

    public virtual void End()
    {
        m_IsCoolingDown = true;
        // Cooling starts from full glow, whatever the last ratio was.
        m_CurrentHeat = 1;
        this.StopLoop(TickTockTag);
        this.StopLoop(CookingTag, fadeOut: true);
        Once(m_DoneSFX);
    }

    protected override void OnFrame()
    {
        if (!m_IsCoolingDown)
            return;
        // m_CoolingSpeed is heat lost per second. At speed 1 with frames of 0.25 the heat goes
        // 0.75, 0.5, 0.25, 0, -0.25, so the end is told in the fifth frame: 0 itself still counts
        // as warm. Glow clamps the negative value to an alpha of 0.
        if (m_CurrentHeat >= 0)
            Glow(m_CurrentHeat -= m_CoolingSpeed * Time.Delta);
        if (m_CurrentHeat < 0)
            NotifyObservers(eOvenConventionnalEvent.COOLDOWN_ENDED);
    }
}
