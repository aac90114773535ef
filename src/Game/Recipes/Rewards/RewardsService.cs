using System.Collections;
using Corvel.Configurations;

namespace Corvel;

public interface IRewardsService
{
    bool HasUnclaimedRewards { get; }
    IReadOnlyList<string> LastUnseenRewards { get; }
    int ClaimedRewardsCount { get; }

    /// <summary>What the next gift holds; empty after the last one.</summary>
    IReadOnlyList<string> NextReward { get; }
    bool TryClaimNextReward(out IReadOnlyList<string> reward);
    bool IsRewardClaimed(string reward);
    bool IsItemOwned(string item);
    bool IsUnclaimedReward(string item);

    /// <summary>How many dishes it takes until the child has it.</summary>
    int DishesUntil(string item);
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

    public RewardsService()
    {
        _freebies = Names(ConfigurationManager.Instance.GetObjectValue("DefaultRewardItems"));
        _availableRewards =
        [
            .. (ConfigurationManager.Instance.GetObjectValue("OrderedRewards") as ArrayList ?? []).Cast<object?>().Select(Names),
        ];
    }

    /// <summary>Always as saved: it may come from another computer while the game runs. None comes before the first.</summary>
    static int NextRewardIndex
    {
        get => Math.Max(0, SaveManager.Instance.Load(NextRewardIndexSaveKey, 0));
        set => SaveManager.Instance.Save(NextRewardIndexSaveKey, value);
    }

    static List<string> Names(object? list) => [.. (list as ArrayList ?? []).OfType<string>()];

    public bool HasUnclaimedRewards => NextRewardIndex < _availableRewards.Count;
    public IReadOnlyList<string> LastUnseenRewards { get; private set; } = s_emptyList;
    public int ClaimedRewardsCount => NextRewardIndex;
    public IReadOnlyList<string> NextReward => _availableRewards.ElementAtOrDefault(NextRewardIndex) ?? s_emptyList;

    public bool TryClaimNextReward(out IReadOnlyList<string> reward)
    {
        reward = s_emptyList;
        if (!HasUnclaimedRewards)
            return false;
        reward = LastUnseenRewards = _availableRewards[NextRewardIndex];
        NextRewardIndex++;
        return true;
    }

    int GroupOf(string item) => _availableRewards.FindIndex(g => g.Contains(item));

    public bool IsRewardClaimed(string reward) => GroupOf(reward) is >= 0 and var group && group < NextRewardIndex;

    public bool IsItemOwned(string item) => _freebies.Contains(item) || IsRewardClaimed(item);

    public bool IsUnclaimedReward(string item) => GroupOf(item) >= NextRewardIndex;

    public int DishesUntil(string item) => IsItemOwned(item) ? 0 : GroupOf(item) - NextRewardIndex + 1;

    public void MarkLastRewardAsSeen() => LastUnseenRewards = s_emptyList;

    public void ResetProgression()
    {
        NextRewardIndex = 0;
        LastUnseenRewards = s_emptyList;
    }

    public int GetClaimedRewardsCount() => _availableRewards.Take(NextRewardIndex).Sum(g => g.Count);
}
