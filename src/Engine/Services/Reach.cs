namespace Corvel.Engine;

/// <summary>Whether the world can be reached. A game whose content is all local always answers yes.</summary>
public static class Reach
{
    static Reachability? forced;

    static Reach() =>
        Statics.OnReset(() =>
        {
            forced = null;
            Changed = null;
            IsOfflineBuild = true;
        });

    public static bool IsOfflineBuild { get; set; } = true;
    public static event Action<Reachability>? Changed;

    /// <summary>Developers and tests set it in place of the real answer.</summary>
    public static Reachability? Forced
    {
        get => forced;
        set
        {
            forced = value;
            MainThread.Post(() => Changed?.Invoke(Now));
        }
    }

    public static Reachability Now
    {
        get
        {
            if (forced is { } f)
                return f;
            if (IsOfflineBuild)
                return Reachability.Network;
            try
            {
                foreach (var i in System.Net.NetworkInformation.NetworkInterface.GetAllNetworkInterfaces())
                    if (
                        i is
                        {
                            OperationalStatus: System.Net.NetworkInformation.OperationalStatus.Up,
                            NetworkInterfaceType: not System.Net.NetworkInformation.NetworkInterfaceType.Loopback
                        }
                    )
                        return Reachability.Network;
            }
            catch (System.Net.NetworkInformation.NetworkInformationException) { }
            return Reachability.None;
        }
    }
}
