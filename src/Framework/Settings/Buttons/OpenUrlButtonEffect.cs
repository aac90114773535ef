/*
 * Sends an address to the in-game web view or to the platform's URI handler once the age gate
 * succeeds. Subclasses change the address through Url and the script through ProcessJavascript.
 */
using Corvel.Platforms;
using Corvel.Settings.Configurations;
using Corvel.UI.Dialogs;
using Corvel.WebViews;

namespace Corvel.Settings.ButtonEffects;

/// <summary>Leads to a page, in the game or in the browser.</summary>
public class OpenUrlButtonEffect : AgeGateButtonEffect
{
    [Authored]
    SettingsUrlType _urlType;

    [Authored]
    bool _openInApp;

    /// <summary>Runs in the page, where that can run something.</summary>
    [Authored]
    TextAsset? _javascript;

    protected virtual string Url => Configuration?.GetUrl(_urlType) ?? "";

    protected override bool ArePreconditionsSatisfied() => NetworkReachabilityDialog.EvaluateConnectivity();

    protected override void OnAgeGateSuccess() => OpenUrl(Url, _openInApp);

    protected virtual void OpenUrl(string url, bool openInApp)
    {
        // Url is empty without a configuration, and the tap then ends quietly.
        if (url.Length == 0)
            return;
        // Addresses known to GamePages stay in the game even when _openInApp is false. Others must
        // be absolute: a text such as "help" does not parse and opens nothing.
        if (openInApp || GamePages.Has(url))
            OpenInApp(url);
        else if (Uri.TryCreate(url, UriKind.Absolute, out var address))
            CoreServices.Get<IPlatformService>()?.UriHandler.Open(address);
    }

    void OpenInApp(string url)
    {
        if (_javascript is { Text: { Length: > 0 } script })
            NativeWebViewManager.Instance.OpenNativeWebView(url, NativeWebViewOption.Javascript(ProcessJavascript(script)));
        else
            NativeWebViewManager.NativeWebViewShowView(url);
    }

    protected virtual string ProcessJavascript(string script) => script;
}
