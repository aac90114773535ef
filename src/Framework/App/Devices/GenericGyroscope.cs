/*
 * Defines a gyroscope and implements it over the engine sensor passed to the constructor. Readings
 * are forwarded at each access, so nothing here can go stale.
 */
namespace Corvel.Hardware.Devices;

public interface IGyroscope : IHardwareDevice
{
    Quaternion Attitude { get; }
    bool IsEnabled { get; set; }
    Vector3 Gravity { get; }
    Vector3 RotationRate { get; }
    Vector3 RotationRateUnbiased { get; }
    float UpdateInterval { get; }
    Vector3 UserAcceleration { get; }
}

public sealed class GenericGyroscope(Gyroscope gyroscope) : IGyroscope
{
    /// <summary>
    /// Null is refused at once, which lets the members forward without checks.
    /// </summary>
    readonly Gyroscope _gyroscope = gyroscope ?? throw new ArgumentNullException(nameof(gyroscope));

    public Quaternion Attitude => _gyroscope.Attitude;
    public bool IsEnabled
    {
        get => _gyroscope.IsEnabled;
        // The one member that changes the sensor; the rest only read.
        set => _gyroscope.IsEnabled = value;
    }
    public Vector3 Gravity => _gyroscope.Gravity;
    public Vector3 RotationRate => _gyroscope.RotationRate;
    public Vector3 RotationRateUnbiased => _gyroscope.RotationRateUnbiased;
    public float UpdateInterval => _gyroscope.UpdateInterval;
    public Vector3 UserAcceleration => _gyroscope.UserAcceleration;
}
