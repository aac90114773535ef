/*
 * Defines a compass and implements it by forwarding to the engine sensor given to the constructor;
 * no reading is cached.
 */
namespace Corvel.Hardware.Devices;

public interface ICompass : IHardwareDevice
{
    float HeadingAccuracy { get; }
    bool IsEnabled { get; set; }
    float MagneticHeading { get; }
    Vector3 RawVector { get; }
    double Timestamp { get; }
    float TrueHeading { get; }
}

public sealed class GenericCompass(Compass compass) : ICompass
{
    /// <summary>
    /// Throws on null, so a GenericCompass cannot exist without a sensor.
    /// </summary>
    readonly Compass _compass = compass ?? throw new ArgumentNullException(nameof(compass));

    public float HeadingAccuracy => _compass.HeadingAccuracy;
    public bool IsEnabled
    {
        get => _compass.IsEnabled;
        // Writes through to the shared sensor object.
        set => _compass.IsEnabled = value;
    }
    public float MagneticHeading => _compass.MagneticHeading;
    public Vector3 RawVector => _compass.RawVector;
    public double Timestamp => _compass.Timestamp;
    public float TrueHeading => _compass.TrueHeading;
}
