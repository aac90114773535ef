using System.Collections;

namespace Corvel.QZB;

/// <summary>Yuzette is happy, and a gift flies in.</summary>
public class PayoffRequirementsSuccessState : PayoffState
{
    const float OpensAfter = 0.55f;
    const float RewardMovingAwayTime = 4;
    const float GiftMoveDuration = 1;
    const float JingleAt = 0.2f;
    const float GiftBeforeEnd = 0.6f;
    const float GiftHeadStart = 0.5f;
    public const string HappyClip = "Happy_gift";
    const string GiftClip = "Happy_Gift_gift";
    const string PrizeFolder = "Prefabs/Payoff/";
    const string OpenClip = "Happy_Gift_gift2";
    const string CheerClip = "Happy";

    [Authored]
    SceneObject? _giftBoxPrefab;

    [Authored]
    Transform? _giftDestination;

    [Authored]
    Transform? _giftInitialPosition;

    TappableGift? _giftBox;

    public override void OnBegin()
    {
        base.OnBegin();
        SetPrompt("GIFT");
        ReadPrizesAhead();
        if (_payoffContext?.YuzetteAnimation is not { } yuzette)
        {
            ShowGiftBox(null);
            return;
        }
        yuzette.CurrentAnimationEvent(HappyClip, JingleAt, PlayJingle);
        yuzette.Play(HappyClip, ShowGiftBox);
    }

    /// <summary>While Yuzette is happy: the gift must not falter when it flies in.</summary>
    static void ReadPrizesAhead()
    {
        var prizes = CoreServices.Get<IRewardsService>()?.NextReward ?? [];
        string names = string.Concat(prizes.Select(p => $" item=\"{p}\""));
        Foresight.PrepareMore($"shown=\"{nameof(RewardItem)}\"{names}", PrizeFolder, (int)CorvelSprite.ScreenScale);
    }

    void PlayJingle() => _payoffContext!.PlayJingleThenLoop("QZLUNCHBOX_IG_JINGLE_GiftEarned", "QZLUNCHBOX_IG_JINGLE_GiftEarnedLoop", 0);

    void ShowGiftBox(object? parameter) => StartRoutine(ShowGift());

    static IEnumerator Pause(float seconds)
    {
        while (seconds > 0)
        {
            yield return null;
            if (!PauseManager.Instance.IsPaused)
                seconds -= Time.Delta;
        }
    }

    IEnumerator ShowGift()
    {
        var yuzette = _payoffContext?.YuzetteAnimation;
        yuzette?.Play(GiftClip);
        yield return Pause((yuzette?.GetAnimationLength(GiftClip) ?? 0) - GiftBeforeEnd);
        SetupReward();
        if (_giftBox == null)
        {
            StartEndPhase(null);
            yield break;
        }
        _giftBox.MoveTo(_giftDestination!.Position, GiftMoveDuration);
        yield return Pause(GiftHeadStart);
        yuzette?.Play(OpenClip, _ => _payoffContext!.Rest());
        _giftBox.EnableTaps(() => StartRoutine(End()));
    }

    void SetupReward()
    {
        if (_giftBoxPrefab == null || _giftDestination == null)
            return;
        var box = Copy(_giftBoxPrefab, _giftDestination, true);
        _giftBox = box.Get<TappableGift>();
        if (_giftBox != null && CoreServices.Get<IRewardsService>() is { } rewards && rewards.TryClaimNextReward(out var items))
        {
            _giftBox.AddRewardItems(items);
            Corvel.Telemetry.RewardGiven(items.Count == 0 ? "no_rewards" : string.Join(",", items));
            Corvel.Telemetry.RewardEarned(rewards.GetClaimedRewardsCount());
            GiftColouring.SetGiftBoxColor(box, rewards.ClaimedRewardsCount);
        }
        if (_giftInitialPosition != null)
            box.Transform.Position = _giftInitialPosition.Position;
    }

    /// <summary>There is time to look at what was won.</summary>
    IEnumerator End()
    {
        _payoffContext.Live?.ShowsPrize = true;
        yield return Pause(OpensAfter);
        _payoffContext?.YuzetteAnimation?.Play(CheerClip, wrapMode: ClipWrap.Loop);
        yield return Pause(RewardMovingAwayTime - OpensAfter);
        StartEndPhase(null);
    }

    public override void OnEnd()
    {
        base.OnEnd();
        _payoffContext.Live?.ShowsPrize = false;
        _payoffContext?.Rest();
        if (_giftBox != null)
            Moves.Leave(_giftBox.Owner); // it would stand before the shelf
    }

    public override string GetNextStateId() => ePayoffStateId.WANTLUNCHBOX_STATE;
}
