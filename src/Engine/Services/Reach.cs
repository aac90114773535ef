/*
 * Answers from the first source that applies: a forced value, the offline flag, then the system's
 * network interfaces. The answer is not stored but worked out at each question. Setting the forced
 * value, changing the flag, or a network event while the flag is off posts a call to the
 * listeners.
 */
using System.Net.NetworkInformation;

namespace Corvel.Engine;

/// <summary>Whether the world can be reached. A game whose content is all local always answers yes.</summary>
public static class Reach
{
    static Reachability? forced;
    static bool isOfflineBuild = true;

    static Reach() =>
        Statics.OnReset(() =>
        {
            forced = null;
            Changed = null;
            // Goes through the setter, not the field, because the setter also lets go of the
            // system's events, which would otherwise stay subscribed after the reset.
            IsOfflineBuild = true;
        });

    public static event Action<Reachability>? Changed;
    public static bool IsOfflineBuild
    {
        get => isOfflineBuild;
        set
        {
            if (value == isOfflineBuild)
                return;
            isOfflineBuild = value;
            NetworkChange.NetworkAddressChanged -= OnSystemChanged;
            NetworkChange.NetworkAvailabilityChanged -= OnSystemChanged;
            if (!value)
            {
                NetworkChange.NetworkAddressChanged += OnSystemChanged;
                NetworkChange.NetworkAvailabilityChanged += OnSystemChanged;
            }
            Tell();
        }
    }

    /// <summary>Developers and tests set it in place of the real answer.</summary>
    public static Reachability? Forced
    {
        get => forced;
        set
        {
            forced = value;
            Tell();
        }
    }

    static void OnSystemChanged(object? sender, EventArgs e) => Tell();

    /// <summary>
    /// The answer is worked out when the posted action runs, not when the change came, so two quick
    /// changes can bring the same answer twice.
    /// </summary>
    static void Tell() => MainThread.Post(() => Changed.InvokeEach(Now));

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
                // One interface that is up and not loopback is enough; no server is contacted.
                foreach (var i in NetworkInterface.GetAllNetworkInterfaces())
                    if (i is { OperationalStatus: OperationalStatus.Up, NetworkInterfaceType: not NetworkInterfaceType.Loopback })
                        return Reachability.Network;
            }
            catch (NetworkInformationException) { }
            return Reachability.None;
        }
    }
}
