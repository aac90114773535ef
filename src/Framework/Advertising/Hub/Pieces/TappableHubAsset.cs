using Corvel.AgeGates;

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

    /// <summary>The question for grown-ups that follows names the picture too.</summary>
    internal static void ReportTap(eType kind, UIIcon.IconMetadata metadata)
    {
        string picture = metadata.AppAssetName ?? "";
        UserActivity.AddToHubTelemery(UserActivity.StoreActionType, kind.ToString());
        UserActivity.CreativesTapped(metadata.AppAcronym, picture);
        UserActivity.AddToHubTelemery(UserActivity.AppName, metadata.AppAcronym);
        AgeGateTelemetry.AddProperty(AgeGateTelemetry.CreativeName, picture);
    }
}
