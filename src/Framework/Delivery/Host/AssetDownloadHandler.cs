using System.Net;
using System.Net.Http.Headers;
using System.Security.Cryptography;
using Corvel.Downloads.FileIO;
using Corvel.Downloads.Manifest;

namespace Corvel.Downloads;

/// <summary>
/// Takes the body of an answer into a working file below "Temp". Only a whole file with the right digest goes to its place;
/// half of one stays for the next attempt.
/// </summary>
public class AssetDownloadHandler : IWebReceiver, IDisposable
{
    public const string WorkingDirectory = "Temp";

    /// <summary>
    /// When the power fails, a file that was not on the disk yet is empty, which the next start sees. Of a larger one a part may be there.
    /// </summary>
    const int LargestAllOrNothing = 1 << 20;

    readonly Lock _writing = new();
    readonly string _folder;
    readonly DownloaderHandlerMoveDelegate? _moveDelegate;
    readonly bool _isListed;
    IncrementalHash? _digest;
    BinaryWriter? _binaryWriter;
    float _startTime;
    bool _requestAborted;
    bool _isComplete;
    long _contentLength;
    long _previousBytesReceived;

    public AssetDownloadHandler(string persistentContentDirectory, string relativePath, DownloaderHandlerMoveDelegate? moveDelegate)
    {
        _folder = persistentContentDirectory;
        CompletedPath = Path.Combine(persistentContentDirectory, relativePath);
        WorkingPath = Path.Combine(persistentContentDirectory, WorkingDirectory, relativePath);
        _moveDelegate = moveDelegate;
        _isListed = ManifestManager.LocalManifest?.Contains(relativePath) == true;
    }

    public string CompletedPath { get; }
    public string WorkingPath { get; }

    /// <summary>Of this answer, written or not.</summary>
    public long BytesReceived { get; private set; }
    public bool ReceivedContentLength { get; private set; }

    /// <summary>Seconds of game time since the content length came.</summary>
    public float ElapsedTime => Time.Now - _startTime;

    /// <summary>In KB a second.</summary>
    public float EstimatedSpeed => GetEstimatedSpeed();

    /// <summary>MD5 that the file must have; empty when the host does not tell it.</summary>
    internal string ExpectedHash { get; init; } = "";

    /// <summary>A further test of the working file, before it goes to its place.</summary>
    internal Func<string, bool>? IsGood { get; init; }

    /// <summary>Asked when the transfer's turn has come, on the thread that runs it.</summary>
    internal Func<bool>? IsNeeded { get; init; }

    /// <summary>No former attempt can have left half a file.</summary>
    internal bool IsNew { get; init; }

    /// <summary>Bytes that there is room for.</summary>
    internal long Room { get; init; } = long.MaxValue;

    internal bool HasNoRoom { get; private set; }

    /// <summary>Nothing was asked of the host: the file is here.</summary>
    internal bool IsNeedless { get; private set; }

    /// <summary>The file is whole, right and in its place.</summary>
    internal bool HasArrived { get; private set; }

    /// <summary>The half file that this transfer went on from was of no use, and is gone.</summary>
    internal bool MustStartOver { get; private set; }

    IncrementalHash Digest => _digest ??= IncrementalHash.CreateHash(HashAlgorithmName.MD5);

    public float GetEstimatedSpeed() => BytesReceived / (ElapsedTime * 1024);

    public float GetProgress() =>
        BytesReceived == 0 ? 0 : (float)((BytesReceived + _previousBytesReceived) / (double)(_contentLength + _previousBytesReceived));

    /// <summary>None until the body is complete.</summary>
    public byte[]? GetData() => _isComplete && File.Exists(CompletedPath) ? File.ReadAllBytes(CompletedPath) : null;

    public string GetRelativePath(string absolutePath)
    {
        string workingFolder = Path.Combine(_folder, WorkingDirectory);
        return absolutePath.StartsWith(workingFolder, StringComparison.Ordinal)
            ? absolutePath[workingFolder.Length..].Replace('\\', '/').TrimStart('/')
            : absolutePath;
    }

    bool IWebReceiver.Prepare(Dictionary<string, string> headers)
    {
        lock (_writing)
        {
            if (_requestAborted)
                return false;
            IsNeedless = IsNeeded?.Invoke() == false;
            if (!IsNeedless && !IsNew && PopulateRequestHeader(headers))
                MainThread.Post(() => Zizorada.Log("AssetDownloader", "Resuming Request: " + GetRelativePath(WorkingPath)));
            return !IsNeedless;
        }
    }

    /// <summary>Asks for the rest of a file that a former attempt left half. True when there is one.</summary>
    public bool PopulateRequestHeader(Dictionary<string, string> headers)
    {
        var half = new FileInfo(WorkingPath);
        if (!half.Exists)
            return false;
        if (half.Length == 0 || !_isListed)
        {
            half.Delete();
            return false;
        }
        _previousBytesReceived = half.Length;
        headers["Range"] = string.Format("bytes={0}-", half.Length);
        return true;
    }

    bool IWebReceiver.Begin(int responseCode, long length, IReadOnlyDictionary<string, string> headers)
    {
        bool isHalfOfUse =
            responseCode == (int)HttpStatusCode.PartialContent && _previousBytesReceived > 0 && IsRest(headers) && DigestHalf();
        lock (_writing)
            return !_requestAborted && Accept(responseCode, length, isHalfOfUse);
    }

    bool Accept(int responseCode, long length, bool isHalfOfUse)
    {
        if (responseCode == (int)HttpStatusCode.RequestedRangeNotSatisfiable && _previousBytesReceived > 0)
            StartOver();
        if (responseCode is not ((int)HttpStatusCode.OK or (int)HttpStatusCode.PartialContent) || length < 0)
            return false; // an error page, or a body whose end nobody knows
        HasNoRoom = length > Room;
        if (HasNoRoom)
            return false;
        if (_previousBytesReceived > 0)
        {
            if (responseCode == (int)HttpStatusCode.OK)
                DropHalf(); // the host sends all of it
            else if (!isHalfOfUse)
            {
                StartOver();
                return false;
            }
        }
        OnReceiveContentLength(length);
        return true;
    }

    bool IsRest(IReadOnlyDictionary<string, string> headers) =>
        !headers.TryGetValue("Content-Range", out string? text)
        || ContentRangeHeaderValue.TryParse(text, out var range) && range.From == _previousBytesReceived;

    /// <summary>Not while an abort may wait: a large half takes its time.</summary>
    bool DigestHalf()
    {
        using var half = File.OpenRead(WorkingPath);
        var piece = new byte[65536];
        int count;
        while ((count = half.Read(piece)) > 0)
            Digest.AppendData(piece, 0, count);
        return half.Length == _previousBytesReceived;
    }

    void DropHalf()
    {
        File.Delete(WorkingPath);
        _previousBytesReceived = 0;
    }

    void StartOver()
    {
        DropHalf();
        MustStartOver = true;
    }

    public void ReceiveContentLengthHeader(ulong contentLength) => OnReceiveContentLength((long)contentLength);

    public void OnReceiveContentLength(long contentLength)
    {
        _contentLength = contentLength;
        _startTime = Time.Now;
        ReceivedContentLength = true;
    }

    bool IWebReceiver.Take(byte[] bytes, int count) => ReceiveData(bytes, count);

    /// <summary>Appends to the working file, unless the host sends an error document. False once the transfer is aborted.</summary>
    public bool ReceiveData(byte[] data, int length)
    {
        lock (_writing)
        {
            if (_requestAborted)
                return false;
            if (!IsErrorDocument(data.AsSpan(0, length)))
            {
                _binaryWriter ??= OpenWorkingFile();
                _binaryWriter.Write(data, 0, length);
                Digest.AppendData(data, 0, length);
            }
            BytesReceived += length;
            return true;
        }
    }

    static bool IsErrorDocument(ReadOnlySpan<byte> text) => text.StartsWith("<?xml"u8) && text.IndexOf("<Error>"u8) >= 0;

    /// <summary>
    /// For this transfer alone: two that write the same file would mix their bytes. Only a file that has content is cut, because some
    /// file systems write a file that was cut to the disk as soon as it is closed, and every transfer would wait for that.
    /// </summary>
    BinaryWriter OpenWorkingFile()
    {
        var mode = _previousBytesReceived > 0 ? FileMode.Append : FileMode.OpenOrCreate;
        var file = Files.InFolderOf(WorkingPath, () => new FileStream(WorkingPath, mode, FileAccess.Write, FileShare.None, 0));
        if (_previousBytesReceived == 0 && file.Length > 0)
            file.SetLength(0);
        return new BinaryWriter(file);
    }

    void IWebReceiver.Complete() => CompleteContent();

    public void CompleteContent()
    {
        lock (_writing)
        {
            if (_requestAborted)
                return;
            bool isWritten = _binaryWriter is not null || _previousBytesReceived > 0;
            if (BytesReceived > LargestAllOrNothing)
                ((FileStream?)_binaryWriter?.BaseStream)?.Flush(true);
            CloseFile();
            _isComplete = true;
            if (!isWritten)
                return;
            bool isRight = ExpectedHash.Length == 0 || ExpectedHash == Convert.ToHexStringLower(Digest.GetHashAndReset());
            if (isRight && IsGood?.Invoke(WorkingPath) != false)
            {
                _moveDelegate?.Invoke(WorkingPath, CompletedPath);
                HasArrived = true;
                return;
            }
            if (_previousBytesReceived > 0)
                StartOver();
            else
                DropHalf();
        }
    }

    /// <summary>The working file stays for a later attempt.</summary>
    public void Abort()
    {
        lock (_writing)
        {
            CloseFile();
            _requestAborted = true;
        }
    }

    void CloseFile()
    {
        _binaryWriter?.Dispose();
        _binaryWriter = null;
    }

    public void Dispose()
    {
        Abort();
        _digest?.Dispose();
    }
}
