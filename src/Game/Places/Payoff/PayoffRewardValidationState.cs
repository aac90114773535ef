namespace Corvel.QZB;

/// <summary>Is a gift due? If not, there is a moment for the dish before the shelf comes.</summary>
public class PayoffRewardValidationState : PayoffState
{
    const float LookAtDish = 0.4f;
    const float FanfareAt = 0.5f;

    static bool IsGiftDue => CoreServices.Get<IRewardsService>() is { HasUnclaimedRewards: true };

    public override void OnBegin()
    {
        base.OnBegin();
        if (IsGiftDue || _payoffContext?.YuzetteAnimation is not { } yuzette)
            StartEndPhase(null);
        else
        {
            yuzette.CurrentAnimationEvent(PayoffRequirementsSuccessState.HappyClip, FanfareAt, static () =>
                BakingAudioManager.Instance.PlayShortPayoffSFX(false)
            );
            yuzette.Play(PayoffRequirementsSuccessState.HappyClip, StartEndPhase, callbackDelay: LookAtDish);
        }
    }

    public override void OnEnd()
    {
        base.OnEnd();
        if (!IsGiftDue)
            _payoffContext?.Rest();
    }

    public override string GetNextStateId() => IsGiftDue ? ePayoffStateId.REQUIREMENTSSUCCESS_STATE : ePayoffStateId.WANTLUNCHBOX_STATE;
}
