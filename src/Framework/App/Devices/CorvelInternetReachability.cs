/*
 * Tracks whether the network can be reached and tells listeners when that changes. Reach.Changed
 * and the NetworkReachability setter both end in InternetIsReachableCallback, which updates the
 * shared static flag and raises the event. Initialize must run before changes are followed, and
 * Clear ends it.
 */
using System.Globalization;

namespace Corvel.Networking;

/// <summary>May the network be used now?</summary>
public sealed class CorvelInternetReachability : SingletonComponent<CorvelInternetReachability>
{
    public const string FailRateKey = "CorvelInternetReachability:FailRate";
    public const string NetworkStatusKey = "CorvelInternetReachability:NetworkStatus";
    static bool s_isInternetReachable = true;

    public event Action<bool>? ReachabilityChanged;

    /// <summary>
    /// Each read that gets as far as FailRate draws a new random number, so repeated reads can
    /// differ: with FailRate 0.3, a draw of 0.2 gives false and 0.5 gives true.
    /// </summary>
    public bool IsInternetReachable =>
        (s_isInternetReachable || NetworkReachability is Reachability.Carrier or Reachability.Network) && FailRate < Random.Value;
    public static float FailRate
    {
        get => Preferences.GetFloat(FailRateKey);
        set => Preferences.Set(FailRateKey, value);
    }

    public Reachability NetworkReachability
    {
        // A stored status overrides the live one.
        get => Preferences.Has(NetworkStatusKey) ? (Reachability)Preferences.GetInt(NetworkStatusKey) : Reach.Now;
        set
        {
            Preferences.Set(NetworkStatusKey, (int)value);
            if (App.IsRunning)
                InternetIsReachableCallback((value != Reachability.None).ToString(CultureInfo.InvariantCulture));
        }
    }

    [Callable]
    public void InternetIsReachableCallback(string status)
    {
        // Case is ignored because bool.ToString gives "True"; other text, or null, counts as
        // unreachable.
        bool isReachable = string.Equals(status, "true", StringComparison.OrdinalIgnoreCase);
        if (isReachable == s_isInternetReachable)
            return;
        s_isInternetReachable = isReachable;
        ReachabilityChanged?.Invoke(isReachable);
    }

    void OnReachChanged(Reachability now) => InternetIsReachableCallback((now != Reachability.None).ToString(CultureInfo.InvariantCulture));

    public override void Initialize()
    {
        base.Initialize();
        s_isInternetReachable = NetworkReachability != Reachability.None;
        Reach.Changed += OnReachChanged;
    }

    public override void Clear()
    {
        base.Clear();
        Reach.Changed -= OnReachChanged;
        ReachabilityChanged = null;
    }
}
