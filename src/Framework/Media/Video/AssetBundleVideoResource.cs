/*
 * Finds a film clip on first demand and keeps it. GetVideoClip takes a bundle that is already open
 * under the same name, or opens the file that GetAssetBundlePath finds, and loads the clip from it
 * by key. Unload forgets only the clip; Dispose unloads the bundle too, and a later request starts
 * over.
 */
using Corvel.Platforms;

namespace Corvel.Video;

/// <summary>A film inside a content bundle; a downloaded bundle wins over the shipped one.</summary>
public class AssetBundleVideoResource : VideoResource, IDisposable
{
    const string PlatformMark = "${Application.platform}";

    [Authored]
    string _assetBundlePath = "";

    [Authored]
    string _assetKey = "";

    Bundle? _assetBundle;
    FilmClip? _videoClip;

    public override FilmClip? GetVideoClip()
    {
        // A bundle that was not found stays null, so the next call tries again; an empty path
        // skips the search.
        if (_assetBundle is null && _assetBundlePath.Length > 0)
            _assetBundle = GetLoadedAssetBundle(System.IO.Path.GetFileName(_assetBundlePath))
                ?? (GetAssetBundlePath(_assetBundlePath) is { } path ? Bundle.Open(path) : null);
        return _videoClip ??= _assetBundle?.Load<FilmClip>(_assetKey);
    }

    public static Bundle? GetLoadedAssetBundle(string name)
    {
        ArgumentNullException.ThrowIfNull(name);
        // Folders play no part and neither does case: "films/Intro" finds an open bundle "intro".
        return Bundle.AllOpen.FirstOrDefault(b => string.Equals(b.Name, name, StringComparison.OrdinalIgnoreCase));
    }

    public static string? GetAssetBundlePath(string relativePath)
    {
        ArgumentNullException.ThrowIfNull(relativePath);
        string path = relativePath.Replace(PlatformMark, PlatformDirectoryResolver.GetPlatformName(App.Platform));
        if (Paths.TryJoin(Paths.Data, path, out string own) && File.Exists(own))
            return own;
        // Shipped files are asked for through the application service; while there is none, they
        // count as missing.
        return
            Paths.TryJoin(Paths.Shipped, path, out string shipped)
            && (CoreServices.Get<IApplicationService>()?.StreamingAssets.FileExists(shipped) ?? false)
            ? shipped
            : null;
    }

    public void Unload() => _videoClip = null;

    public virtual void Dispose()
    {
        Unload();
        _assetBundle?.Unload(true);
        _assetBundle = null;
    }
}
