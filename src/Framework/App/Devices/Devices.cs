/*
 * Declares the kinds of hardware the game can ask for, as interfaces under IHardwareDevice, with
 * generic implementations for many of them. Most of these hold no copy of the readings: they ask
 * engine classes such as Device, Inputs, Graphics or Sound at each access. The compass and
 * gyroscope forward to a sensor handed to their constructor. The microphone and photo library have
 * nothing behind them and answer with fixed or empty results, so callers need no special case.
 */
namespace Corvel.Hardware
{
    public enum PhotoGalleryImageQuality
    {
        OneK,
        TwoK,
        ThreeK,
        FourK,
    }
}

namespace Corvel.Hardware.Devices
{
    /// <summary>
    /// Has no members: it only marks a type as a device.
    /// </summary>
    public interface IHardwareDevice;

    public interface IAccelerometer : IHardwareDevice
    {
        Vector3 Acceleration { get; }
        int EventCount { get; }
        AccelerationEvent[] Events { get; }
        AccelerationEvent GetEvent(int index);
    }

    public interface IBattery : IHardwareDevice
    {
        float Level { get; }
        string Status { get; }
    }

    public interface ICamera : IHardwareDevice
    {
        Vector2Int[] AvailableResolutions { get; }
        string? DepthCameraName { get; }
        bool IsAutoFocusPointSupported { get; }
        bool IsFrontFacing { get; }
        string Kind { get; }
        string Name { get; }
    }

    public interface ICompass : IHardwareDevice
    {
        float HeadingAccuracy { get; }
        bool IsEnabled { get; set; }
        float MagneticHeading { get; }
        Vector3 RawVector { get; }
        double Timestamp { get; }
        float TrueHeading { get; }
    }

    public interface ICpu : IHardwareDevice
    {
        int Count { get; }
        int Frequency { get; }
        string Name { get; }
    }

    public interface IGpu : IHardwareDevice
    {
        int ID { get; }
        bool IsMultiThreaded { get; }

        /// <summary>In MB; 0 when the driver does not tell.</summary>
        int MemorySize { get; }
        string Name { get; }
        int ShaderLevel { get; }
        string Type { get; }
        bool UvStartsAtTop { get; }
        string Vendor { get; }
        int VendorID { get; }
        string Version { get; }
    }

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

    public interface IMicrophone : IHardwareDevice
    {
        SoundClip? Audio { get; }
        bool IsRecording { get; }
        int RecordingPosition { get; }
        void GetFrequencyRange(out int min, out int max);
        void StartRecording(bool isLooping, int length, int sampleRate);
        void StopRecording(bool discardAudio);
    }

    public interface INetworkAdapter : IHardwareDevice
    {
        bool IsInternetAvailable { get; }
        Reachability Reachability { get; }
    }

    public interface IStylus : IHardwareDevice
    {
        float AltitudeAngle { get; }
        float AzimuthAngle { get; }
        Vector2 Position { get; }
        float Pressure { get; }
        Vector2 Tilt { get; }
    }

    public interface IStorage : IHardwareDevice
    {
        /// <summary>
        /// Compared with Drive.FreeBytes, so it counts bytes: 50 million, about 50 MB.
        /// </summary>
        const long RequiredDiskSpace = 50000000;
        long AvailableFreeSpace { get; }
        bool HasDiskSpace { get; }
        long TotalSize { get; }
    }

    public interface ISpeaker : IHardwareDevice
    {
        float Volume { get; }
        float VolumeRatio { get; }
        string? AudioSource { get; }
    }

    public interface IPhotoLibrary : IHardwareDevice
    {
        event Action<Texture>? ImageSelected;
        void OpenDeviceLibrary();
        void SetPhotoGalleryImageMaxQuality(PhotoGalleryImageQuality quality);
        Texture GetLastSelectedPhotoFromLibrary();
    }

    public sealed class GenericAccelerometer : IAccelerometer
    {
        public Vector3 Acceleration => Inputs.Tilt;
        /// <summary>
        /// Builds the one-element array to count it, so the result is 1.
        /// </summary>
        public int EventCount => Events.Length;

        /// <summary>The sensor is read once a frame.</summary>
        public AccelerationEvent[] Events => [new(Inputs.Tilt, Time.Delta)];

        /// <summary>
        /// Only index 0 exists; another index throws from the array access.
        /// </summary>
        public AccelerationEvent GetEvent(int index) => Events[index];
    }

    public sealed class GenericBattery : IBattery
    {
        public float Level => Device.BatteryLevel;
        public string Status => Device.BatteryStatus;
    }

    public sealed class GenericCompass(Compass compass) : ICompass
    {
        /// <summary>
        /// A missing sensor is refused here, so the members below can forward without a null check.
        /// </summary>
        readonly Compass _compass = compass ?? throw new ArgumentNullException(nameof(compass));

        public float HeadingAccuracy => _compass.HeadingAccuracy;
        public bool IsEnabled
        {
            get => _compass.IsEnabled;
            // Switches the wrapped sensor itself, so others that hold the same Compass see the
            // change.
            set => _compass.IsEnabled = value;
        }
        public float MagneticHeading => _compass.MagneticHeading;
        public Vector3 RawVector => _compass.RawVector;
        public double Timestamp => _compass.Timestamp;
        public float TrueHeading => _compass.TrueHeading;
    }

    public sealed class GenericCpu : ICpu
    {
        public int Count => Device.ProcessorCount;
        public int Frequency => Device.ProcessorFrequency;
        public string Name => Device.ProcessorName;
    }

    public sealed class GenericGpu : IGpu
    {
        /// <summary>
        /// Fetched again at each access, so the values follow the current graphics device. The two
        /// IDs come from Device instead.
        /// </summary>
        static GraphicsFacts Facts => Graphics.Device.Facts;
        public int ID => Device.GraphicsId;
        /// <summary>
        /// A fixed answer; the driver is not asked.
        /// </summary>
        public bool IsMultiThreaded => false;
        public int MemorySize => Facts.Memory;
        public string Name => Facts.Name;
        public int ShaderLevel => Facts.ShaderLevel;
        public string Type => Facts.Type;
        public bool UvStartsAtTop => false;
        public string Vendor => Facts.Vendor;
        public int VendorID => Device.GraphicsVendorId;
        public string Version => Facts.Version;
    }

    public sealed class GenericGyroscope(Gyroscope gyroscope) : IGyroscope
    {
        /// <summary>
        /// As with the compass, null fails at construction and not at the first reading.
        /// </summary>
        readonly Gyroscope _gyroscope = gyroscope ?? throw new ArgumentNullException(nameof(gyroscope));

        public Quaternion Attitude => _gyroscope.Attitude;
        public bool IsEnabled
        {
            get => _gyroscope.IsEnabled;
            // Passed straight on to the sensor; no state is kept in this class.
            set => _gyroscope.IsEnabled = value;
        }
        public Vector3 Gravity => _gyroscope.Gravity;
        public Vector3 RotationRate => _gyroscope.RotationRate;
        public Vector3 RotationRateUnbiased => _gyroscope.RotationRateUnbiased;
        public float UpdateInterval => _gyroscope.UpdateInterval;
        public Vector3 UserAcceleration => _gyroscope.UserAcceleration;
    }

    /// <summary>Nothing is recorded.</summary>
    public sealed class GenericMicrophone : IMicrophone
    {
        /// <summary>
        /// The id is checked for null but not kept.
        /// </summary>
        public GenericMicrophone(string id) => ArgumentNullException.ThrowIfNull(id);

        /// <summary>
        /// The interface offers only the getter. StartRecording puts nothing here, so a clip is
        /// present only if someone holding the concrete class sets it.
        /// </summary>
        public SoundClip? Audio { get; set; }
        public bool IsRecording => false;
        public int RecordingPosition => 0;

        /// <summary>
        /// A fixed placeholder range, not read from a device.
        /// </summary>
        public void GetFrequencyRange(out int min, out int max) => (min, max) = (0, 1);

        public void StartRecording(bool isLooping, int length, int sampleRate) { }

        /// <summary>
        /// With no recording to stop, the sole effect is to drop the clip when discardAudio is
        /// true; with false it stays available.
        /// </summary>
        public void StopRecording(bool discardAudio)
        {
            if (discardAudio)
                Audio = null;
        }
    }

    public sealed class GenericNetworkAdapter : INetworkAdapter
    {
        /// <summary>
        /// Fixed, whereas Reachability is read live.
        /// </summary>
        public bool IsInternetAvailable => true;
        public Reachability Reachability => Reach.Now;
    }

    public sealed class GenericSpeaker : ISpeaker
    {
        public float Volume => Sound.Volume;
        /// <summary>
        /// No ratio or source is known here, so callers must accept 0 and null.
        /// </summary>
        public float VolumeRatio => 0;
        public string? AudioSource => null;
    }

    public sealed class GenericStorage(Drive driveInfo) : IStorage
    {
        /// <summary>
        /// The name is what identifies the drive in later lookups. A null drive throws here, before
        /// the object can be used.
        /// </summary>
        readonly string _name = (driveInfo ?? throw new ArgumentNullException(nameof(driveInfo))).Name;
        /// <summary>
        /// Looks the drive up by name at each access to get its current entry. If it is no longer
        /// listed, for example after being unplugged, the instance from the constructor answers
        /// instead.
        /// </summary>
        Drive Now => Drives.All.FirstOrDefault(d => d.Name == _name) ?? driveInfo;
        public long AvailableFreeSpace => Now.FreeBytes;
        /// <summary>
        /// The limit itself is enough: 50000000 free bytes give true, 49999999 give false.
        /// </summary>
        public bool HasDiskSpace => AvailableFreeSpace >= IStorage.RequiredDiskSpace;
        public long TotalSize => Now.TotalBytes;
    }

    /// <summary>No picture picker here: the event stays for those who listen.</summary>
    public sealed class GenericPhotoLibrary : IPhotoLibrary
    {
        /// <summary>
        /// Handlers are accepted but not stored, so subscribing and unsubscribing have no effect
        /// and nothing is raised.
        /// </summary>
        public event Action<Texture>? ImageSelected
        {
            add { }
            remove { }
        }

        public void OpenDeviceLibrary() { }

        public void SetPhotoGalleryImageMaxQuality(PhotoGalleryImageQuality quality) { }

        /// <summary>
        /// Creates a new 1 by 1 texture at each call, so the result is not null even though no
        /// photo was chosen.
        /// </summary>
        public Texture GetLastSelectedPhotoFromLibrary() => new(1, 1);
    }
}
