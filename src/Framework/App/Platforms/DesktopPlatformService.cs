/*
 * Answers questions about the system and creates the window-based dialogs and spinners. LogNative
 * writes to the error stream, and the logger interface leads to the same method.
 */
namespace Corvel.Platforms;

/// <summary>The desktop that the game runs on.</summary>
public sealed class DesktopPlatformService : IPlatformService, INativeLogger
{
    public string Family => App.Platform.ToString();
    public string Name => Device.OperatingSystemText;
    public Platform Type => App.Platform;
    public IUriHandler UriHandler { get; } = new DefaultUriHandler();
    public Version? Version => Environment.OSVersion.Version;

    public INativeDialog CreateNativeDialog() => new WindowDialog();

    public INativeSpinner CreateNativeSpinner() => new WindowSpinner();

    public bool IsInstalled(string id)
    {
        ArgumentNullException.ThrowIfNull(id);
        // The game knows of no app but itself: its own identifier, in exact case, gives true.
        return id == App.Identifier;
    }

    public void LogNative(string tag, string message)
    {
        ArgumentNullException.ThrowIfNull(tag);
        ArgumentNullException.ThrowIfNull(message);
        Console.Error.WriteLine($"{tag}: {message}");
    }

    void INativeLogger.Log(string tag, string message) => LogNative(tag, message);

    /// <summary>
    /// Does nothing, so callers get neither a page nor an error.
    /// </summary>
    public void OpenAppSettings() { }
}
