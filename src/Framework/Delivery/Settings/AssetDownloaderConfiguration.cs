using Corvel.Attributes;

namespace Corvel.Downloads.Settings;

/// <summary>Where content comes from and where it lands. Without a host nothing is ever asked for.</summary>
[ResourcePath("AssetDownloader/AssetDownloaderConfiguration")]
public sealed class AssetDownloaderConfiguration : ScriptableSingleton<AssetDownloaderConfiguration>
{
    public const string DefaultDirectory = "Content";

    [Authored]
    string? _remoteHost;

    [Authored]
    bool _useSubDirectory;

    [Authored]
    string? _subDirectory;

    [Authored]
    bool _customContentDirectory;

    [Authored]
    string? _contentDirectory;

    [Authored]
    string[]? _signedCookiePairs;

    [Authored]
    bool _showButton = true;

    [Authored]
    AssetDownloaderEditorAnchor _buttonAnchor = AssetDownloaderEditorAnchor.TopRight;

    /// <summary>With the sub-directory, where there is one.</summary>
    public string RemoteHost
    {
        get =>
            string.IsNullOrEmpty(_remoteHost) ? ""
            : _useSubDirectory && !string.IsNullOrEmpty(_subDirectory) ? $"{_remoteHost}/{_subDirectory}"
            : _remoteHost;
        set => _remoteHost = value;
    }
    public string ContentDirectory =>
        _customContentDirectory && !string.IsNullOrEmpty(_contentDirectory) ? _contentDirectory : DefaultDirectory;

    /// <summary>Sent with every request. They are secrets of the host's operator: no build holds them.</summary>
    public string[]? SignedCookiePairs
    {
        get => _signedCookiePairs;
        set => _signedCookiePairs = value;
    }
    public bool ShowButton => _showButton;
    public AssetDownloaderEditorAnchor ButtonAnchor => _buttonAnchor;
}
