/*
 * Holds back the end of a step's final pour for a short look at the result. OnTransferOver then
 * locks input, stops the stream and starts a timer that OnFrame drives; its completion unlocks
 * input and finishes the step. Other pours finish at once through the base class.
 */
using Corvel.QZB.Inputs;

namespace Corvel.QZB;

/// <summary>After the last pour the child sees for a moment what it has done.</summary>
public class CustomBowlTransferStepView : BowlTransferStepView
{
    const float Delay = 0.5f;
    Corvel.Timing.Timer? m_TransferDelayTimer;
    readonly InputLock _lock = new("BowlTransfer");

    protected override void OnStart()
    {
        base.OnStart();
        m_TransferDelayTimer = new Corvel.Timing.Timer(0);
        m_TransferDelayTimer.Completed += OnTransferDelayCompleted;
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        m_TransferDelayTimer?.ManagedUpdate();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_TransferDelayTimer?.Dispose();
        // A view destroyed during the delay would otherwise leave its input lock on, as the timer
        // no longer completes.
        _lock.IsOn = false;
    }

    protected override void OnTransferOver()
    {
        if (m_RecipeStep is not { FinalBowlTransferInStep: true } || m_TransferDelayTimer is null)
        {
            base.OnTransferOver();
            return;
        }
        _lock.IsOn = true;
        m_BowlFrom?.MixtureController?.m_TransferParticleSystem.Live?.Stop();
        m_TransferDelayTimer.Duration = Delay;
        m_TransferDelayTimer.Start();
    }

    void OnTransferDelayCompleted(Corvel.Timing.ITimer timer)
    {
        _lock.IsOn = false;
        OnStepFinish();
    }
}
