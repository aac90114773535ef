using System.Collections;
using System.Globalization;
using Corvel.Analytics.Services;
using Corvel.Authentication;
using Corvel.Configurations.Filtering;
using Corvel.Extensions;
using Corvel.Initialization;
using Corvel.Json;
using Corvel.UserData;

namespace Corvel.Analytics.Amplitude;

/// <summary>What the analytics client can do.</summary>
public interface IAnalyticsClient
{
    bool Logging { set; }
    void Init(string apiKey, string? userId);
    void SetTrackingOptions(IReadOnlyDictionary<string, bool> options);
    void EnableCoppaControl();
    void TrackSessionEvents(bool enabled);
    void SetServerUrl(string url);
    void SetOnceUserProperty(string name, string value);
    void AddUserProperty(string name, object value);
    void AppendUserProperty(string name, object value);
    void SetUserProperties(IReadOnlyDictionary<string, object> properties);
    void LogEvent(string name, IReadOnlyDictionary<string, object>? properties);
}

/// <summary>Writes events into a file of limited size. Nothing about a child leaves the computer, and no user's name is written.</summary>
public sealed class LocalAnalyticsClient : IAnalyticsClient
{
    const long LargestFile = 1 << 20;
    static string FilePath => Path.Combine(Paths.Data, "Analytics", "events.jsonl");

    public bool Logging { private get; set; }

    public void Init(string apiKey, string? userId) { }

    public void SetTrackingOptions(IReadOnlyDictionary<string, bool> options) { }

    public void EnableCoppaControl() { }

    public void TrackSessionEvents(bool enabled) { }

    public void SetServerUrl(string url) { }

    public void SetOnceUserProperty(string name, string value) { }

    public void AddUserProperty(string name, object value) { }

    public void AppendUserProperty(string name, object value) { }

    public void SetUserProperties(IReadOnlyDictionary<string, object> properties) { }

    public void LogEvent(string name, IReadOnlyDictionary<string, object>? properties)
    {
        string line =
            CorvelJson.JSONEncode(
                new Hashtable
                {
                    ["time"] = Time.UnixSeconds,
                    ["event"] = name,
                    ["properties"] = new Hashtable(properties?.ToDictionary() ?? []),
                }
            ) + "\n";
        if (Logging)
            Zizorada.Log("Amplitude", line);
        Task.Run(() => Append(line));
    }

    static readonly Lock writing = new();

    static void Append(string line)
    {
        lock (writing)
        {
            try
            {
                Directory.CreateDirectory(Path.GetDirectoryName(FilePath)!);
                if (new FileInfo(FilePath) is { Exists: true, Length: > LargestFile })
                    File.Move(FilePath, FilePath + ".old", true);
                File.AppendAllText(FilePath, line);
            }
            catch (IOException) { } // a full disk must not hurt the game
        }
    }
}

public sealed class AmplitudeConfiguration : FilterableConfiguration
{
    static readonly string[] s_trackingOptions =
    [
        "disableADID",
        "disableCarrier",
        "disableCity",
        "disableDMA",
        "disableIDFA",
        "disableIPAddress",
        "disableLatLng",
        "disableRegion",
    ];

    public override string Key => "Amplitude";
    public bool Enabled { get; private set; } = true;
    public bool SearchAdAttributesEnabled { get; private set; } = true;
    public string ApiKey { get; private set; } = "";
    public string InternalDevApiKey { get; private set; } = "";
    public bool DebugLogging { get; private set; }
    public bool TrackSessionEvents { get; private set; }
    public bool TelemetryEnabled { get; private set; } = true;
    public bool UseId { get; private set; } = true;
    public IReadOnlyList<string> TelemetryWhitelist { get; private set; } = [];
    public IReadOnlyList<string> TelemetryBlacklist { get; private set; } = [];
    public IReadOnlyDictionary<string, bool> TrackingOptions { get; private set; } = DefaultTrackingOptions();
    public string ServerUrlOverride { get; private set; } = "";

    static Dictionary<string, bool> DefaultTrackingOptions() =>
        s_trackingOptions.ToDictionary(o => o, _ => true, StringComparer.OrdinalIgnoreCase);

    protected override void LoadFromJsonFile(JsonFile document)
    {
        if (document == null || document.Values.Count == 0)
            return;
        var values = document.Values;
        Enabled = values.GetValue("Enabled", true);
        SearchAdAttributesEnabled = values.GetValue("EnableSearchAdsAttributes", true);
        ApiKey = values.GetValue("ApiKey", "") ?? "";
        InternalDevApiKey = values.GetValue("InternalDevApiKey", "") ?? "";
        DebugLogging = values.GetValue("DebugLogging", false);
        TrackSessionEvents = values.GetValue("TrackSession", false);
        TelemetryEnabled = values.GetValue("TelemetryEnabled", true);
        UseId = values.GetValue("UseID", true);
        TelemetryWhitelist = values.GetValue<ArrayList?>("TelemetryWhitelist")?.ToList<string>() ?? [];
        TelemetryBlacklist = values.GetValue<ArrayList?>("TelemetryBlacklist")?.ToList<string>() ?? [];
        ServerUrlOverride = values.GetValue("ServerUrlOverride", "") ?? "";
        var options = DefaultTrackingOptions();
        foreach (DictionaryEntry e in values.GetValue<Hashtable?>("TrackingOptions") ?? [])
            if (e.Key is string { Length: > 0 } name && e.Value is bool flag)
                options[name] = flag;
        TrackingOptions = options;
    }
}

public sealed class AmplitudeTelemetryService : TelemetryService
{
    static readonly Dictionary<string, object> s_userProperties = new(StringComparer.OrdinalIgnoreCase);

    static AmplitudeTelemetryService() => Statics.OnReset(s_userProperties.Clear);

    public override string Name => "Amplitude";

    public override void Initialize(string saveManagerKey)
    {
        if (!IsInitialized)
            base.Initialize(saveManagerKey);
    }

    public override bool CanQueueEvents() => QueuedEvents is not null;

    public override void StartTimedEvent(string eventName, Dictionary<string, string>? parameters) { }

    public override void EndTimedEvent(string eventName, Dictionary<string, string>? parameters) { }

    public override void SetUserProperty(string key, string? value)
    {
        if (!string.IsNullOrEmpty(key) && value is not null)
            s_userProperties[key] = value;
    }

    public override void RemoveUserProperty(string key)
    {
        if (!string.IsNullOrEmpty(key))
            s_userProperties.Remove(key);
    }

    public override void AddUserProperty(string key, Dictionary<string, string> parameters) =>
        AmplitudeWrapper.Client.AddUserProperty(key, parameters.ToObjValue());

    public override void AppendUserProperty(string key, Dictionary<string, string> parameters) =>
        AmplitudeWrapper.Client.AppendUserProperty(key, parameters.ToObjValue());

    public override void UpdateUserProperties()
    {
        if (AmplitudeWrapper.Initialized)
            AmplitudeWrapper.Client.SetUserProperties(new Dictionary<string, object>(s_userProperties));
    }

    public override bool CanLogEvent(string eventName) => IsEventAllowed(eventName) && !IsEventBlocked(eventName);

    public static bool IsEventAllowed(string eventName) => IsEventListed(eventName, AmplitudeWrapper.Configuration.TelemetryWhitelist);

    public static bool IsEventBlocked(string eventName) => IsEventListed(eventName, AmplitudeWrapper.Configuration.TelemetryBlacklist);

    public override void LogEvent(string eventName, Dictionary<string, string>? parameters)
    {
        UpdateUserProperties();
        AmplitudeWrapper.LogEvent(eventName, parameters);
    }
}

public static class AmplitudeExtension
{
    public static Dictionary<string, object> ToObjValue(this Dictionary<string, string> map) =>
        map.ToDictionary(p => p.Key, p => (object)p.Value);
}

/// <summary>Starts the analytics client as soon as its configuration has been read.</summary>
public static class AmplitudeWrapper
{
    static AmplitudeConfiguration? s_configuration;
    static AmplitudeTelemetryService? s_service;

    static AmplitudeWrapper() =>
        Statics.OnReset(() =>
        {
            s_configuration = null;
            s_service = null;
            Initialized = false;
            Client = new LocalAnalyticsClient();
        });

    public static IAnalyticsClient Client { get; set; } = new LocalAnalyticsClient();
    public static bool Initialized { get; private set; }
    public static bool IsSearchAdAttributesEnabled => Configuration.SearchAdAttributesEnabled;
    public static AmplitudeConfiguration Configuration
    {
        get
        {
            Load();
            return s_configuration!;
        }
    }

    public static void Load()
    {
        if (s_configuration != null)
            return;
        s_configuration = DataAsset.Create<AmplitudeConfiguration>();
        TelemetryServiceManager.Add(s_service = new AmplitudeTelemetryService());
        s_configuration.Updated += InitializeSDK;
        s_configuration.ServerResponseReceived += InitializeSDK;
        s_configuration.Load();
    }

    public static void InitializeSDK(Corvel.Configurations.DynamicConfiguration configuration)
    {
        if (configuration is not AmplitudeConfiguration { Enabled: true } own || s_service is null)
            return;
        s_service.IsEnabled = own.TelemetryEnabled;
        if (Initialized)
            return;
        Initialized = true;
        string key = CoreServices.Get<IAuthenticationService>() is { IsAuthenticated: true } ? own.InternalDevApiKey : own.ApiKey;
        Client.SetTrackingOptions(own.TrackingOptions);
        Client.EnableCoppaControl();
        Client.TrackSessionEvents(own.TrackSessionEvents);
        Client.Init(key, own.UseId ? CorvelUserData.Instance.PrivateId : null);
        Client.SetServerUrl(own.ServerUrlOverride);
        Client.Logging = own.DebugLogging;
        Client.SetOnceUserProperty("INSTALL_DATE", Time.UtcNow.ToString("yyyy-MM-dd", CultureInfo.InvariantCulture));
        Client.AddUserProperty("TOTAL_NB_SESSIONS", 1);
        s_service.UpdateUserProperties();
        s_service.LogInitEvents();
    }

    public static void LogEvent(string eventName, Dictionary<string, string>? eventProperties)
    {
        if (Initialized)
            Client.LogEvent(eventName, eventProperties is { Count: > 0 } ? eventProperties.ToObjValue() : null);
    }
}

public sealed class AmplitudeSettings : ModuleSettings
{
    [Authored]
    public bool IsSearchAdAttributionEnabled { get; private set; } = true;
}

public sealed class AmplitudeInitializer : ModuleInitializer<AmplitudeSettings>
{
    public override bool IsModuleInitialized => AmplitudeWrapper.Initialized;

    protected override void InitializeModule()
    {
        AmplitudeWrapper.Load();
        if (Settings is { IsSearchAdAttributionEnabled: true })
            SearchAdAttributionDetailsListener.PrewarmInstance();
        Succeed();
    }
}

/// <summary>Hands on the token by which a shop tells which advertisement led here.</summary>
public sealed class SearchAdAttributionDetailsListener : SingletonComponent<SearchAdAttributionDetailsListener>
{
    [Callable]
    public void AttributionTokenReceived(string token) => CorvelTelemetry.AttributionTokenReceived(token);
}
