/*
 * Names the entries of the drawer's document and the values used where an entry is missing.
 * `ReadValues` pairs each key with the default of the same name, and the configuration's
 * properties start from the same defaults, so they hold before a document has been read. Renaming
 * a constant is free, but changing a key's text cuts it off from existing documents.
 */
namespace Corvel.CorvelNetwork;

public partial class CrossPromoConfiguration
{
    public static class Keys
    {
        /// <summary>
        /// Not an entry of the document: the place in the app cycle is kept under this name by
        /// `SaveManager`.
        /// </summary>
        public const string AppPositionSaveKey = "CorvelNetworkDrawerAppPosition";

        public const string Enabled = "Enabled";
        public const string SkipLandingPage = "SkipLandingPage";
        public const string ShowAgeGate = "ShowAgeGate";
        public const string ShowAgeGateImage = "ShowAgeGateImage";
        public const string AgeGateMessageDisplayDelay = "AgeGateMessageDisplayDelay";
        public const string AutoOpenTime = "AutoOpenTime";
        public const string StandardImageResolution = "StandardImageResolution";
        public const string CrossPromoSceneFadeInTime = "CrossPromoSceneFadeInTime";
        public const string AppCampaignToken = "AppCampaignToken";
        public const string ProviderToken = "ProviderToken";
        public const string TrayTargetAspectRatio = "TrayTargetAspectRatio";
        public const string TrayScaler = "TrayScaler";
        public const string AdTextLocalizationKey = "AdTextLocalizationKey";
        public const string AdText = "AdText";
        /// <summary>
        /// Here and for the highlight, the text in the document is shorter than the constant's
        /// name.
        /// </summary>
        public const string MaskImagePath = "Mask";
        public const string HighlightImagePath = "Highlight";
        public const string AdTextPosition = "AdTextPosition";
        public const string HideTrayIfNoContent = "HideTrayIfNoContent";
        public const string TrayPopUpTime = "TrayPopUpTime";
        public const string DisableAppButtonUntilLoaded = "DisableAppButtonUntilLoaded";
        public const string ReprioritizeInstalledApps = "ReprioritizeInstalledApps";
        public const string ShowInstalledApps = "ShowInstalledApps";
        public const string MaxNbIconToShow = "MaxNbIconToShow";
        public const string AutoScrollingEnabled = "AutoScrollingEnabled";
        public const string CycleType = "CycleType";
        /// <summary>
        /// The document's name for this has a longer ending than the constant.
        /// </summary>
        public const string SuppressExitGate = "SuppressExitGateOnSuccess";
        public const string DestroyCrossPromoOnDisable = "DestroyCrossPromoOnDisable";
        /// <summary>
        /// This and `AppDetails` have no default: a missing table or list is read as empty.
        /// </summary>
        public const string Locations = "Locations";
        public const string AppDetails = "AppDetails";
    }

    public static class Defaults
    {
        public const bool Enabled = true;
        public const bool SkipLandingPage = false;
        public const bool ShowAgeGate = false;
        public const bool ShowAgeGateImage = true;
        public const float AgeGateMessageDisplayDelay = 1;
        public const float AutoOpenTime = 15;
        public const int StandardImageResolution = 128;
        public const float CrossPromoSceneFadeInTime = 1;
        public const string AppCampaignToken = "";
        public const string ProviderToken = "";
        public const float TrayTargetAspectRatio = 1.333333f;
        public const float TrayScaler = 1;
        public const string AdTextLocalizationKey = "AD_WORD";
        public const string AdText = "AD";
        public const string MaskImagePath = "";
        public const string HighlightImagePath = "";
        public const eAdTextPosition AdTextPosition = eAdTextPosition.LEFT;
        public const bool HideTrayIfNoContent = false;
        public const float TrayPopUpTime = 0.3f;
        public const bool DisableAppButtonUntilLoaded = false;
        /// <summary>
        /// Has an effect only together with `ShowInstalledApps`, since installed games are
        /// otherwise left out before the sorting.
        /// </summary>
        public const bool ReprioritizeInstalledApps = true;
        public const bool ShowInstalledApps = false;
        /// <summary>
        /// 0 means no limit, not an empty drawer.
        /// </summary>
        public const int MaxNbIconToShow = 0;
        public const bool AutoScrollingEnabled = true;
        /// <summary>
        /// Kept as text, which `CorvelNetworkHubCycle.CycleType` turns into a kind of cycle when
        /// the games are put in order.
        /// </summary>
        public const string CycleType = "NoCycle";
        public const bool SuppressExitGate = true;
        public const bool DestroyCrossPromoOnDisable = true;
    }
}
