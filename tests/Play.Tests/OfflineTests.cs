/*
 * Starts the game at its offline warning and sets the reported reachability by hand: without a
 * connection the warning must return after a confirmed dialog, and with one the menu must follow.
 */
using Corvel.Networking;

namespace Corvel.Game.Tests.Play;

public sealed class OfflineTests
{
    [Fact]
    public void The_warning_stays_until_there_is_a_connection()
    {
        using var host = new TestHost();
        WholeGame.Start(host, ["--scene", "OfflineWarning"]);
        host.Play("wait view OFFLINE_WARNING");
        var network = CorvelInternetReachability.Instance;
        network.NetworkReachability = Reachability.None;
        // The further second catches a warning that returns only briefly.
        host.Play(
            "touch Close\nwait view DIALOG_PROMPT\nwait 0.5\ntouch Confirm\nwait view OFFLINE_WARNING\nwait 1\nexpect view OFFLINE_WARNING"
        );
        network.NetworkReachability = Reachability.Network;
        host.Play("touch Close\nwait view MAIN_MENU within 20");
    }
}
