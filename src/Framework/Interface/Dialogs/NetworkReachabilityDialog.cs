using Corvel.Networking;

namespace Corvel.UI.Dialogs;

/// <summary>Ask it before anything that needs the internet.</summary>
public static class NetworkReachabilityDialog
{
    public static class LocalizationKeys
    {
        public const string DialogConfirmButton = DialogBuilder.ConfirmText;
        public const string NetworkUnreachableDialogMessage = "NO_INTERNET2_POPUP_MSG_2";
        public const string NetworkUnreachableDialogTitle = "NO_INTERNET2_POPUP_MSG";
    }

    /// <summary>
    /// Calls the first callback when there is internet; else tells the player, and calls the second when that message is closed.
    /// </summary>
    public static bool EvaluateConnectivity(Action? onNetworkReachable = null, Action? onNetworkUnreachable = null)
    {
        if (!CorvelInternetReachability.Instance.IsInternetReachable)
        {
            ShowNetworkUnreachable(onNetworkUnreachable);
            return false;
        }
        onNetworkReachable?.Invoke();
        return true;
    }

    public static void ShowNetworkUnreachable(Action? onClosed = null)
    {
        var dialog = new DialogBuilder
        {
            IsLocalized = true,
            ConfirmButtonText = LocalizationKeys.DialogConfirmButton,
            MessageText = LocalizationKeys.NetworkUnreachableDialogMessage,
            TitleText = LocalizationKeys.NetworkUnreachableDialogTitle,
        };
        dialog.Confirmed += DialogBuilder.Close;
        dialog.Closed += onClosed;
        dialog.ShowDialog();
    }
}
