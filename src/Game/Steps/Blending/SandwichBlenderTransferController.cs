/*
 * Keeps the liquid's picture active only until the transfer is completed, and moves the hint under
 * the current view before starting it.
 */
namespace Corvel.QZB;

public class SandwichBlenderTransferController : BowlTransferController
{
    public Transform? m_LiquidAssets;

    protected override void UpdateToNextState(eBowlTransferState? nextState = null)
    {
        // The base goes first, as the line below reads the state it leaves.
        base.UpdateToNextState(nextState);
        m_LiquidAssets.Live?.Owner.Active = !IsTransferCompleted;
    }

    public override void EnableBowlTransfer(bool enable)
    {
        base.EnableBowlTransfer(enable);
        if (m_HintAnimation == null || FlowManager.Instance.CurrentView is not { IsDestroyed: false } view)
            return;
        m_HintAnimation.Owner.MoveUnder(view.Owner);
        m_HintAnimation.StartAnimation();
    }
}
