/*
 * A blender that runs while its button is held. Pressing the button starts the blending and the
 * blades and hides the pause panel; releasing, firing or cancelling undoes all of that. While the
 * tool selection button is down, a press on the blending button is ignored. Stop ends the blending
 * as well, while Rest only quiets the blades and brings the panel back.
 */
namespace Corvel.QZB;

/// <summary>Nothing else may be pressed while its button is held.</summary>
public class CustomAutomaticBlender : AutomaticBlender
{
    protected BlenderBladeAnimator? blenderBladeAnimator;
    protected bool m_SwitchingBlenders;

    protected override void OnStart()
    {
        base.OnStart();
        m_BlendingButton?.TouchHandler?.HandleMultipleTouch = m_BlendingButton.UseMultiTouches = true;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // A blender can be destroyed while it is held, and the panel would then stay hidden.
        ShowPausePanel(true);
    }

    public override void EnableAppliance(bool enable)
    {
        base.EnableAppliance(enable);
        if (!enable)
            Rest(); // the finger may still hold the button of a blender that blew up
        m_SwitchingBlenders = false;
        // Looked up after Rest, so the blades known until now are stopped before the reference
        // changes.
        blenderBladeAnimator = m_BlenderController?.Get<BlenderBladeAnimator>();
        if (enable && m_BlendingButton?.GetInChildren<CyclingAnimationHint>(true) is { PlayOnStart: true } hint)
            hint.ShowWhile(IsHandAwaited);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        // Each message from this button stops the blender, whatever it says; only a press also
        // blocks the blending button.
        if (subject is ApplianceToolSelectionButton)
        {
            m_SwitchingBlenders = argument is ButtonComponentState.ButtonDown; // who slides off it stays with this one
            m_BlendingSpeed = 0;
            Stop();
        }
        else if (ReferenceEquals(subject, m_BlendingButton) && argument is ButtonComponentState button)
        {
            if (button is ButtonComponentState.ButtonFire or ButtonComponentState.ButtonCancel or ButtonComponentState.ButtonUp)
                Stop();
            else if (button == ButtonComponentState.ButtonDown && !m_SwitchingBlenders)
            {
                OnBlend();
                blenderBladeAnimator.Live?.OnStartBlenderBladeAnimation();
                ShowPausePanel(false);
            }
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

    static void ShowPausePanel(bool shown) => BakingPausePanelController.Present?.Owner.Active = shown;
}
