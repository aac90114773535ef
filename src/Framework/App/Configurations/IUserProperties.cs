namespace Corvel.Configurations.Analytics;

/// <summary>Takes named facts about the player's installation.</summary>
public interface IUserProperties
{
    string this[string name] { set; }
}
