/*
 * Declares what the game asks of its platform, application and shop, with small implementations
 * that forward to the browser, the file system and the values of `App`. `ApplicationService` hands
 * out one `GenericStreamingAssets` for its whole life.
 */
using Corvel.WebViews;

namespace Corvel.Platforms;

public interface IButton
{
    event Action? Pressed;
    event Action? Released;
    bool IsEnabled { get; set; }
    void Press();
    void Release();
}

public interface IUriHandler
{
    void Open(Uri uri);
}

public sealed class DefaultUriHandler : IUriHandler
{
    /// <summary>
    /// Null is refused first; a relative `Uri` then throws in `AbsoluteUri`, so only an absolute
    /// address reaches the browser.
    /// </summary>
    public void Open(Uri uri) => Browser.Open((uri ?? throw new ArgumentNullException(nameof(uri))).AbsoluteUri);
}

public interface IPlatformService
{
    string Family { get; }
    string Name { get; }
    Platform Type { get; }
    IUriHandler UriHandler { get; }
    Version? Version { get; }
    INativeDialog CreateNativeDialog();
    INativeSpinner CreateNativeSpinner();
    bool IsInstalled(string id);
    void LogNative(string tag, string message);
    void OpenAppSettings();
}

public interface IApplicationService
{
    string Name { get; }
    string Revision { get; }
    IStreamingAssets StreamingAssets { get; }
    string Version { get; }
}

public interface IStreamingAssets
{
    bool FileExists(string uri);
}

public sealed class GenericStreamingAssets : IStreamingAssets
{
    /// <summary>
    /// `File.Exists` answers false for an empty path, a directory or a file that may not be read;
    /// only null throws.
    /// </summary>
    public bool FileExists(string uri) => File.Exists(uri ?? throw new ArgumentNullException(nameof(uri)));
}

public sealed class ApplicationService : IApplicationService
{
    public string Name => App.ProductName;
    /// <summary>
    /// A negative build number shows as "0": -1 gives "0" and 57 gives "57".
    /// </summary>
    public string Revision => Math.Max(0, App.BuildNumber).ToString(System.Globalization.CultureInfo.InvariantCulture);
    public IStreamingAssets StreamingAssets { get; } = new GenericStreamingAssets();
    public string Version => App.Version;
}

public interface IDistributionService
{
    /// <summary>
    /// A list of pairs keeps its order and may hold the same key twice, which a dictionary could
    /// not.
    /// </summary>
    void OpenProductPage(string appIdentifier, IList<KeyValuePair<string, string[]>>? parameters);
}

public static class PlatformDirectoryResolver
{
    static readonly Dictionary<Platform, string> s_names = new()
    {
        [Platform.Android] = "Android",
        [Platform.IOS] = "iOS",
        [Platform.MacOS] = "OSX",
        [Platform.Windows] = "Windows",
    };

    /// <summary>
    /// A missing platform gives null here, which lets the enum's own name step in.
    /// </summary>
    public static string GetPlatformName(Platform platform) => s_names.GetValueOrDefault(platform) ?? platform.ToString();
}
