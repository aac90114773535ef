using Corvel.Downloads.Settings;
using Corvel.Platforms;

namespace Corvel.Downloads;

/// <summary>Where a content file lies on the host, and where the platform's bundles lie.</summary>
public static class AssetLocator
{
    const string BundleDirectory = "Bundles";

    static readonly string s_platformName = PlatformDirectoryResolver.GetPlatformName(App.Platform);
    static readonly string s_platformBundleDirectoryPrefix = string.Format("Bundles/{0}", s_platformName);

    static string s_knownHost = "";
    static string s_knownScheme = "https";

    public static string RemoteHost => AssetDownloaderConfiguration.Instance?.RemoteHost ?? "";

    public static string GetRemoteUri(string path)
    {
        if (RemoteHost != s_knownHost)
        {
            s_knownHost = RemoteHost;
            s_knownScheme = GetScheme(s_knownHost);
        }
        string escaped = Uri.EscapeDataString(path).Replace("%2F", "/");
        return $"{s_knownScheme}://{s_knownHost}/{App.Version}/dev/{escaped}";
    }

    /// <summary>A host on this very machine has no certificate, and nobody stands between.</summary>
    static string GetScheme(string host) =>
        Uri.TryCreate("http://" + host, UriKind.Absolute, out var uri) && uri.IsLoopback ? "http" : "https";

    /// <summary>Below the platform's bundle folder, unless it is there already.</summary>
    public static string GetBundlePath(string path) =>
        path.Contains(s_platformBundleDirectoryPrefix) ? path : $"{s_platformBundleDirectoryPrefix}/{path}";

    public static bool IsBundle(string? filePath) =>
        !string.IsNullOrEmpty(filePath) && filePath.StartsWith(BundleDirectory, StringComparison.Ordinal);

    public static bool BundleIsForCurrentPlatform(string? fileName) =>
        !string.IsNullOrEmpty(fileName) && fileName.StartsWith(s_platformBundleDirectoryPrefix, StringComparison.Ordinal);
}
