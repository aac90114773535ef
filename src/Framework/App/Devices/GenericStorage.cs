/*
 * Reports a drive's free and total space, looking it up by name at each access.
 */
namespace Corvel.Hardware.Devices;

public interface IStorage : IHardwareDevice
{
    const long RequiredDiskSpace = 50000000;
    long AvailableFreeSpace { get; }
    bool HasDiskSpace { get; }
    long TotalSize { get; }
}

public sealed class GenericStorage(Drive driveInfo) : IStorage
{
    readonly string _name = (driveInfo ?? throw new ArgumentNullException(nameof(driveInfo))).Name;
    /// <summary>
    /// Falls back to the constructor's instance when the drive is no longer listed.
    /// </summary>
    Drive Now => Drives.All.FirstOrDefault(d => d.Name == _name) ?? driveInfo;
    public long AvailableFreeSpace => Now.FreeBytes;
    public bool HasDiskSpace => AvailableFreeSpace >= IStorage.RequiredDiskSpace;
    public long TotalSize => Now.TotalBytes;
}
