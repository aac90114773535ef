/*
 * Ties the blades' animation to the two kinds of blender. CustomAutomaticBlender starts them when
 * its button goes down and stops them at any other message from it, hiding the pause panel in
 * between; CustomManualBlender follows the crank. Both look up the BlenderBladeAnimator on the
 * blender controller in EnableAppliance, so blades turn only after that call.
 */
namespace Corvel.QZB;

/// <summary>The blades in the jar: they spin while the child blends.</summary>
public class BlenderBladeAnimator : Component
{
    public ClipPlayer? m_BlenderBladeAnimation;
    public string m_BlenderBladeStartAnimation = "";
    public string m_BlenderBladeEndAnimation = "";
    bool _isSpinning;

    void Play(string clip)
    {
        if (m_BlenderBladeAnimation != null && clip.Length > 0)
            m_BlenderBladeAnimation.Play(clip);
    }

    /// <summary>
    /// Repeated calls while the blades spin do not start the clip again, as the manual blender may
    /// report the right way many times.
    /// </summary>
    public void OnStartBlenderBladeAnimation()
    {
        if (!_isSpinning)
            Play(m_BlenderBladeStartAnimation);
        _isSpinning = true;
    }

    /// <summary>
    /// Has no such guard: the end clip plays at each call, also when the blades stood still.
    /// </summary>
    public void OnStopBlenderBladeAnimation()
    {
        Play(m_BlenderBladeEndAnimation);
        _isSpinning = false;
    }
}

/// <summary>Nothing else may be pressed while its button is held.</summary>
public class CustomAutomaticBlender : AutomaticBlender
{
    protected BlenderBladeAnimator? blenderBladeAnimator;
    protected bool m_SwitchingBlenders;

    protected override void OnStart()
    {
        base.OnStart();
        if (m_BlendingButton?.TouchHandler is { } handler)
            handler.HandleMultipleTouch = m_BlendingButton.UseMultiTouches = true;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // If this goes while the button is held, the panel would otherwise stay hidden.
        ShowPausePanel(true);
    }

    public override void EnableAppliance(bool enable)
    {
        base.EnableAppliance(enable);
        if (!enable)
            Rest(); // the finger may still hold the button of a blender that blew up
        m_SwitchingBlenders = false;
        // Looked up after Rest, so that the blades known until now are the ones that were stopped.
        blenderBladeAnimator = m_BlenderController?.Get<BlenderBladeAnimator>();
        if (enable && m_BlendingButton?.GetInChildren<CyclingAnimationHint>(true) is { PlayOnStart: true } hint)
            hint.StartAnimation();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        if (subject is ApplianceToolSelectionButton)
        {
            // From here a press is ignored until EnableAppliance clears the flag, so nothing
            // blends during the change.
            m_SwitchingBlenders = true;
            m_BlendingSpeed = 0;
            Stop();
        }
        else if (ReferenceEquals(subject, m_BlendingButton) && argument is ButtonComponentState button)
            if (button != ButtonComponentState.ButtonDown)
                Stop();
            else if (!m_SwitchingBlenders)
            {
                OnBlend();
                blenderBladeAnimator.Live?.OnStartBlenderBladeAnimation();
                ShowPausePanel(false);
            }
    }

    void Stop()
    {
        OnStopBlend();
        Rest();
    }

    void Rest()
    {
        blenderBladeAnimator.Live?.OnStopBlenderBladeAnimation();
        ShowPausePanel(true);
    }

    static void ShowPausePanel(bool shown)
    {
        // Asked first because this also runs on destruction, when the panel may be gone already.
        if (!BakingPausePanelController.IsInstanceNull)
            BakingPausePanelController.Instance.Owner.Active = shown;
    }
}

/// <summary>
/// Blades that turn only while the crank goes the right way.
/// </summary>
public class CustomManualBlender : ManualBlender
{
    protected BlenderBladeAnimator? blenderBladeAnimator;

    public override void EnableAppliance(bool enable)
    {
        base.EnableAppliance(enable);
        blenderBladeAnimator = m_BlenderController?.Get<BlenderBladeAnimator>();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (blenderBladeAnimator == null || subject is not CrankingBehaviour || argument is not CrankingBehaviour.eStates state)
            return;
        // These two say nothing about the direction, so the blades go on as they were.
        if (state is CrankingBehaviour.eStates.STARTED or CrankingBehaviour.eStates.COMPLETED_REQUIRED_REVOLUTIONS)
            return;
        if (IsRightWay(state))
            blenderBladeAnimator.OnStartBlenderBladeAnimation();
        else
            blenderBladeAnimator.OnStopBlenderBladeAnimation();
    }

    protected override void OnBlendFailed()
    {
        base.OnBlendFailed();
        blenderBladeAnimator.Live?.OnStopBlenderBladeAnimation();
    }
}
