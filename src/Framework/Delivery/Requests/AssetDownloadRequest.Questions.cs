using System.Collections;
using System.Globalization;
using Corvel.Downloads.FileIO;
using Corvel.Downloads.Manifest;
using Corvel.Downloads.Utilities;

namespace Corvel.Downloads.Requests;

/// <summary>What a request asks the host and the device before it fetches anything.</summary>
public abstract partial class AssetDownloadRequest
{
    const long LargestKnownSize = int.MaxValue;

    string _serverHash = "";
    bool _hasSufficientFreeSpace;
    bool _hashMatchesServer;

    /// <summary>Somebody has compared the device's copy with the host's already.</summary>
    internal bool IsKnownToDiffer { get; set; }

    public void RequestServerHash(Action<string> callback) => AssetDownloader.Instance.RequestServerHash(this, callback);

    /// <summary>Answers true when the file must be downloaded.</summary>
    public void ValidateUpToDate(Action<bool> callback) => AssetDownloader.Instance.ValidateUpToDate(this, callback);

    /// <summary>When one of the two is empty they differ.</summary>
    public static bool CompareHashes(string? local, string? server) =>
        string.IsNullOrEmpty(local) == string.IsNullOrEmpty(server) && (string.IsNullOrEmpty(local) || local == server);

    IEnumerator CheckFreeSpace()
    {
        long size = LargestKnownSize;
        bool isAnswerNeeded = FreeSpace.Now <= size; // with more room no answer could change the outcome
        if (isAnswerNeeded)
            yield return RequestContentLength((isKnown, length) => size = isKnown ? length : size);
        _hasSufficientFreeSpace = FreeSpace.Now > size;
    }

    IEnumerator CheckUpToDate()
    {
        if (Files.StreamingAssets.Exists(RelativePath))
        {
            _hashMatchesServer = true; // it came with the game
            yield break;
        }
        yield return FindServerHash();
        string localHash = "";
        if (_serverHash.Length > 0)
            yield return FindLocalHash(hash => localHash = hash);
        _hashMatchesServer = _serverHash.Length == 0 || CompareHashes(localHash, _serverHash);
    }

    IEnumerator FindServerHash()
    {
        if (Path.GetFileName(RelativePath.AsSpan()) is ServerManifest.Filename)
        {
            yield return AssetDownloader.Instance.RequestServerHashCoroutine(this, hash => _serverHash = hash);
            yield break;
        }
        if (ManifestManager.WaitForInitialization.KeepWaiting)
            yield return ManifestManager.WaitForInitialization;
        _serverHash = ManifestManager.ServerManifest?.GetHash(RelativePath) ?? "";
    }

    /// <summary>A large file takes its time, which no frame has.</summary>
    IEnumerator FindLocalHash(Action<string> callback)
    {
        string path = Files.GetLocalPath(RelativePath);
        var digest = Task.Run(() => CryptographyHelper.Md5(path));
        yield return Wait.Until(() => digest.IsCompleted);
        callback(digest.Result);
    }

    /// <summary>The host's name for this version of the file; empty when it tells none.</summary>
    internal IEnumerator RequestServerHashAsync(Action<string> callback) =>
        RequestHeader(Downloads.RequestHeader.ETag, value => callback(value.Trim('"')));

    internal IEnumerator ValidateUpToDateAsync(Action<bool> callback)
    {
        if (!Files.Exists(RelativePath))
        {
            callback(true);
            yield break;
        }
        string local = "";
        string server = "";
        yield return FindLocalHash(hash => local = hash);
        yield return RequestServerHashAsync(hash => server = hash);
        callback(local != server);
    }

    /// <summary>Calls back only when the host answers 200.</summary>
    public IEnumerator RequestHeaders(Action<Dictionary<string, string>> callback)
    {
        var request = Web.Send("HEAD", RemoteUri, new AssetDownloadRequestHeaders().Headers);
        yield return request;
        if (request.ResponseCode == ResponseCodes.HttpOk)
            callback(request.ResponseHeaders);
    }

    public IEnumerator RequestHeader(RequestHeader header, Action<string> callback) =>
        RequestHeader(RequestHeaderHelper.EnumToString(header), callback);

    /// <summary>Always calls back: with nothing when the header is missing or the host does not answer.</summary>
    public IEnumerator RequestHeader(string header, Action<string> callback)
    {
        string value = "";
        yield return RequestHeaders(headers => value = headers.GetValueOrDefault(header, ""));
        callback(value);
    }

    public IEnumerator RequestContentLength(Action<bool, int> callback)
    {
        string text = "";
        yield return RequestHeader(Downloads.RequestHeader.ContentLength, value => text = value);
        bool isKnown = int.TryParse(text, NumberStyles.Any, CultureInfo.InvariantCulture, out int length);
        callback(isKnown, length);
    }
}
