/*
 * Reports the live reachability from Reach, while internet access is answered with a fixed true.
 */
namespace Corvel.Hardware.Devices;

public interface INetworkAdapter : IHardwareDevice
{
    bool IsInternetAvailable { get; }
    Reachability Reachability { get; }
}

public sealed class GenericNetworkAdapter : INetworkAdapter
{
    public bool IsInternetAvailable => true;
    public Reachability Reachability => Reach.Now;
}
