using Corvel.Downloads.Settings;

namespace Corvel.Downloads;

/// <summary>Headers of a request, each with one or more values. A new set holds the cookies that the host asks for.</summary>
public class AssetDownloadRequestHeaders
{
    const string Cookie = "Cookie";

    readonly Dictionary<string, List<string>> _headers = [];

    public AssetDownloadRequestHeaders() => AddCloudFrontCookie();

    /// <summary>A new map with one text for each name.</summary>
    public Dictionary<string, string> Headers => GetHeaders();

    void AddCloudFrontCookie()
    {
        foreach (string pair in AssetDownloaderConfiguration.Instance?.SignedCookiePairs ?? [])
            Add(Cookie, pair);
    }

    public void Add(string name, string value)
    {
        if (!_headers.TryGetValue(name, out var values))
            _headers[name] = values = [];
        if (!values.Contains(value))
            values.Add(value);
    }

    public void Remove(string name) => _headers.Remove(name);

    public void Remove(string name, string value)
    {
        if (_headers.TryGetValue(name, out var values) && values.Remove(value) && values.Count == 0)
            _headers.Remove(name);
    }

    public void Clear()
    {
        foreach (var values in _headers.Values)
            values.Clear();
        _headers.Clear();
    }

    public Dictionary<string, string> GetHeaders() =>
        _headers.ToDictionary(header => header.Key, header => string.Join(header.Key == Cookie ? ";" : ",", header.Value));
}
