/*
 * Takes the film's closing delay from the ad entry.
 */
namespace Corvel.CorvelNetwork;

public class MoreCorvelVideoTriggerView : MoreCorvelVideoPopupView
{
    public override int CloseButtonTimer() => CachedAdvertisement?.AdEntry.CloseButtonTimer ?? 0;
}
