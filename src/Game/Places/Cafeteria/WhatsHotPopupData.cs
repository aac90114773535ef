/*
 * Holds the switches that WhatsHotPopupConfiguration reads from its document.
 */
namespace Corvel.QZB.WhatsHot;

public sealed class WhatsHotPopupData
{
    public bool ShowForPaidUsers;
    public bool ShowToUpdater;
    public bool HasCloseButtonDelayPaid;
}
