/*
 * Offers battery level and status, read from Device at each access without caching.
 */
namespace Corvel.Hardware.Devices;

public interface IBattery : IHardwareDevice
{
    float Level { get; }
    string Status { get; }
}

public sealed class GenericBattery : IBattery
{
    public float Level => Device.BatteryLevel;
    public string Status => Device.BatteryStatus;
}
