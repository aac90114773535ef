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
    public interface IHardwareDevice;

    public interface IAccelerometer : IHardwareDevice
    {
        Vector3 Acceleration { get; }
    }

    public interface IBattery : IHardwareDevice
    {
        float Level { get; }
        string Status { get; }
    }

    public interface ICamera : IHardwareDevice
    {
        bool IsFrontFacing { get; }
        string Name { get; }
    }

    public interface ICompass : IHardwareDevice
    {
        bool IsEnabled { get; set; }
        float MagneticHeading { get; }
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
        string Name { get; }
    }

    public interface IGyroscope : IHardwareDevice
    {
        Quaternion Attitude { get; }
        bool IsEnabled { get; set; }
        Vector3 Gravity { get; }
    }

    public interface IMicrophone : IHardwareDevice
    {
        bool IsRecording { get; }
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
    }

    public sealed class GenericCpu : ICpu
    {
        public int Count => Device.ProcessorCount;
        public int Frequency => Device.ProcessorFrequency;
        public string Name => Device.ProcessorName;
    }

    public sealed class GenericGpu : IGpu
    {
        public string Name => Device.GraphicsName;
    }

    public sealed class GenericNetworkAdapter : INetworkAdapter
    {
        public bool IsInternetAvailable => true;
        public Reachability Reachability => Reach.Now;
    }

    public sealed class GenericSpeaker : ISpeaker
    {
        public float Volume => Sound.Volume;
        public float VolumeRatio => 0;
        public string? AudioSource => null;
    }

    public sealed class GenericStorage(Drive driveInfo) : IStorage
    {
        readonly string _name = (driveInfo ?? throw new ArgumentNullException(nameof(driveInfo))).Name;
        Drive Now => Drives.All.FirstOrDefault(d => d.Name == _name) ?? driveInfo;
        public long AvailableFreeSpace => Now.FreeBytes;
        public bool HasDiskSpace => AvailableFreeSpace >= IStorage.RequiredDiskSpace;
        public long TotalSize => Now.TotalBytes;
    }

    /// <summary>No picture picker here: the event stays for those who listen.</summary>
    public sealed class GenericPhotoLibrary : IPhotoLibrary
    {
        public event Action<Texture>? ImageSelected
        {
            add { }
            remove { }
        }

        public void OpenDeviceLibrary() { }

        public void SetPhotoGalleryImageMaxQuality(PhotoGalleryImageQuality quality) { }

        public Texture GetLastSelectedPhotoFromLibrary() => new(1, 1);
    }
}
