namespace Corvel.QZB;

/// <summary>Is a gift due?</summary>
public class PayoffRewardValidationState : PayoffState
{
    public override void OnBegin()
    {
        base.OnBegin();
        StartEndPhase(null);
    }

    public override string GetNextStateId() =>
        CoreServices.Get<IRewardsService>() is { HasUnclaimedRewards: true }
            ? ePayoffStateId.REQUIREMENTSSUCCESS_STATE
            : ePayoffStateId.WANTLUNCHBOX_STATE;
}
