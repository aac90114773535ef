/*
 * Gives the icon effects their common ground: the button they report to, the tween they run and
 * the way to stop it. A subclass starts its motion in StartEffect and calls ChangeIcon, which
 * reports SWITCH_ICON if CanSwitchIcon agrees at that moment. A tween kept in m_CurrentTween ends
 * with StopEffect(true) or with the component.
 */
using Status = Corvel.CorvelNetwork.CorvelNetworkHubButtonService.CorvelNetworkHubButtonStatus;

namespace Corvel.CorvelNetwork;

/// <summary>How one icon becomes the next. By itself it changes nothing.</summary>
public class CorvelNetworkHubButtonUIEffect : Component
{
    protected Tween? m_CurrentTween;
    protected CorvelNetworkHubButton? m_CorvelNetworkHubButton;

    protected override void OnWake()
    {
        m_CorvelNetworkHubButton = Get<CorvelNetworkHubButton>();
        if (m_CorvelNetworkHubButton is null)
            Log.Exception(new InvalidOperationException("Cannot find component"), this);
    }

    protected override void OnDestroyed() => StopTween();

    public virtual void StartEffect() { }

    public virtual void PlaySlideEffect() { }

    public virtual void StopEffect(bool stopAnimation)
    {
        if (stopAnimation)
            StopTween();
    }

    void StopTween()
    {
        m_CurrentTween?.Kill();
        // Once forgotten, the tween is not killed again when destruction follows a
        // StopEffect(true).
        m_CurrentTween = null;
    }

    public virtual bool CanSwitchIcon() => true;

    public virtual void ChangeIcon()
    {
        if (CanSwitchIcon())
            m_CorvelNetworkHubButton.Live?.SetCurrentStatus(Status.SWITCH_ICON);
    }
}
