/*
 * Narrows the disc to nothing, has the icon changed while it stands on edge, and widens it again.
 * StartEffect runs the first half, whose end calls ShowOtherSide for the second; each takes half
 * of m_TurningTime. Both scale from _width, the X scale read on waking.
 */
namespace Corvel.CorvelNetwork;

/// <summary>The disc turns round, and has the next icon on its other side.</summary>
public class CorvelNetworkHubButtonUITurn : CorvelNetworkHubButtonUIEffect
{
    [Authored]
    Transform? m_Disc;

    [Authored]
    float m_TurningTime = 0.4f;

    float _width = 1;
    bool _isOnEdge;

    protected override void OnWake()
    {
        base.OnWake();
        _width = m_Disc.Live?.LocalScale.X ?? 1;
    }

    public override void StartEffect()
    {
        if (m_Disc == null)
            return;
        // A turn still under way ends here, and the disc is at full width before the new one
        // begins.
        StopEffect(true);
        m_CurrentTween = Tweens
            .Value(1f, 0f, m_TurningTime / 2, Turn, m_Disc)
            .Ease(Ease.InQuad)
            .InRealTime(CorvelNetworkHubButtonManager.Instance.UseUnscaledTime)
            .Done(ShowOtherSide);
    }

    void ShowOtherSide()
    {
        // True just for the length of ChangeIcon, which asks CanSwitchIcon at once; at other times
        // the change is refused.
        _isOnEdge = true;
        ChangeIcon();
        _isOnEdge = false;
        m_CurrentTween = Tweens
            .Value(0f, 1f, m_TurningTime / 2, Turn, m_Disc)
            .Ease(Ease.OutQuad)
            .InRealTime(CorvelNetworkHubButtonManager.Instance.UseUnscaledTime);
    }

    void Turn(float share)
    {
        if (m_Disc != null)
            m_Disc.LocalScale = m_Disc.LocalScale.WithX(share * _width);
    }

    public override void StopEffect(bool stopAnimation)
    {
        base.StopEffect(stopAnimation);
        // A tween killed halfway would otherwise leave the disc narrow.
        if (stopAnimation)
            Turn(1);
    }

    public override bool CanSwitchIcon() => _isOnEdge;
}
