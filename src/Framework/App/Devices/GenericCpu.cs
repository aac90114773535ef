/*
 * Describes the processor by count, frequency and name, taken from Device at each access.
 */
namespace Corvel.Hardware.Devices;

public interface ICpu : IHardwareDevice
{
    int Count { get; }
    int Frequency { get; }
    string Name { get; }
}

public sealed class GenericCpu : ICpu
{
    public int Count => Device.ProcessorCount;
    public int Frequency => Device.ProcessorFrequency;
    public string Name => Device.ProcessorName;
}
