using System.Collections;
using System.Security.Cryptography;
using System.Text;
using Corvel.Extensions;
using Corvel.Initialization;
using Corvel.Json;
using Corvel.Networking;
using Corvel.Projects;

namespace Corvel.Configurations;

/// <summary>
/// Fetches configurations in batches. Each asks for its key and gets the best local document at once; the live answer follows,
/// signed, and is kept for the next start.
/// </summary>
public sealed class DataServerClient : SingletonComponent<DataServerClient>
{
    public static class ParameterKeys
    {
        public const string VersionKey = "v";
        public const string QueryParameterKey = "s";
        public const string RequestIDKey = "rid";
    }

    public const string QueryKey = "query";
    const int RequestTimeout = 10;
    const int MostKeys = 200;
    const string Tag = "DataServerClient";
    const string Unchanged = ":hash:same";

    static DataServerClientCache? s_cache;
    static RSA? s_rsaVerifier;
    static bool s_abTestingInitialized;

    public static event Action? RsaVerificationSucceeded;
    public static event Action? RsaVerificationFailed;
    public static event Action? OnDataServerInitialized;
    public static event Action<DataServerClientLocale>? LocaleUpdated;
    public static DataServerClientLocale Locale { get; } = new();

    /// <summary>Local documents only, no requests.</summary>
    public static bool IsOffline { get; set; }
    public static bool ABTestingInitialized
    {
        set => s_abTestingInitialized = value;
    }
    public static string CachePath => Path.Combine(Paths.Data, "DataServerClient");
    public static DataServerClientCache Cache => s_cache ??= new DataServerClientCache(CachePath, Locale);
    public static string ClientCountryCode => Locale.GetCountryCode();
    public static string ClientRegionCode => Locale.GetRegionCode();

    DataServerCallbackMode _callbackMode;
    bool _isInternetReachable = true;
    bool _isInitialized;
    readonly Dictionary<string, string> _parameters = [];
    readonly Dictionary<string, DataServerRequest> _requests = [];
    int _waitingForRequests;
    float _timeoutTime;
    DataServerClientConfiguration? _configuration;
    readonly List<IParameterProvider> _parameterProviders = [];

    public static void SetPublicKey(string xml)
    {
        s_rsaVerifier?.Dispose();
        s_rsaVerifier = null;
        if (xml.Length == 0)
            return;
        try
        {
            s_rsaVerifier = RSA.Create();
            s_rsaVerifier.FromXmlString(xml);
        }
        catch (Exception e) when (e is CryptographicException or FormatException or System.Xml.XmlException)
        {
            s_rsaVerifier = null;
            Zizorada.LogError(Tag, $"The server's public key cannot be read: {e.Message}");
        }
    }

    public void Initialize(ConfigurationsSettings settings, DataServerCallbackMode callbackMode)
    {
        SetPublicKey(settings.PublicKey);
        if (_configuration == null)
        {
            _configuration = DataAsset.Create<DataServerClientConfiguration>();
            _configuration.Load();
        }
        _parameters["v"] = App.Version;
        _parameters["b"] = settings.BrandName;
        _parameters["a"] = settings.AppName;
        _parameters["p"] = "GooglePlay" + UniqueProjectIdentifier.GlobalIdentifier;
        CorvelInternetReachability.Present?.ReachabilityChanged += OnReachabilityChanged;
        if (App.Version.Length > 0 && Preferences.GetText("CONFIG_VERSION") != App.Version)
            Cache.Delete();
        Preferences.Set("CONFIG_VERSION", App.Version);
        Preferences.Save();
        _callbackMode = callbackMode;
        OnDataServerInitialized.InvokeEach();
        AppInitializer.Initialized += OnAppInitialized;
    }

    void OnAppInitialized()
    {
        AppInitializer.Initialized -= OnAppInitialized;
        _isInitialized = true;
        Dispatch();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _requests.Clear();
        CorvelInternetReachability.Present?.ReachabilityChanged -= OnReachabilityChanged;
        AppInitializer.Initialized -= OnAppInitialized;
        s_rsaVerifier = null;
        OnDataServerInitialized = null;
    }

    // --- local documents

    public static string? GetResourcesFilePath(string key) => JsonFile.DefaultPathWithKey(key, true);

    public static string? GetCacheFilePath(DataServerClientCache? cache, string key) => cache?.GetFilePath(key);

    public static string? GetLocalFilePath(string? key)
    {
        if (string.IsNullOrEmpty(key))
            return null;
        return GetCacheFilePath(Cache, key) is { } cached && File.Exists(cached) ? cached : GetResourcesFilePath(key);
    }

    /// <summary>The cache file only when its signature holds, else the resource.</summary>
    internal static string? GetVerifiedPath(string key) =>
        GetCacheFilePath(Cache, key) is { } cached && File.Exists(cached) && VerifyData(Cache.Read(key))
            ? cached
            : GetResourcesFilePath(key);

    public static string? GetDebugFilePath(string? key) =>
        string.IsNullOrEmpty(key) || GetCacheFilePath(Cache, key) is not { } path ? null : Path.ChangeExtension(path, ".debug.json");

    public static void DeleteFromCache(string key) => Cache.Delete(key);

    public static JsonFile? CachedJsonFileForKey(string key)
    {
        if (GetLocalFilePath(key) is not { } path)
            return null;
        var document = DataAsset.Create<JsonFile>();
        document.Initialize(path);
        return document;
    }

    public static bool IsGdprComplianceRequired(string key)
    {
        string now = Locale.GetCountryCode();
        return DataServerClientLocale.IsUnknownCountryCode(now)
            || DataServerClientLocale.IsGdprComplianceRequired(Cache.GetUsedCountryCodes(key).Append(now));
    }

    /// <summary>The best local document now; the live answer goes to the callback.</summary>
    public static JsonFile GetJsonFileForKey(string key, Action<DataServerRequest> callback)
    {
        string? path = GetResourcesFilePath(key);
        var request = new DataServerRequest();
        var document = DataAsset.Create<JsonFile>();
        if (IsOffline)
        {
            document.Initialize(path);
            request.Data = document.Values.Count > 0 ? document.ToJson() : "";
            callback(request);
            return document;
        }
        request.Key = key;
        request.RequestCallback = callback;
        request.WriteToDisk = true;
        string cached = Cache.Read(key);
        if (cached.Length > 0 && VerifyData(cached))
        {
            request.ProcessedJsonFile.ParseFromString(cached);
            if (request.ProcessedJsonFile.GetHash() is { Length: > 0 } hash)
                request.Hash = hash;
            document.FileKey = key;
            request.Send();
            document.ParseFromString(cached); // the text that was verified, not the file read again
            return document;
        }
        request.Send();
        document.Initialize(path);
        return document;
    }

    // --- requests

    public void Add(IParameterProvider provider)
    {
        ArgumentNullException.ThrowIfNull(provider);
        if (!_parameterProviders.Contains(provider))
            _parameterProviders.Add(provider);
    }

    public void Remove(IParameterProvider provider)
    {
        ArgumentNullException.ThrowIfNull(provider);
        _parameterProviders.Remove(provider);
    }

    public void Request(DataServerRequest request)
    {
        if (!_requests.TryGetValue(request.Key, out var pending))
            _requests[request.Key] = request;
        else if (_callbackMode == DataServerCallbackMode.Additive)
            pending.RequestCallback += request.RequestCallback;
        else
        {
            request.SetError(DataServerRequestError.Duplicate, "DataServerClient: Duplicate Request Already in Queue: " + request.Key);
            request.RequestComplete();
        }
        if (_isInitialized)
            Dispatch();
    }

    void Dispatch()
    {
        if (IsOffline || !s_abTestingInitialized || _requests.Values.All(r => r.IsSent))
            return;
        if (!_isInternetReachable)
        {
            FailAll(DataServerRequestError.NoInternet, "DataServerClient: No Internet");
            return;
        }
        foreach (var canceled in _requests.Where(r => r.Value.IsCanceled).ToArray())
            _requests.Remove(canceled.Key);
        List<string> keys = [];
        foreach (var request in _requests.Values)
        {
            if (request.IsSent)
                continue;
            if (keys.Count == MostKeys)
                break;
            keys.Add(request.Hash.Length > 0 ? request.Key + ":" + request.Hash : request.Key);
            request.IsSent = true;
        }
        RequestDataForKeys(keys);
    }

    void RequestDataForKeys(List<string> keys, string? requestId = null)
    {
        if (keys is not { Count: > 0 })
        {
            Zizorada.Log(Tag, "RequestDataForKeys: Keys list is null or empty");
            return;
        }
        string address = BuildAddress(keys, requestId);
        Zizorada.Log(Tag, "DataServerClient making request using url: " + address);
        _waitingForRequests++;
        _timeoutTime = Time.Now + RequestTimeout;
        Web.Get(address).Completed += OnCompleted;
    }

    string BuildAddress(List<string> keys, string? requestId)
    {
        var address = new StringBuilder(BuildInfo.IsDevelopmentBuild ? _configuration!.DevelopmentURL : _configuration?.ProductionURL)
            .Append(QueryKey)
            .Append('?');
        address.AppendJoin('&', _parameters.Select(p => p.Key + "=" + Uri.EscapeDataString(p.Value)));
        address
            .Append('&')
            .Append(ParameterKeys.QueryParameterKey)
            .Append('=')
            .Append(Uri.EscapeDataString(CorvelJson.JSONEncode(keys)!.Replace(" ", "")));
        if (!string.IsNullOrEmpty(requestId))
            address.Append('&').Append(ParameterKeys.RequestIDKey).Append('=').Append(requestId);
        foreach (var provider in _parameterProviders)
            if (provider.Key.Length > 0 && provider.Value is { } value)
                address.Append('&').Append(provider.Key).Append('=').Append(value);
        return address.ToString();
    }

    void OnCompleted(Operation operation)
    {
        var web = (WebRequest)operation;
        _waitingForRequests = Math.Max(0, _waitingForRequests - 1);
        if (!web.Succeeded)
        {
            FailAll(DataServerRequestError.ServerError, "DataServerClient: Received error response from Data Server: " + web.Error);
            return;
        }
        try
        {
            ParseAnswer(web.Text);
        }
        catch (Exception e)
        {
            Zizorada.LogErrorFormat(Tag, "Exception encountered whilst parsing DataServerClient Parsing\nException: {0}", e);
        }
    }

    void ParseAnswer(string text)
    {
        object? decoded = CorvelJson.JSONDecode(text);
        if (!CorvelJson.LastDecodeSuccessful())
        {
            FailAll(DataServerRequestError.ServerError, "DataServerClient: Invalid data received from server.");
            return;
        }
        var answer = decoded as Hashtable ?? [];
        ReadLocation(answer);
        if (answer.GetValue<Hashtable?>(QueryKey)?.GetValue<ArrayList?>(ParameterKeys.QueryParameterKey) is not { } keys)
            return;
        foreach (string key in keys.OfType<string>())
            if (_requests.TryGetValue(key, out var request))
                try
                {
                    Answer(request, answer[key]);
                }
                catch (Exception e)
                {
                    Zizorada.LogErrorFormat(Tag, "Exception encountered whilst parsing DataServerClient Parsing\nException: {0}", e);
                }
    }

    static void ReadLocation(Hashtable answer)
    {
        string country;
        string region = "";
        if (answer.GetValue<Hashtable?>("IPLocationInfo") is { } place)
        {
            country = place.GetValue("country_iso_code", "");
            region = place.GetValue("subdivision_1_name", "");
        }
        else
            country = answer.GetValue("ClientCountryCode", "");
        if (string.IsNullOrEmpty(country))
            return;
        Locale.SetCountryCode(country);
        Locale.SetRegionCode(region);
        LocaleUpdated?.Invoke(Locale);
    }

    void Answer(DataServerRequest request, object? content)
    {
        if (content is Hashtable refusal)
        {
            if (refusal.GetValue("error", "") is { Length: > 0 } error)
                request.SetError(DataServerRequestError.Invalid, error);
        }
        else if (content is string text)
        {
            bool unchanged = text == Unchanged;
            if (unchanged)
                text = Cache.Read(request.Key);
            if (VerifyData(text))
            {
                if (request.WriteToDisk && !unchanged)
                    Cache.Write(request.Key, text);
                request.Data = text;
                request.SetError(DataServerRequestError.Ok, "");
            }
            else
                request.SetError(
                    DataServerRequestError.VerificationError,
                    "DataServerClient: Could not verify data for Key: " + request.Key + "."
                );
        }
        request.IsGdprComplianceRequired = IsGdprComplianceRequired(request.Key);
        _requests.Remove(request.Key);
        request.RequestComplete();
    }

    /// <summary>The text, a character of code 0, and the signature over the text.</summary>
    public static bool VerifyData(string? text)
    {
        bool good = false;
        if (text?.Split('\0') is [var json, var signature] && s_rsaVerifier is not null)
            try
            {
                good = s_rsaVerifier.VerifyData(
                    Encoding.ASCII.GetBytes(json),
                    Convert.FromBase64String(signature),
                    HashAlgorithmName.SHA256,
                    RSASignaturePadding.Pkcs1
                );
            }
            catch (FormatException) { }
        (good ? RsaVerificationSucceeded : RsaVerificationFailed)?.Invoke();
        return good;
    }

    void OnReachabilityChanged(bool isReachable)
    {
        _isInternetReachable = isReachable;
        if (isReachable)
            Dispatch();
    }

    protected override void OnFrame()
    {
        if (_waitingForRequests > 0 && Time.Now > _timeoutTime)
            FailAll(DataServerRequestError.Unknown, "DataServerClient: Request timeout:" + RequestTimeout);
    }

    /// <summary>Who has a callback stays and is sent again with the next batch.</summary>
    void FailAll(DataServerRequestError error, string message)
    {
        _waitingForRequests = 0;
        foreach (var request in _requests.Values.ToArray())
        {
            request.Reset();
            request.SetError(error, message);
            request.RequestComplete();
        }
        foreach (var canceled in _requests.Where(r => r.Value.IsCanceled).ToArray())
            _requests.Remove(canceled.Key);
    }
}
