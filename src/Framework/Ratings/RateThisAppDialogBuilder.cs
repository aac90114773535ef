using Corvel.AgeGates;
using Corvel.UI.Dialogs;

namespace Corvel.Ratings;

/// <summary>Asks grown-ups for a rating. The way out of the game leads past their question.</summary>
public sealed class RateThisAppDialogBuilder
{
    public const string StarsPath = "RateThisApp/Prefabs/RateThisAppStars";

    public event Action? Closed;

    public static bool IsAmazon => false;
    public static bool IsGooglePlay => true;

    public void Show()
    {
        var dialog = new DialogBuilder
        {
            IsLocalized = true,
            TitleText = "RATE_APP_BTN",
            MessageText = "RATE_THIS_APP_MSG",
            ConfirmButtonText = "RATE_THIS_APP_YES",
            IsInternetEnabled = true,
        };
        dialog.Closed += () => Closed?.Invoke();
        dialog.Confirmed += OnConfirmButtonPressed;
        if (!IsGooglePlay)
            RateThisAppFacesPopup.AddCopy(dialog, StarsPath);
        dialog.ShowDialog();
    }

    static void OnConfirmButtonPressed()
    {
        var gate = new AgeGateBuilder { ShowLeavingAgeGate = RateThisAppManager.Instance.LeavesGame };
        gate.Failed += CloseView;
        gate.Succeeded += RateApp;
        gate.ShowAgeGate();
    }

    public static void RateApp()
    {
        if (RateThisAppManager.Present is not { } manager)
            return;
        manager.HandleRateItPressed();
        CloseView();
    }

    public static void CloseView() => DialogBuilder.Close();
}
