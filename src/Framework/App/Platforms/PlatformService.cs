using System.Text;
using Corvel.Initialization;
using Corvel.Localization.Services;

namespace Corvel.Platforms;

public interface IButton
{
    event Action? Pressed;
    event Action? Released;
    bool IsEnabled { get; set; }
    void Press();
    void Release();
}

/// <summary>The key that leads back: Escape.</summary>
public sealed class BackButton : Component, IButton
{
    public event Action? Pressed;
    public event Action? Released;
    public bool IsEnabled { get; set; } = true;

    public static BackButton Create() => new SceneObject("BackButton").Add<BackButton>();

    public void Press()
    {
        if (IsEnabled)
            Pressed?.Invoke();
    }

    public void Release()
    {
        if (IsEnabled)
            Released?.Invoke();
    }

    protected override void OnFrame()
    {
        var key = Inputs.Key(Key.Escape);
        if (key.WentDown)
            Press();
        else if (key.WentUp)
            Release();
    }
}

public interface IUriHandler
{
    void Open(Uri uri);
}

public sealed class DefaultUriHandler : IUriHandler
{
    public void Open(Uri uri) => Web.Open((uri ?? throw new ArgumentNullException(nameof(uri))).AbsoluteUri);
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
        return id == App.Identifier;
    }

    public void LogNative(string tag, string message)
    {
        ArgumentNullException.ThrowIfNull(tag);
        ArgumentNullException.ThrowIfNull(message);
        Console.Error.WriteLine($"{tag}: {message}");
    }

    void INativeLogger.Log(string tag, string message) => LogNative(tag, message);

    public void OpenAppSettings() { }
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
    public bool FileExists(string uri) => File.Exists(uri ?? throw new ArgumentNullException(nameof(uri)));
}

public sealed class ApplicationService : IApplicationService
{
    public string Name => App.ProductName;
    public string Revision => Math.Max(0, App.BuildNumber).ToString(System.Globalization.CultureInfo.InvariantCulture);
    public IStreamingAssets StreamingAssets { get; } = new GenericStreamingAssets();
    public string Version => App.Version;
}

public interface IDistributionService
{
    void OpenProductPage(string appIdentifier, IList<KeyValuePair<string, string[]>>? parameters);
}

/// <summary>Opens an app's page in a shop. Which shop that is, the settings tell; without one nothing opens.</summary>
public sealed class DistributionService(string storeAddress, string identifierKey) : IDistributionService
{
    public void OpenProductPage(string appIdentifier, IList<KeyValuePair<string, string[]>>? parameters)
    {
        ArgumentNullException.ThrowIfNull(appIdentifier);
        if (storeAddress.Length == 0)
            return;
        List<KeyValuePair<string, string[]>> all = [.. parameters ?? []];
        int at = all.FindIndex(p => p.Key == identifierKey);
        if (at < 0)
            all.Add(new(identifierKey, [appIdentifier]));
        else
            all[at] = new(identifierKey, [appIdentifier]);
        Web.Open($"{storeAddress}?{ToQueryString(all)}");
    }

    public static string ToQueryString(IEnumerable<KeyValuePair<string, string[]>> parameters)
    {
        ArgumentNullException.ThrowIfNull(parameters);
        var text = new StringBuilder();
        foreach (var (key, values) in parameters)
        foreach (string value in values)
            text.Append(text.Length > 0 ? "&" : "").Append(Uri.EscapeDataString(key)).Append('=').Append(Uri.EscapeDataString(value));
        return text.ToString();
    }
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

    public static string GetPlatformName(Platform platform) => s_names.GetValueOrDefault(platform) ?? platform.ToString();
}

public sealed class PlatformsInitializer : ModuleInitializer
{
    [Authored]
    string _storeAddress = "";

    [Authored]
    string _storeIdentifierKey = "id";

    public override bool IsModuleInitialized =>
        CoreServices.Get<IApplicationService>() is not null && CoreServices.Get<IPlatformService>() is not null;

    protected override void InitializeModule()
    {
        CoreServices.Set<IApplicationService>(new ApplicationService());
        CoreServices.Set<IPlatformService>(new DesktopPlatformService());
        CoreServices.Set<IDistributionService>(new DistributionService(_storeAddress, _storeIdentifierKey));
        Succeed();
    }
}
