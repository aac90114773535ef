/*
 * Keeps the computer's devices in a table keyed by interface type and answers questions about the
 * machine. The constructor fills the table through the Detect methods, which subclasses can
 * override, and AddDevice extends it later. GetDevice and TryGetDevice both go through GetDevices.
 * When the camera or microphone permission changes, that entry is detected again.
 */
using System.Collections;
using Corvel.Hardware.Devices;
using Corvel.Permissions;

namespace Corvel.Hardware.Services;

public interface IHardwareService
{
    string DeviceModel { get; }
    string DeviceName { get; }
    string DeviceType { get; }
    int SystemMemorySize { get; set; }
    void AddDevice<T>(T device)
        where T : class;
    T? GetDevice<T>(int index = 0)
        where T : class;
    IList<T>? GetDevices<T>()
        where T : class;
    bool TryGetDevice<T>(out T? device, int index = 0)
        where T : class;
}

/// <summary>The computer and its devices, by kind.</summary>
public class HardwareService : IHardwareService
{
    /// <summary>
    /// A value is an array from detection, a List after AddDevice, or null when nothing was found.
    /// </summary>
    readonly Dictionary<Type, IList?> _devices = [];
    readonly IPermissionsService _permissions;
    int _systemMemorySize;

    public HardwareService(IPermissionsService permissions)
    {
        _permissions = permissions ?? throw new ArgumentNullException(nameof(permissions));
        // Detect methods are virtual and run inside this constructor, so an override must not rely
        // on fields that its own constructor body sets.
        _devices[typeof(IAccelerometer)] = DetectAccelerometers();
        _devices[typeof(IBattery)] = DetectBatteries();
        _devices[typeof(ICamera)] = DetectCameras(permissions);
        _devices[typeof(ICompass)] = DetectCompasses();
        _devices[typeof(IDisplay)] = DetectDisplays();
        _devices[typeof(IGyroscope)] = DetectGyroscopes();
        _devices[typeof(IMicrophone)] = DetectMicrophones(permissions);
        _devices[typeof(ISpeaker)] = DetectSpeakers();
        _devices[typeof(IStorage)] = DetectStorage();
        _devices[typeof(IPhotoLibrary)] = DetectPhotoLibrary();
        SystemMemorySize = Device.Memory;
        // Subscribed last, so the handler finds a filled table.
        permissions.Updated += OnPermissionUpdated;
    }

    public virtual string DeviceModel => Device.Model;
    public virtual string DeviceName => Device.Name;
    public virtual string DeviceType { get; } = Device.Kind;
    public virtual int SystemMemorySize
    {
        get => _systemMemorySize;
        // Negative sizes are stored as 0.
        set => _systemMemorySize = Math.Max(0, value);
    }

    void OnPermissionUpdated(Permission permission)
    {
        if (permission.ID == _permissions.Camera.ID)
            _devices[typeof(ICamera)] = DetectCameras(_permissions);
        else if (permission.ID == _permissions.Microphone.ID)
            _devices[typeof(IMicrophone)] = DetectMicrophones(_permissions);
    }

    public virtual void AddDevice<T>(T device)
        where T : class
    {
        ArgumentNullException.ThrowIfNull(device);
        // Arrays have a fixed size and cannot grow, so an array or a missing entry is first
        // replaced by a List with the same devices. Later calls reuse that List. A list fetched
        // earlier may therefore not show the new device.
        if (_devices.GetValueOrDefault(typeof(T)) is not { IsFixedSize: false } list)
            _devices[typeof(T)] = list = new List<T>(GetDevices<T>() ?? []);
        // Adding the same device again changes nothing.
        if (!list.Contains(device))
            list.Add(device);
    }

    public virtual T? GetDevice<T>(int index = 0)
        where T : class
    {
        if (index < 0)
            throw new ArgumentNullException(nameof(index));
        // A kind without devices and an index past the end both give null: with one display, index
        // 1 returns null.
        return GetDevices<T>() is { } list && index < list.Count ? list[index] : null;
    }

    public virtual IList<T>? GetDevices<T>()
        where T : class => _devices.GetValueOrDefault(typeof(T)) as IList<T>;

    public virtual bool TryGetDevice<T>(out T? device, int index = 0)
        where T : class => (device = GetDevice<T>(index)) is not null;

    /// <summary>
    /// Null means that the sensor is absent, and lookups then give null.
    /// </summary>
    protected virtual IAccelerometer[]? DetectAccelerometers() => Inputs.TiltSensor is null ? null : [new GenericAccelerometer()];

    protected virtual IBattery[]? DetectBatteries() => null;

    protected virtual ICamera[]? DetectCameras(IPermissionsService permissions) => null;

    protected virtual ICompass[]? DetectCompasses() => Inputs.Compass is { } compass ? [new GenericCompass(compass)] : null;

    protected virtual IDisplay[]? DetectDisplays() => [new GenericDisplay()];

    protected virtual IGyroscope[]? DetectGyroscopes() => Inputs.Gyroscope is { } gyroscope ? [new GenericGyroscope(gyroscope)] : null;

    protected virtual IMicrophone[]? DetectMicrophones(IPermissionsService permissions) => null;

    protected virtual ISpeaker[]? DetectSpeakers() => [new GenericSpeaker()];

    /// <summary>
    /// One device per drive, listed once at construction; drives that appear later are not added.
    /// </summary>
    protected virtual IStorage[]? DetectStorage() => [.. Drives.All.Select(d => new GenericStorage(d))];

    protected virtual IPhotoLibrary[]? DetectPhotoLibrary() => [new GenericPhotoLibrary()];
}
