/*
 * Downloads a description first and then the content it names. The new description lands beside
 * the current one under a postfix, and OnSuccess loads both and checks the new one. It then makes
 * a child request for the content, hands over the callbacks and disposes of this request before
 * starting the child. Accept puts a changed description in place and leaves the clearing away of
 * the former content to the child's success.
 */
using Corvel.Downloads.FileIO;
using Corvel.Downloads.Manifest;

namespace Corvel.Downloads.Requests;

/// <summary>
/// Fetches the small file that describes a content file, then the content file itself. Listeners hear from that second request.
/// </summary>
[AssetRequest(ManifestEntry.RequestExtension)]
public sealed class ManifestRequest(string relativePath) : AssetDownloadRequest(relativePath)
{
    /// <summary>
    /// The move of the download and NewPath must use the same postfix, or OnSuccess would look for
    /// the new description in the wrong place. "x/a" becomes "x/a__NEW".
    /// </summary>
    public const string NewManifestPersistentPostfix = "__NEW";

    AssetDownloadRequest? _childRequest;
    string _childRelativePath = "[Not Started]";
    ManifestEntry? _currentManifest;
    public ManifestEntry? NewManifest;

    string NewPath => RelativePath + NewManifestPersistentPostfix;

    /// <summary>Beside the current description, which counts until the new one is known to be good.</summary>
    protected override void OnDownloadHandlerMoveAsset(string source, string destination) =>
        base.OnDownloadHandlerMoveAsset(source, destination + NewManifestPersistentPostfix);

    protected override void OnSuccess()
    {
        NewManifest = ManifestEntry.LoadFromDisk(NewPath);
        // Null when the device has no description yet, as on a first download.
        _currentManifest = ManifestEntry.LoadFromDisk(RelativePath);
        if (NewManifest is null)
        {
            _childRelativePath = "[Manifest Error]";
            OnFail(FailReason.ManifestOfflineRequiresDownload);
            return;
        }
        _childRelativePath = NewManifest.RelativePath;
        // Checked before the factory is called, because CreateRequest throws on an ending it does
        // not know.
        if (!RequestFactory.IsSupported(_childRelativePath) || !ContentPath.IsContent(_childRelativePath))
        {
            OnFail(FailReason.InvalidRequest);
            return;
        }
        _childRequest = RequestFactory.CreateRequest(_childRelativePath);
        _childRequest.IsChild = true;
        // The callbacks go over before this request is disposed of and before the child starts, so
        // listeners hear the child from its beginning.
        CombineCallbacks(_childRequest, this);
        Dispose();
        // An equal description makes the new copy superfluous, so it is deleted; the child is
        // started either way.
        if (_currentManifest != NewManifest)
            Accept(NewManifest, _childRequest);
        else
            Files.PersistentAssets.Delete(NewPath);
        _childRequest.StartDownload();
    }

    /// <summary>The content on the device stays until its new version has come.</summary>
    void Accept(ManifestEntry entry, AssetDownloadRequest content)
    {
        string place = Files.PersistentAssets.RelativeToAbsolutePath(RelativePath);
        File.Move(Files.PersistentAssets.RelativeToAbsolutePath(NewPath), place, true);
        // The entry was loaded from NewPath, which the move has just emptied, so it must be
        // pointed to its new place.
        entry.FilePath = place;
        if (!entry.RequiresContentDownload())
            return;
        content.IsKnownToDiffer = true;
        string? former = _currentManifest?.RelativePath;
        content.OnSucceeded += _ =>
        {
            entry.OverwriteAssetManifest();
            // If the name is unchanged, that path now holds the new content and must stay. Only a
            // former file under another name is deleted.
            if (former != entry.RelativePath && Files.PersistentAssets.Exists(former ?? ""))
                Files.PersistentAssets.Delete(former!);
        };
    }

    protected override void OnFail(FailReason reason)
    {
        var known = ManifestEntry.LoadFromDisk(RelativePath);
        // Being offline is reported as ManifestOfflineRequiresDownload, since the content cannot
        // be had without a download; other reasons pass unchanged.
        if (known is null || known.RequiresContentDownload())
            base.OnFail(reason == FailReason.CannotConnectToInternet ? FailReason.ManifestOfflineRequiresDownload : reason);
        if (Files.PersistentAssets.Exists(RelativePath))
            Files.PersistentAssets.Delete(RelativePath);
    }

    /// <summary>The content's request completes in place of this one.</summary>
    protected override void OnComplete()
    {
        // The handlers are gathered before LetGo and called after it, so a listener starts again
        // only once this request has been let go.
        var again = All(r => r.StartAgain);
        LetGo();
        Notify(again);
    }

    public override AssetDownloadRequest Clone(string relativePath) => new ManifestRequest(relativePath);

    public override string ToString() => $"{base.ToString()} Content: {_childRelativePath}";
}
