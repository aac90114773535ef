namespace Corvel.Advertising;

public class AdRequest
{
    public enum eType
    {
        NONE,
        PRELOAD_AD,
        PRELOAD_REWARD_AD,
        SHOW_AD,
        SHOW_REWARD_AD,
    }

    public Advertisement? Ad;

    /// <summary>The screen that the child was looking at.</summary>
    public string? ViewLocation;
    public eType Type;
}
