/*
 * Shows the privacy page in a web view, taking the telemetry address or, when that is null or
 * empty, the game's own.
 */
using Corvel.Networking;
using Corvel.WebViews;

namespace Corvel.QZB;

/// <summary>Opens the page about privacy inside the game.</summary>
public class PrivacyPolicyButton : UIButton
{
    public override void OnButtonFire()
    {
        base.OnButtonFire();
        if (NativeWebViewTelemetry.PrivacyPolicyUrl is not { Length: > 0 } address)
            address = GamePages.PrivacyPolicy;
        // A page that GamePages has opens without a connection.
        if (GamePages.Has(address) || CorvelInternetReachability.Instance.IsInternetReachable)
            NativeWebViewManager.NativeWebViewShowView(address);
        else
            GenericFunctions.ShowNoWifiPopup();
    }
}
