/*
 * Extends a smoothie bowl with an icing that can be made to follow the top of the mixture sideways
 * in each unpaused frame, and with a touchable object that is switched off on waking.
 */
namespace Corvel.QZB;

/// <summary>A glass with something on top that goes down with the drink.</summary>
public class GlassBowl : SmoothieBowl
{
    [Authored]
    BakingTouchableObject? m_TouchableObject;

    [Authored]
    SceneObject? m_Icing;

    public bool m_ForceCenterPositionWhileDrinking;
    public Transform? m_MixtureTop;

    public BakingTouchableObject? TouchableObject => m_TouchableObject;
    public SceneObject? Icing
    {
        get => m_Icing;
        set => m_Icing = value;
    }

    protected override void OnWake()
    {
        base.OnWake();
        m_TouchableObject.Live?.IsActive = false;
    }

    protected override void OnFrame()
    {
        // Only X is taken over here, so the icing keeps its own height and depth.
        if (m_ForceCenterPositionWhileDrinking && m_MixtureTop != null && m_Icing != null && !PauseManager.Instance.IsPaused)
            m_Icing.Transform.Position = m_Icing.Transform.Position.WithX(m_MixtureTop.Position.X);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_TouchableObject = null;
    }
}
