using System.Collections;
using Corvel.Analytics.Configurations;
using Corvel.Analytics.GooglePlay;
using Corvel.Analytics.Services;
using Corvel.Configurations;
using Corvel.Json;
using Corvel.Localization.Services;
using Corvel.Networking;
using Corvel.Projects;
using Corvel.Saving;

namespace Corvel.Analytics;

public readonly record struct QueuedEvent(string EventName, Dictionary<string, string>? Parameters);

public interface IEventHandler
{
    void OnEventLogged(string name, Dictionary<string, string>? parameters, bool isWhitelisted);
}

public interface ISavedEventHandler
{
    void OnEventLoaded(string name, Dictionary<string, string>? parameters, bool isWhitelisted);
}

public interface ITimedEventHandler
{
    void OnTimedEventEnded(string name, Dictionary<string, string>? parameters, bool isWhitelisted);
    void OnTimedEventStarted(string name, Dictionary<string, string>? parameters, bool isWhitelisted);
}

public interface IUserPropertyHandler
{
    void OnUserPropertyUpdated(string name, string? value);
    void OnUserPropertyUpdated(string name, Dictionary<string, string> parameters);
}

/// <summary>Where the whole app tells what happened. It hands events on to the back-ends; nothing leaves the computer unless one of them sends it.</summary>
public static class CorvelTelemetry
{
    static readonly HashSet<IEventHandler> s_eventHandlers = [];
    static readonly HashSet<ISavedEventHandler> s_savedEventHandlers = [];
    static readonly HashSet<ITimedEventHandler> s_timedEventHandlers = [];
    static readonly HashSet<IUserPropertyHandler> s_userPropertyHandlers = [];
    static readonly Stack<TelemetryContext> s_contexts = new();
    static CorvelTelemetryWrapperConfiguration? s_configuration;
    static Action<string>? s_onAttributionTokenReceived;
    static bool s_isInitialized;

    public static event Action<string> OnAttributionTokenReceived
    {
        add => Once.Add(ref s_onAttributionTokenReceived, value);
        remove => s_onAttributionTokenReceived -= value;
    }

    public static Hashtable TelemetryEventNames { get; private set; } = [];
    public static CorvelTelemetryWrapperConfiguration Configuration
    {
        get
        {
            if (s_configuration != null)
                return s_configuration;
            s_configuration = DataAsset.Create<CorvelTelemetryWrapperConfiguration>();
            s_configuration.Load();
            return s_configuration;
        }
    }
    public static string? AppName => CoreServices.Get<ILocalizationService>()?.GetText(Configuration.AppNameLocalizationKey);
    public static string EmailRecipient => Configuration.EmailRecipient;
    public static bool IsConsoleEnabled => Configuration.IsConsoleEnabled;
    public static int TimerCutoffThreshold => s_configuration == null ? int.MaxValue : s_configuration.TimerCutoff;

    public static string GetTelemetryEventsFilePath() => Path.Combine(Paths.Data, "TelemetryEvents.json");

    public static int GetTotalEventCounts() => TelemetryEventNames.Count;

    public static void Initialize()
    {
        if (!s_isInitialized)
        {
            s_isInitialized = true;
            CoreServices.Set<IEventService>(new EventService());
            DataServerClient.LocaleUpdated += ReportLocale;
            DataServerClient.RsaVerificationSucceeded += () => SetUserProperty("DATA_SERVER_RSA_VERIFICATION", "succeeded");
            DataServerClient.RsaVerificationFailed += () => SetUserProperty("DATA_SERVER_RSA_VERIFICATION", "failed");
            ReportLocale(DataServerClient.Locale);
            CoreServices.Get<ILocalizationService>()?.LocaleUpdated += _ => UpdateUserProperties();
            Configuration.Updated += _ => Initialize();
            LoadSavedNames();
            new GooglePlayTelemetry().LogInstallReferrerDetails();
            SetUserProperty("ICLOUD_ENABLED", SaveManager.Instance.IsCloudEnabled.ToString());
        }
        ReportPackages();
    }

    static void ReportLocale(DataServerClientLocale locale)
    {
        SetUserProperty("DATA_SERVER_COUNTRY", locale.GetCountryCode());
        SetUserProperty("DATA_SERVER_REGION", locale.GetRegionCode());
    }

    static void ReportPackages()
    {
        if (ProjectMetadata.Instance is not { } metadata)
            return;
        foreach (string? name in Configuration.PackagesUserProperties)
        {
            if (string.IsNullOrEmpty(name) || metadata.GetModuleMetadata(name) is not { } module)
                continue;
            string sdk = module.SdkVersion?.ToString() ?? "";
            string value = (sdk.Length > 0 ? sdk + "_" : "") + module.Version?.ToString();
            if (value.Length > 0 && module.Name.Length > 0)
                SetUserProperty("PACKAGE_" + module.Name, value);
        }
    }

    static void LoadSavedNames()
    {
        string path = GetTelemetryEventsFilePath();
        if (!File.Exists(path) || CorvelJson.JSONDecode(File.ReadAllText(path)) is not Hashtable names)
            return;
        TelemetryEventNames = names;
        foreach (string name in names.Keys)
            Tell(s_savedEventHandlers, handler => handler.OnEventLoaded(name, null, true));
    }

    /// <summary>Buttons and screens tell what they do: a listener that fails must not keep them from doing it.</summary>
    internal static void Tell<T>(IEnumerable<T> listeners, Action<T> tell)
    {
        foreach (var listener in listeners.ToArray())
            tell.InvokeEach(listener);
    }

    static void Collect(string eventName, bool ignoreWhitelist)
    {
        if (!Configuration.IsEventNameCollectionEnabled)
            return;
        TelemetryEventNames[eventName] = ignoreWhitelist ? 1 : 0;
        SafeFile.TryWrite(GetTelemetryEventsFilePath(), CorvelJson.JSONEncode(TelemetryEventNames, true) ?? "{}");
    }

    public static void LogEvent(TelemetryEvent telemetryEvent, bool ignoreWhitelist = false) =>
        LogEvent(telemetryEvent.EventName, telemetryEvent.GetParameters(), ignoreWhitelist);

    public static void LogEvent(string eventName, Dictionary<string, string>? parameters = null, bool ignoreWhitelist = false)
    {
        Collect(eventName, ignoreWhitelist);
        if (eventName.Contains(".."))
            eventName = string.Join('.', eventName.Split('.').Select(part => part.Length == 0 ? "UNKNOWN" : part));
        Tell(TelemetryServiceManager.ListOfServices, service =>
        {
            if (!service.IsEnabled || (service.CanQueueEvents() && CorvelInternetReachability.Instance.IsInternetReachable))
                service.QueueEvent(eventName, parameters);
            else if (service.CanLogEvent(eventName))
                service.LogEvent(eventName, parameters);
        });
        Tell(s_eventHandlers, handler => handler.OnEventLogged(eventName, parameters, true));
    }

    public static void LogDebug(string typeName, Dictionary<string, string>? parameters = null)
    {
        parameters ??= new(StringComparer.OrdinalIgnoreCase);
        if (!parameters.Keys.Contains("TYPE", StringComparer.OrdinalIgnoreCase))
            parameters["TYPE"] = typeName;
        LogEvent("DEBUG", parameters, true);
    }

    public static void StartTimedEvent(string eventName, Dictionary<string, string>? parameters = null, bool ignoreWhitelist = false)
    {
        Collect(eventName, ignoreWhitelist);
        TelemetryServiceManager.StartTimedEvent(eventName, parameters);
        Tell(s_timedEventHandlers, handler => handler.OnTimedEventStarted(eventName, parameters, true));
    }

    public static void EndTimedEvent(string eventName, Dictionary<string, string>? parameters = null, bool ignoreWhitelist = false)
    {
        Collect(eventName, ignoreWhitelist);
        TelemetryServiceManager.EndTimedEvent(eventName, parameters);
        Tell(s_timedEventHandlers, handler => handler.OnTimedEventEnded(eventName, parameters, true));
    }

    public static void StartContext(TelemetryContext context) => s_contexts.Push(context);

    public static void EndContext()
    {
        if (!s_contexts.TryPeek(out var context))
            return;
        context.LogEvents();
        s_contexts.Pop();
    }

    public static void ClearContext() => s_contexts.Clear();

    public static TelemetryContext? GetCurrentContext()
    {
        if (s_contexts.TryPeek(out var context))
            return context;
        Log.Error("There is no context on the stack");
        return null;
    }

    public static string GetFullContext() => string.Concat(s_contexts.Reverse().Select(c => c.ContextName + "."));

    public static void SetUserProperty(string key, string? value)
    {
        TelemetryServiceManager.SetUserProperty(key, value);
        Tell(s_userPropertyHandlers, handler => handler.OnUserPropertyUpdated(key, value));
    }

    public static void SetUserProperty(string key, Func<string> value)
    {
        TelemetryServiceManager.SetUserProperty(key, value);
        Tell(s_userPropertyHandlers, handler => handler.OnUserPropertyUpdated(key, value()));
    }

    public static void SetUserProperties(Hashtable properties)
    {
        TelemetryServiceManager.SetUserProperties(properties);
        foreach (DictionaryEntry e in properties)
            if (e.Value is not null)
                Tell(s_userPropertyHandlers, handler => handler.OnUserPropertyUpdated(e.Key.ToString()!, e.Value.ToString()));
    }

    public static void AddUserProperty(string key, Dictionary<string, string> parameters)
    {
        TelemetryServiceManager.AddUserProperty(key, parameters);
        Tell(s_userPropertyHandlers, handler => handler.OnUserPropertyUpdated(key, parameters));
    }

    public static void AppendUserProperty(string key, Dictionary<string, string> parameters)
    {
        TelemetryServiceManager.AppendUserProperty(key, parameters);
        Tell(s_userPropertyHandlers, handler => handler.OnUserPropertyUpdated(key, parameters));
    }

    public static void UpdateUserProperties() => TelemetryServiceManager.UpdateUserProperties();

    public static void AttributionTokenReceived(string token) => s_onAttributionTokenReceived?.Invoke(token);

    public static void AddEventHandler(IEventHandler handler) =>
        s_eventHandlers.Add(handler ?? throw new ArgumentNullException(nameof(handler)));

    public static void AddSavedEventHandler(ISavedEventHandler handler) =>
        s_savedEventHandlers.Add(handler ?? throw new ArgumentNullException(nameof(handler)));

    public static void AddTimedEventHandler(ITimedEventHandler handler) =>
        s_timedEventHandlers.Add(handler ?? throw new ArgumentNullException(nameof(handler)));

    public static void AddUserPropertyHandler(IUserPropertyHandler handler) =>
        s_userPropertyHandlers.Add(handler ?? throw new ArgumentNullException(nameof(handler)));
}
