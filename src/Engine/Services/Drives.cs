using System.Text.RegularExpressions;

namespace Corvel.Engine;

public sealed record Drive(string Name, long FreeBytes, long TotalBytes);

/// <summary>The drives, that of the game's data first; those of size 0 are left out. Tests replace the source.</summary>
public static class Drives
{
    public static Func<IReadOnlyList<Drive>> Source { get; set; } = Real;

    static Drives() => Statics.OnReset(() => Source = Real);

    public static IReadOnlyList<Drive> All => Source();
    public static Drive? Data => All is [var first, ..] ? first : null;

    static IReadOnlyList<Drive> Real()
    {
        List<Drive> found = [];
        try
        {
            found.Add(Of(new DriveInfo(Paths.Data)));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException) { }
        foreach (var drive in Disks())
            try
            {
                if (
                    drive is { DriveType: DriveType.Fixed or DriveType.Removable, IsReady: true, TotalSize: > 0 }
                    && !found.Exists(d => d.TotalBytes == drive.TotalSize)
                )
                    found.Add(Of(drive));
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException) { }
        return found;
    }

    /// <summary>What lies on the network or in another program may not answer, and would hold up the game.</summary>
    static IEnumerable<DriveInfo> Disks() =>
        OperatingSystem.IsLinux()
            ? File.ReadLines("/proc/mounts")
                .Select(line => line.Split(' '))
                .Where(mount => mount[0].StartsWith("/dev/") && mount[0] != "/dev/fuse")
                .Select(mount => new DriveInfo(Regex.Unescape(mount[1])))
            : DriveInfo.GetDrives();

    static Drive Of(DriveInfo d) => new(d.Name, d.AvailableFreeSpace, d.TotalSize);
}
