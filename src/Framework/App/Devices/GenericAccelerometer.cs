/*
 * Presents the engine's tilt reading as an accelerometer, with one event built on demand from the
 * current tilt and frame time.
 */
namespace Corvel.Hardware.Devices;

public interface IAccelerometer : IHardwareDevice
{
    Vector3 Acceleration { get; }
    int EventCount { get; }
    AccelerationEvent[] Events { get; }
    AccelerationEvent GetEvent(int index);
}

public sealed class GenericAccelerometer : IAccelerometer
{
    public Vector3 Acceleration => Inputs.Tilt;
    public int EventCount => Events.Length;

    /// <summary>The sensor is read once a frame.</summary>
    public AccelerationEvent[] Events => [new(Inputs.Tilt, Time.Delta)];

    /// <summary>
    /// Valid for index 0 only, as Events holds one element.
    /// </summary>
    public AccelerationEvent GetEvent(int index) => Events[index];
}
