/*
 * Gives the current sound volume; the ratio and source are fixed at 0 and null.
 */
namespace Corvel.Hardware.Devices;

public interface ISpeaker : IHardwareDevice
{
    float Volume { get; }
    float VolumeRatio { get; }
    string? AudioSource { get; }
}

public sealed class GenericSpeaker : ISpeaker
{
    public float Volume => Sound.Volume;
    public float VolumeRatio => 0;
    public string? AudioSource => null;
}
