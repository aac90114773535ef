/*
 * Takes a tapped icon from the hub to the game's page, with an age gate between them where the
 * entry asks for one. Both tap handlers end in OnDownloadButtonFired, which opens the page
 * directly or shows the gate, whose answer arrives in AgeGateClosed. A set m_AgeGate means that a
 * gate is up and keeps a second from opening; m_CurrentCachedAd remembers whose it is. Touches
 * return to the hub on the direct path, when no gate can be shown, and when one closes.
 */
using System.Collections;
using System.Globalization;
using Corvel.AgeGates;
using Corvel.Downloads.Requests.Configurations;
using Corvel.Flow;
using Corvel.WebViews;

namespace Corvel.CorvelNetwork;

/// <summary>From a tapped game to its page, behind a question for grown-ups.</summary>
public static partial class CorvelNetworkHubAdService
{
    static readonly Dictionary<string, object> m_StoreParameters = [];

    /// <summary>The promotion whose gate is open.</summary>
    static CachedAd? m_CurrentCachedAd;
    static CorvelNetworkHubAgeGate? m_AgeGate;

    /// <summary>The gate closed, and nobody has passed.</summary>
    public static event Action? OnAgeGateClosed;
    public static event Action? OnAgeGateSuccess;

    /// <summary>A grown-up has passed, and the present showing asks no more.</summary>
    public static bool SuppressExitGate { get; set; }

    public static void EnabledHubTouches() => MoreCorvelAdService?.EnableTouches();

    public static void DisableTouches() => MoreCorvelAdService?.DisableTouches();

    public static void OnInterstitialAdTapped(UIIcon.IconMetadata? icon)
    {
        if (m_CachedInterstitialAd is { } ad)
            OnTapped(ad, icon);
    }

    public static void OnHubButtonAdTapped(UIIcon.IconMetadata? icon)
    {
        if (m_CachedHubButtonAd is not { } ad)
            return;
        if (icon is not null)
        {
            // Written before OnTapped, because the gate may open inside that call and its
            // telemetry should already hold the position.
            string position = icon.AppPosition.ToString(CultureInfo.InvariantCulture);
            UserActivity.AddHubButtonAppTappedPosition(position);
            AgeGateTelemetry.AddProperty(AgeGateTelemetry.ParentPositionNumber, position);
        }
        OnTapped(ad, icon);
    }

    static void OnTapped(CachedAd ad, UIIcon.IconMetadata? icon)
    {
        // Stored even when null, so that a tap without an icon does not reuse the one before;
        // TappedApp then falls back to the served game.
        ad.TappedIcon = icon;
        if (icon is not null)
            UserActivity.AddToHubTelemery(UserActivity.AppPosition, icon.AppPosition.ToString(CultureInfo.InvariantCulture));
        OnDownloadButtonFired(ad);
    }

    /// <summary>The hub takes no touches at this moment; whatever comes of the tap gives them back.</summary>
    public static void OnDownloadButtonFired(CachedAd ad)
    {
        // Counted before the gate, whatever the answer will be.
        ad.NbDownloadTapped++;
        UserActivity.TapCTACNHub();
        if (!ad.AdEntry.ShowExitGate || SuppressExitGate)
        {
            EnabledHubTouches();
            OpenProductStorePage(ad);
        }
        else if (m_AgeGate is null)
            OpenExitGate(ad);
    }

    static void OpenExitGate(CachedAd ad)
    {
        // The gate shows the icon, so a missing or destroyed picture means no gate and no page.
        if (ad.TappedIcon is { IconTexture: { IsDestroyed: false } picture } icon)
        {
            m_AgeGate = new CorvelNetworkHubAgeGate();
            m_CurrentCachedAd = ad;
            AgeGateTelemetry.AddProperty(AgeGateTelemetry.AppName, icon.AppAcronym);
            string title = CorvelNetworkCreativesConfiguration.GetAppMetadata(icon.AppAcronym)?.EndCardText ?? "";
            if (m_AgeGate.Show(ad, AgeGateClosed, picture, title))
                return;
            // Undone after a failed Show: a gate left in the field would block each later one.
            m_AgeGate = null;
            m_CurrentCachedAd = null;
        }
        EnabledHubTouches(); // the gate cannot ask: nothing opens
    }

    static void CloseExitGate()
    {
        if (m_AgeGate is { } gate)
            FlowManager.Present?.StartRoutine(CloseWhenOpen(gate));
    }

    /// <summary>A gate that is just opening hears nothing yet.</summary>
    static IEnumerator CloseWhenOpen(CorvelNetworkHubAgeGate gate)
    {
        // Ends once AgeGateClosed has emptied the field or another gate has taken its place. Until
        // then it looks again each frame and sends CLOSE only when the gate is open and the flow
        // is idle.
        while (m_AgeGate == gate)
        {
            if (gate.IsOpen && !FlowManager.Instance.IsBusy)
                FlowManager.Instance.TriggerAction("CLOSE");
            yield return null;
        }
    }

    public static void AgeGateClosed(AgeGateChallengeResult result)
    {
        EnabledHubTouches();
        if (result == AgeGateChallengeResult.Success)
        {
            // The ad that opened the gate comes first; if none is remembered, the interstitial
            // slot is tried and then the hub button slot.
            if ((m_CurrentCachedAd ?? m_CachedInterstitialAd ?? m_CachedHubButtonAd) is { } ad)
                OpenProductStorePage(ad);
            OnAgeGateSuccess?.Invoke();
        }
        else
            OnAgeGateClosed?.Invoke();
        // Emptied after the events, so a tap made by a listener still finds a gate and opens no
        // second one. This also ends the loop in CloseWhenOpen.
        m_AgeGate = null;
    }

    // ---- the page ----

    /// <summary>A game with an address of its own has no page in a store.</summary>
    public static void OpenProductStorePage(CachedAd ad)
    {
        string url = ad.TappedApp?.Url ?? "";
        string type = UserActivity.GetValueForKey(UserActivity.StoreActionType) ?? "";
        string token = BuildCampaignToken(ad, type, url.Length > 0);
        // The dictionary is shared by all pages, so the values of the page before are removed
        // first.
        m_StoreParameters.Clear();
        m_StoreParameters["utm_campaign"] = token;
        m_StoreParameters["utm_medium"] = type;
        m_StoreParameters["utm_source"] = ad.IsLargeIcons ? "Hub" : "HubInterstitial";
        UserActivity.PromptStore(token);
        if (url.Length > 0)
        {
            OpenExternalURL(url);
            return;
        }
        // Without a tapped icon or with an empty key no store page is opened.
        if (ad.TappedIcon?.StoreKey is { Length: > 0 } storeKey)
            CorvelNetworkService.Distributor?.OpenProductPage(storeKey, m_StoreParameters);
        m_CurrentCachedAd = null;
    }

    static string BuildCampaignToken(CachedAd ad, string type, bool hasOwnAddress)
    {
        string prefix = CorvelNetworkService.CampaignTokenPrefix;
        // The overlay has to be both switched on and supported; otherwise the token ends with the
        // entry point.
        bool hasOverlay = CorvelNetworkService.StoreKitOverlayEnabled && CorvelNetworkService.StoreKitOverlaySupported;
        // With prefix CN, tiers 1 and 2, type tap, large icons, no overlay and entry point Menu,
        // the token is CN_1_2_tap_But_Menu. For a game with its own address the same token starts
        // with DD.
        return string.Format(
            CultureInfo.InvariantCulture,
            "{0}_{1}_{2}_{3}_{4}_{5}",
            hasOwnAddress ? prefix.Replace("CN", "DD") : prefix,
            CorvelNetworkUser.PlayerTierByLocale,
            CorvelNetworkUser.PlayerSpendingTier,
            type,
            ad.IsLargeIcons ? "But" : "Int",
            hasOverlay ? "SKO" : ad.AdEntry.EntryPoint
        );
    }

    public static void OpenExternalURL(string url) => Browser.Open(url);
}
