namespace Corvel.Advertising;

/// <summary>What the game asks for: something at this place.</summary>
public class Advertisement(string location, float rewardValue = 0, string locationPrefix = "")
{
    public string Location { get; } = location;
    public string LocationPrefix { get; } = locationPrefix;
    public float RewardValue { get; } = rewardValue;

    /// <summary>Shown without asking the rules.</summary>
    public bool IgnoreTimersValue { get; set; }
}
