using System.Collections;
using Corvel.Configurations;

namespace Corvel;

public interface IRewardsService
{
    bool HasUnclaimedRewards { get; }
    IReadOnlyList<string> LastUnseenRewards { get; }
    int ClaimedRewardsCount { get; }
    bool TryClaimNextReward(out IReadOnlyList<string> reward);
    bool IsRewardClaimed(string reward);
    bool IsItemOwned(string item);
    bool IsUnclaimedReward(string item);
    void MarkLastRewardAsSeen();
    void ResetProgression();
    int GetClaimedRewardsCount();
}

/// <summary>Gives the child new things for its lunchbox, one group for each finished dish.</summary>
public class RewardsService : IRewardsService
{
    public const string NextRewardIndexSaveKey = "NextRewardIndex";
    static readonly IReadOnlyList<string> s_emptyList = [];

    readonly List<string> _freebies;
    readonly List<List<string>> _availableRewards;
    int _nextRewardIndex;

    public RewardsService()
    {
        _nextRewardIndex = Saving.SaveManager.Instance.Load(NextRewardIndexSaveKey, 0);
        _freebies = Names(ConfigurationManager.Instance.GetObjectValue("DefaultRewardItems"));
        _availableRewards =
        [
            .. (ConfigurationManager.Instance.GetObjectValue("OrderedRewards") as ArrayList ?? []).Cast<object?>().Select(Names),
        ];
    }

    static List<string> Names(object? list) => [.. (list as ArrayList ?? []).OfType<string>()];

    public bool HasUnclaimedRewards => _nextRewardIndex < _availableRewards.Count;
    public IReadOnlyList<string> LastUnseenRewards { get; private set; } = s_emptyList;
    public int ClaimedRewardsCount => _nextRewardIndex;

    public bool TryClaimNextReward(out IReadOnlyList<string> reward)
    {
        reward = s_emptyList;
        if (!HasUnclaimedRewards)
            return false;
        reward = LastUnseenRewards = _availableRewards[_nextRewardIndex];
        Saving.SaveManager.Instance.Save(NextRewardIndexSaveKey, ++_nextRewardIndex);
        return true;
    }

    int GroupOf(string item) => _availableRewards.FindIndex(g => g.Contains(item));

    public bool IsRewardClaimed(string reward) => GroupOf(reward) is >= 0 and var group && group < _nextRewardIndex;

    public bool IsItemOwned(string item) => _freebies.Contains(item) || IsRewardClaimed(item);

    public bool IsUnclaimedReward(string item) => GroupOf(item) >= _nextRewardIndex;

    public void MarkLastRewardAsSeen() => LastUnseenRewards = s_emptyList;

    public void ResetProgression()
    {
        _nextRewardIndex = 0;
        LastUnseenRewards = s_emptyList;
        Saving.SaveManager.Instance.Save(NextRewardIndexSaveKey, 0);
    }

    public int GetClaimedRewardsCount() => _availableRewards.Take(_nextRewardIndex).Sum(g => g.Count);
}
