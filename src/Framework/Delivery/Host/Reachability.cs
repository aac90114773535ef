/*
 * Asks the shared reachability instance anew at each call, keeping no answer itself.
 */
using Corvel.Networking;

namespace Corvel.Downloads;

public static class Reachability
{
    public static bool IsInternetReachable => GetIsInternetReachable();

    public static bool GetIsInternetReachable() => CorvelInternetReachability.Instance.IsInternetReachable;
}
