/*
 * Keeps the hub button's last reported status and passes each report on to one delegate. The value
 * is stored before the delegate runs, so a handler that reads CurrentStatus finds the new status;
 * a repeated status is announced again.
 */
namespace Corvel.CorvelNetwork;

/// <summary>What the hub button is doing.</summary>
public sealed class CorvelNetworkHubButtonService
{
    public enum CorvelNetworkHubButtonStatus
    {
        UNKNOWN,
        DISPLAYED,
        HIDDEN,
        WILL_DISPLAY,
        SLIDING_OUT,
        SLIDING_IN,
        ACTIVE,
        IN_ACTIVE,
        INTERNAL_ERROR,
        NO_APP_ICONS_FOUND,
        SWITCH_ICON,
    }

    public Action<CorvelNetworkHubButtonStatus>? HubButtonStatusChanged { get; set; }
    public CorvelNetworkHubButtonStatus CurrentStatus { get; private set; }

    public void SetCorvelNetworkHubButtonStatus(CorvelNetworkHubButtonStatus status)
    {
        CurrentStatus = status;
        HubButtonStatusChanged?.Invoke(status);
    }
}
