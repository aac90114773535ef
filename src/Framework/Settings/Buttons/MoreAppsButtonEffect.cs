using Corvel.UI.Dialogs;

namespace Corvel.Settings.ButtonEffects;

/// <summary>There is no list of other games any more: the button stays for old screens and says so.</summary>
public class MoreAppsButtonEffect : AgeGateButtonEffect
{
    protected override bool ArePreconditionsSatisfied() => NetworkReachabilityDialog.EvaluateConnectivity();

    protected override void OnAgeGateSuccess() =>
        Log.Exception(new NotImplementedException("MoreApps is no longer supported. Corvel Network code should be invoked here!"), this);
}
