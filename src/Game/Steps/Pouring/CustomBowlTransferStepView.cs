using Corvel.QZB.Inputs;

namespace Corvel.QZB;

/// <summary>After the last pour the child sees for a moment what it has done.</summary>
public class CustomBowlTransferStepView : BowlTransferStepView
{
    const float Delay = 0.5f;
    const string Locker = "BowlTransfer";
    Corvel.Timing.Timer? m_TransferDelayTimer;
    bool _isLocked;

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
        LockInput(false);
    }

    void LockInput(bool locked)
    {
        if (_isLocked == locked)
            return;
        _isLocked = locked;
        CoreServices.Get<IInputService>()?.SetInputEnabled(!locked, Locker);
    }

    protected override void OnTransferOver()
    {
        if (m_RecipeStep is not { FinalBowlTransferInStep: true } || m_TransferDelayTimer is null)
        {
            base.OnTransferOver();
            return;
        }
        LockInput(true);
        m_BowlFrom?.MixtureController?.m_TransferParticleSystem.Live?.Stop();
        m_TransferDelayTimer.Duration = Delay;
        m_TransferDelayTimer.Start();
    }

    void OnTransferDelayCompleted(Corvel.Timing.ITimer timer)
    {
        LockInput(false);
        OnStepFinish();
    }
}
