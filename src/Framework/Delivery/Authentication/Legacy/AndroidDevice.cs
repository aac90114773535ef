namespace Corvel.Authentication.Legacy;

/// <summary>What the plug-in of an Android build offers under "com.corvel.authentication.legacy.AndroidDevice".</summary>
public interface IAndroidDevice
{
    string? GetDeviceName();
    bool HasInternalFile(string folder, string fileName);
}

/// <summary>Known by its name or by a marker file in the makers' shared folder.</summary>
public sealed class AndroidDevice : IDevice
{
    internal const string Maker = "corvel";
    const string GameFilesFolder = ".CorvelGameFiles";
    const string MarkerFile = "internaldevice.json";

    public static IAndroidDevice? PlugIn { get; set; }

    public bool IsInternal
    {
        get => Name.Contains(Maker, StringComparison.OrdinalIgnoreCase) || HasCorvelGameFile(MarkerFile);
        set => throw new InvalidOperationException();
    }
    public bool UseNetworkValidation => true;
    public string Name => GetDeviceName();

    public static string GetDeviceName() => Ask(p => p.GetDeviceName()) ?? "";

    public static bool HasCorvelGameFile(string fileName)
    {
        ArgumentNullException.ThrowIfNull(fileName);
        return HasInternalFile(GameFilesFolder, fileName);
    }

    public static bool HasInternalFile(string filePath, string fileName) => Ask(p => p.HasInternalFile(filePath, fileName));

    static T? Ask<T>(Func<IAndroidDevice, T> question)
    {
        try
        {
            return PlugIn is { } plugIn ? question(plugIn) : default;
        }
        catch (Exception e)
        {
            Engine.Log.Exception(e);
            return default;
        }
    }

    public void Log(string message) => Zizorada.Log(nameof(AndroidDevice), message);

    public override string ToString() =>
        $"AndroidDevice (Name=\"{Name}\", IsInternal={IsInternal}, InternalFile={HasCorvelGameFile(MarkerFile)})";
}
