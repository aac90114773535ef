/*
 * Drives the blender from a button: OnNotify turns presses and releases into OnBlend and
 * OnStopBlend, while OnFrame pushes the speed towards its maximum. The states and timing stay in
 * BlenderBase.
 */
namespace Corvel.QZB;

/// <summary>Runs while a button is held.</summary>
public class AutomaticBlender : BlenderBase
{
    public UIButton? m_BlendingButton;

    protected override void OnStart()
    {
        base.OnStart();
        m_BlendingButton.Live?.RegisterObserver(this);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_BlendingButton = null;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        // Called in every unpaused frame, held or not, since Accelerate does nothing unless the
        // blender is blending.
        if (!PauseManager.Instance.IsPaused)
            Accelerate(BLENDER_MAX_SPEED);
    }

    public override void EnableAppliance(bool enable)
    {
        // The base resets when enabling, which cancels old touches before the button is switched
        // on again.
        base.EnableAppliance(enable);
        m_BlendingButton.Live?.SetEnabled(enable);
        m_BlendingButton.Live?.TouchHandler?.AwaitsFinger = enable;
    }

    /// <summary>Who still holds it when the lid is off would blow up the next try as well.</summary>
    protected override void OnResetAppliance() => m_BlendingButton.Live?.TouchHandler?.CancelAllTouches();

    /// <summary>
    /// The jar can replace the time until it is enough, 4.5 seconds by default, but not the time
    /// until it is too much.
    /// </summary>
    protected override (float, float) Durations() =>
        (LowerDuration ?? Configured("AutomaticBlenderDuration", 4.5f), Configured("AutomaticBlenderTimeOut", 8));

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (!ReferenceEquals(subject, m_BlendingButton) || argument is not ButtonComponentState button)
            return;
        // Idle is passed over; whatever else the button reports, apart from being pressed, counts
        // as letting go.
        if (button == ButtonComponentState.ButtonDown)
            OnBlend();
        else if (button != ButtonComponentState.ButtonIdle)
            OnStopBlend();
    }
}
