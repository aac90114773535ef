using System.Globalization;
using SDL;
using static SDL.SDL3;

namespace Corvel.Engine;

/// <summary>The machine.</summary>
public static class Device
{
    static int? memory;
    static string? identifier;

    static Device() =>
        Statics.OnReset(() =>
        {
            memory = null;
            identifier = null;
        });

    public static string Model => Read("/sys/devices/virtual/dmi/id/product_name") ?? "Computer";
    public static string Name => Environment.MachineName;
    public static string Kind => "Desktop";
    public static string OperatingSystemText =>
        $"{(OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "Mac OS X" : "Linux")} {Environment.OSVersion.Version}";
    public static int ProcessorCount => Environment.ProcessorCount;
    public static string Architecture => System.Runtime.InteropServices.RuntimeInformation.OSArchitecture.ToString();
    public static string ProcessorName => CpuLine("model name") ?? Architecture;
    public static int ProcessorFrequency => float.TryParse(CpuLine("cpu MHz"), CultureInfo.InvariantCulture, out float f) ? (int)f : 0;

    /// <summary>The numbers of the card on the bus; 0 where there are several, or the system does not list them.</summary>
    public static int GraphicsId => GraphicsNumber("device");
    public static int GraphicsVendorId => GraphicsNumber("vendor");

    /// <summary>In MB; a switch lets a strong machine play a weak one.</summary>
    public static int Memory
    {
        get => memory ??= (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
        set => memory = value;
    }

    /// <summary>From 0 to 1; -1 without a battery.</summary>
    public static unsafe float BatteryLevel
    {
        get
        {
            int percent;
            SDL_GetPowerInfo(null, &percent);
            return percent < 0 ? -1 : percent / 100f;
        }
    }
    public static unsafe string BatteryStatus =>
        SDL_GetPowerInfo(null, null) switch
        {
            SDL_PowerState.SDL_POWERSTATE_ON_BATTERY => "Discharging",
            SDL_PowerState.SDL_POWERSTATE_CHARGING => "Charging",
            SDL_PowerState.SDL_POWERSTATE_CHARGED => "Full",
            _ => "Unknown",
        };

    /// <summary>Random, made once, kept apart from the saves: without it they cannot be read.</summary>
    public static string Identifier
    {
        get
        {
            if (identifier is not null)
                return identifier;
            const string Key = "DeviceIdentifier";
            identifier = DeviceStore.Get(Key);
            if (identifier is { Length: >= 10 })
                return identifier;
            identifier = Guid.NewGuid().ToString("N");
            DeviceStore.Set(Key, identifier);
            return identifier;
        }
    }

    static string? Read(string file)
    {
        try
        {
            return File.Exists(file) ? File.ReadAllText(file).Trim() : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    static int GraphicsNumber(string file)
    {
        const string Cards = "/sys/class/drm";
        return
            Directory.Exists(Cards)
            && Directory.GetFileSystemEntries(Cards, "renderD*") is [var card]
            && int.TryParse(Read($"{card}/device/{file}")?.Replace("0x", ""), NumberStyles.HexNumber, null, out int number)
            ? number
            : 0;
    }

    static string? CpuLine(string name)
    {
        foreach (string line in (Read("/proc/cpuinfo") ?? "").Split('\n'))
            if (line.StartsWith(name))
                return line[(line.IndexOf(':') + 1)..].Trim();
        return null;
    }
}
