using Corvel.Platforms;
using Corvel.Settings.Configurations;
using Corvel.UI.Dialogs;

namespace Corvel.Settings.ButtonEffects;

/// <summary>Leads to a page in the browser.</summary>
public class OpenUrlButtonEffect : AgeGateButtonEffect
{
    [Authored]
    SettingsUrlType _urlType;

    protected virtual string Url => Configuration?.GetUrl(_urlType) ?? "";

    protected override bool ArePreconditionsSatisfied() => NetworkReachabilityDialog.EvaluateConnectivity();

    protected override void OnAgeGateSuccess() => OpenUrl(Url);

    protected virtual void OpenUrl(string url)
    {
        if (Uri.TryCreate(url, UriKind.Absolute, out var address))
            CoreServices.Get<IPlatformService>()?.UriHandler.Open(address);
    }
}
