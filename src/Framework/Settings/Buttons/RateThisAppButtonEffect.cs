/*
 * After the age gate succeeds, hands the tap to RateThisAppManager; with none present, nothing
 * happens.
 */
using Corvel.Ratings;
using Corvel.UI.Dialogs;

namespace Corvel.Settings.ButtonEffects;

public class RateThisAppButtonEffect : AgeGateButtonEffect
{
    protected override bool ArePreconditionsSatisfied() => NetworkReachabilityDialog.EvaluateConnectivity();

    protected override void OnAgeGateSuccess() => RateThisAppManager.Present?.HandleRateItPressed();
}
