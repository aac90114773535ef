namespace Corvel.CorvelNetwork;

public static class TappableHubAsset
{
    /// <summary>What a child tapped, as it is reported.</summary>
    public enum eType
    {
        None,
        Img,
        Ico,
        Vid,
        Scr,
        Ban,
        Log,
    }
}
