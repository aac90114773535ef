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
    public static int ProcessorFrequency =>
        float.TryParse(CpuLine("cpu MHz"), System.Globalization.CultureInfo.InvariantCulture, out float f) ? (int)f : 0;
    public static string GraphicsName => Graphics.Device.Description;

    /// <summary>In MB; a switch lets a strong machine play a weak one.</summary>
    public static int Memory
    {
        get => memory ??= (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);
        set => memory = value;
    }
    public static float BatteryLevel => -1;
    public static string BatteryStatus => "Unknown";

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

    static string? CpuLine(string name)
    {
        foreach (string line in (Read("/proc/cpuinfo") ?? "").Split('\n'))
            if (line.StartsWith(name))
                return line[(line.IndexOf(':') + 1)..].Trim();
        return null;
    }
}
