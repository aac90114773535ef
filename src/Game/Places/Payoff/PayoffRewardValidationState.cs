namespace Corvel.QZB;

/// <summary>Is a gift due? If not, the shelf comes at once.</summary>
public class PayoffRewardValidationState : PayoffState
{
    static bool IsGiftDue => CoreServices.Get<IRewardsService>() is { HasUnclaimedRewards: true };

    public override void OnBegin()
    {
        base.OnBegin();
        StartEndPhase(null);
    }

    public override string GetNextStateId() => IsGiftDue ? ePayoffStateId.REQUIREMENTSSUCCESS_STATE : ePayoffStateId.WANTLUNCHBOX_STATE;
}
