using System.Collections;
using Corvel.Analytics.Events;
using Corvel.Analytics.Services.Properties;
using Corvel.Saving;
using Corvel.Saving.Analytics;

namespace Corvel.Analytics.Services.Properties
{
    /// <summary>Facts about the player's installation: fixed ones, and ones that are worked out whenever they are read.</summary>
    public sealed class UserProperties
    {
        readonly Dictionary<string, Func<string>> _dynamicProperties = [];
        readonly Dictionary<string, string> _staticProperties = [];

        public Dictionary<string, string> KeyValuePairs => GetUserProperties();

        public void Set(string key, string? value)
        {
            if (!string.IsNullOrEmpty(key))
                _staticProperties[key] = value ?? "null";
        }

        public void Set(string key, Func<string>? value)
        {
            if (!string.IsNullOrEmpty(key))
                _dynamicProperties[key] = value ?? (() => "null");
        }

        public string? Get(string key) =>
            string.IsNullOrEmpty(key) ? null
            : _staticProperties.TryGetValue(key, out string? value) ? value
            : _dynamicProperties.GetValueOrDefault(key)?.Invoke();

        public void Remove(string key)
        {
            if (string.IsNullOrEmpty(key))
                return;
            _dynamicProperties.Remove(key);
            _staticProperties.Remove(key);
        }

        public Dictionary<string, string> GetUserProperties()
        {
            Dictionary<string, string> all = [];
            foreach (var (key, value) in _dynamicProperties)
                all[key] = value();
            foreach (var (key, value) in _staticProperties)
                all[key] = value;
            return all;
        }

        public void ClearDynamic() => _dynamicProperties.Clear();

        public void ClearStatic() => _staticProperties.Clear();

        public void ClearAll()
        {
            ClearDynamic();
            ClearStatic();
        }

        public override string ToString() =>
            $"UserProperties {{m_Properties=\"{string.Concat(GetUserProperties().Select(p => $"{p.Key}: '{p.Value}', ")).Trim(',', ' ')}\"}}";
    }
}

namespace Corvel.Analytics.Services
{
    /// <summary>A place that events go to. It keeps the first ones until it is ready.</summary>
    public abstract class TelemetryService
    {
        const int QueueLimit = 20;
        Queue<QueuedEvent>? _queuedEvents = new();

        public bool Enabled { get; private set; } = true;
        public bool IsEnabled
        {
            get => Enabled;
            set => SetEnabled(value);
        }
        public bool IsInitialized { get; private set; }
        public string SaveManagerKey { get; private set; } = "";
        public Queue<QueuedEvent>? QueuedEvents => _queuedEvents;

        public abstract string Name { get; }

        public virtual void Initialize(string saveManagerKey)
        {
            SetUserProperty("PLATFORM", "Google");
            SetUserProperty("APP_VERSION", App.Version);
            if (!IsInitialized)
            {
                SaveManagerKey = saveManagerKey + Name;
                IsInitialized = true;
            }
            SetEnabled(Enabled);
            TelemetryServiceManager.UpdateFirstLaunch();
        }

        /// <summary>Callers use their maps again, so the queue keeps a copy.</summary>
        public virtual void QueueEvent(string eventName, Dictionary<string, string>? parameters)
        {
            if (_queuedEvents is { Count: <= QueueLimit } queue)
                queue.Enqueue(new(eventName, parameters is null ? null : new(parameters, parameters.Comparer)));
        }

        public virtual void LogInitEvents()
        {
            SaveManagerTelemetry.EventQueued -= OnSaveManagerEventQueued;
            SaveManagerTelemetry.EventQueued += OnSaveManagerEventQueued;
            LogPendingEventAndFlush();
            Flush(SaveManagerTelemetry.QueuedEvents);
        }

        public void LogPendingEventAndFlush()
        {
            foreach (var (name, parameters) in _queuedEvents ?? [])
                if (Enabled && CanLogEvent(name))
                    LogEvent(name, parameters);
            _queuedEvents = null;
        }

        static void OnSaveManagerEventQueued() => Flush(SaveManagerTelemetry.QueuedEvents);

        public static void Flush(Queue<Saving.Analytics.TelemetryEvent> events)
        {
            ArgumentNullException.ThrowIfNull(events);
            while (events.TryDequeue(out var next))
                if (next is not null)
                    CorvelTelemetry.LogEvent(next.Name, next.Parameters, next.IsWhitelistIgnored);
        }

        public static bool IsEventListed(string eventName, IReadOnlyCollection<string>? eventList) =>
            eventList?.Contains(eventName) ?? false;

        public abstract bool CanQueueEvents();
        public abstract void EndTimedEvent(string eventName, Dictionary<string, string>? parameters);
        public abstract void RemoveUserProperty(string key);
        public abstract void SetUserProperty(string key, string? value);
        public abstract void AddUserProperty(string key, Dictionary<string, string> parameters);
        public abstract void AppendUserProperty(string key, Dictionary<string, string> parameters);
        public abstract void StartTimedEvent(string eventName, Dictionary<string, string>? parameters);
        public abstract void UpdateUserProperties();
        public abstract bool CanLogEvent(string eventName);
        public abstract void LogEvent(string eventName, Dictionary<string, string>? parameters);

        public virtual void SetEnabled(bool isEnabled) => Enabled = isEnabled;
    }

    /// <summary>All back-ends, those that take events, and the facts that all of them share.</summary>
    public static class TelemetryServiceManager
    {
        const string Suffix = "TelemetryService";
        const string SaveManagerKey = "CorvelTelemetryWrapper";
        static readonly Dictionary<string, TelemetryService> s_services = [];
        static readonly List<TelemetryService> s_activeServices = [];
        static readonly List<string> s_activeServiceNames = [];
        static readonly UserProperties s_currentUserProperties = new();
        static bool s_useAllServices = true;
        static bool s_isFirstLaunchUpdated;

        static TelemetryServiceManager() =>
            Statics.OnReset(() =>
            {
                s_services.Clear();
                s_activeServices.Clear();
                s_activeServiceNames.Clear();
                s_currentUserProperties.ClearAll();
                s_useAllServices = true;
                s_isFirstLaunchUpdated = false;
                ServiceAdded = null;
            });

        public static event Action<TelemetryService>? ServiceAdded;
        public static IReadOnlyList<TelemetryService> ListOfServices => s_activeServices;
        public static Dictionary<string, string> UserProperties => s_currentUserProperties.GetUserProperties();

        public static void Add<T>(T service)
            where T : TelemetryService
        {
            service.Initialize(SaveManagerKey);
            string name = typeof(T).FullName!;
            s_services[name] = service;
            if (s_useAllServices)
            {
                s_activeServices.Add(service);
                s_activeServiceNames.Add(name);
            }
            else if (s_activeServiceNames.Exists(name.EndsWith) && !s_activeServices.Contains(service))
                s_activeServices.Add(service);
            SetServiceUserProperties(service, s_currentUserProperties);
            ServiceAdded?.Invoke(service);
        }

        public static T? GetService<T>()
            where T : TelemetryService => s_services.GetValueOrDefault(typeof(T).FullName!) as T;

        public static void DestroyService<T>()
            where T : TelemetryService => s_services.Remove(typeof(T).FullName!);

        /// <summary>The first run stays the first until it ends, however many back-ends start in it.</summary>
        internal static void UpdateFirstLaunch()
        {
            if (s_isFirstLaunchUpdated || SaveManager.IsInstanceNull || !SaveManager.Instance.IsFirstLaunch)
                return;
            s_isFirstLaunchUpdated = true;
            SaveManager.Instance.Save(
                SaveManagerTelemetry.FirstLaunchEvent,
                !SaveManager.Instance.ContainsKey(SaveManagerTelemetry.FirstLaunchEvent)
            );
        }

        public static void UpdateActiveServices(IList names, bool useAllServices)
        {
            s_activeServices.Clear();
            s_activeServiceNames.Clear();
            s_useAllServices = useAllServices;
            if (useAllServices)
            {
                s_activeServiceNames.AddRange(s_services.Keys);
                s_activeServices.AddRange(s_services.Values);
                return;
            }
            foreach (object? entry in names)
            {
                string name = entry?.ToString() ?? "";
                if (!name.EndsWith(Suffix, StringComparison.Ordinal))
                    name += Suffix;
                s_activeServiceNames.Add(name);
                foreach (var (key, service) in s_services)
                    if (key.EndsWith(name, StringComparison.Ordinal) && !s_activeServices.Contains(service))
                        s_activeServices.Add(service);
            }
        }

        public static void StartTimedEvent(string eventName, Dictionary<string, string>? parameters)
        {
            foreach (var service in s_services.Values)
                service.StartTimedEvent(eventName, parameters);
        }

        public static void EndTimedEvent(string eventName, Dictionary<string, string>? parameters)
        {
            foreach (var service in s_services.Values)
                service.EndTimedEvent(eventName, parameters);
        }

        public static void SetUserProperty(string key, string? value)
        {
            s_currentUserProperties.Set(key.ToUpperInvariant(), value);
            UpdateUserProperties();
        }

        public static void SetUserProperty(string key, Func<string>? value)
        {
            s_currentUserProperties.Set(key.ToUpperInvariant(), value);
            UpdateUserProperties();
        }

        public static void SetUserProperties(Hashtable properties)
        {
            foreach (DictionaryEntry e in properties)
                if (e.Value is not null)
                    s_currentUserProperties.Set(((string)e.Key).ToUpperInvariant(), e.Value.ToString());
            UpdateUserProperties();
        }

        public static string? GetUserProperty(string key) => s_currentUserProperties.Get(key.ToUpperInvariant());

        public static void RemoveUserProperty(string key)
        {
            key = key.ToUpperInvariant();
            s_currentUserProperties.Remove(key);
            foreach (var service in s_services.Values)
                service.RemoveUserProperty(key);
        }

        public static void AddUserProperty(string key, Dictionary<string, string> parameters)
        {
            foreach (var service in s_activeServices)
                service.AddUserProperty(key, parameters);
        }

        public static void AppendUserProperty(string key, Dictionary<string, string> parameters)
        {
            foreach (var service in s_activeServices)
                service.AppendUserProperty(key, parameters);
        }

        public static void UpdateUserProperties()
        {
            foreach (var service in s_services.Values)
            {
                SetServiceUserProperties(service, s_currentUserProperties);
                service.UpdateUserProperties();
            }
        }

        public static void SetServiceUserProperties(TelemetryService? service, UserProperties? properties)
        {
            if (service is null || properties is null)
                return;
            foreach (var (key, value) in properties.GetUserProperties())
                service.SetUserProperty(key.ToUpperInvariant(), value);
        }
    }

    public interface IEventService
    {
        T Create<T>()
            where T : class, IEvent, new();
        T Get<T>()
            where T : class, IEvent, new();
        void LogEvent<T>()
            where T : class, IEvent, new();
        void LogEventWithDelay<T>(float duration)
            where T : class, IEvent, new();
    }

    /// <summary>Keeps one event of each kind while it is being put together.</summary>
    public class EventService : IEventService
    {
        static readonly Dictionary<Type, IEvent> _events = [];

        static EventService() => Statics.OnReset(_events.Clear);

        static T? GetEvent<T>()
            where T : class, IEvent => _events.GetValueOrDefault(typeof(T)) as T;

        public virtual T Create<T>()
            where T : class, IEvent, new()
        {
            if (GetEvent<T>() is { } known)
                return known;
            var made = new T();
            made.Create();
            _events[typeof(T)] = made;
            return made;
        }

        public virtual T Get<T>()
            where T : class, IEvent, new() => Create<T>();

        public virtual void LogEvent<T>()
            where T : class, IEvent, new()
        {
            if (GetEvent<T>() is not { } e)
                return;
            e.Build();
            CorvelTelemetry.LogEvent(e.TelemetryEvent!, false);
            e.Dispose();
            _events.Remove(typeof(T));
        }

        public virtual void LogEventWithDelay<T>(float duration)
            where T : class, IEvent, new()
        {
            if (GetEvent<T>() is not { } e)
                return;
            e.DelayComplete += LogEvent<T>;
            e.DelayBy(duration);
        }
    }
}

namespace Corvel.Analytics.Events
{
    public interface IEvent : IDisposable
    {
        TelemetryEvent? TelemetryEvent { get; }
        void Create();
        void AddProperty(string key, string value);
        void DelayBy(float duration);
        void Build();
        event Action? DelayComplete;
    }

    public abstract class Event : IEvent
    {
        AutoTimer? _timer;
        public virtual event Action? DelayComplete;
        public virtual TelemetryEvent? TelemetryEvent { get; private set; }
        public virtual string EventName => "";

        public virtual void Create()
        {
            if (string.IsNullOrEmpty(EventName))
                throw new InvalidOperationException("EventName cannot be null or empty");
            TelemetryEvent ??= new TelemetryEvent(EventName);
        }

        public virtual void AddProperty(string key, string value) => TelemetryEvent?.AddParameter(key, value);

        public virtual void DelayBy(float duration)
        {
            _timer?.Dispose();
            _timer = new AutoTimer(duration);
            _timer.Completed += OnCompleted;
            _timer.Start();
        }

        void OnCompleted(Corvel.Timing.ITimer timer) => DelayComplete?.Invoke();

        public virtual void Build() { }

        public virtual void Dispose()
        {
            _timer?.Dispose();
            _timer = null;
            DelayComplete = null;
            GC.SuppressFinalize(this);
        }
    }
}

namespace Corvel.Analytics.Configurations
{
    using Corvel.Configurations.Analytics;
    using Corvel.Configurations.Filtering;
    using Corvel.Extensions;
    using Corvel.Initialization;
    using Corvel.Json;

    /// <summary>Configurations tell here which source they were read from.</summary>
    public sealed class ConfigurationsUserProperties : IUserProperties
    {
        public string this[string name]
        {
            set => CorvelTelemetry.SetUserProperty(name, value);
        }
    }

    public sealed class CorvelTelemetryWrapperConfiguration : FilterableConfiguration
    {
        static readonly List<string> s_defaultPackages =
        [
            "com.corvel.age-gates",
            "com.corvel.analytics.amplitude",
            "com.amplitude.sdk",
            "com.corvel.settings",
            "com.corvel.analytics",
            "com.corvel.ab-testing",
            "com.corvel.corvelnetwork",
            "com.corvel.configurations",
            "com.corvel.ratings",
        ];

        public override string Key => "Telemetry";
        public bool IsConsoleEnabled { get; private set; }
        public bool IsEventNameCollectionEnabled { get; set; }
        public bool IsServiceDebuggingEnabled { get; private set; }
        public bool IsServiceLoggingEnabled { get; private set; }
        public string AppNameLocalizationKey { get; private set; } = "APP_TITLE";
        public string EmailRecipient { get; private set; } = "";
        public int TimerCutoff { get; private set; } = 5184000;
        public IList ListOfServices { get; private set; } = new ArrayList();
        public List<string> PackagesUserProperties { get; private set; } = s_defaultPackages;

        protected override void LoadFromJsonFile(JsonFile document)
        {
            if (document == null)
                return;
            IsConsoleEnabled = document.GetBoolValue("ShowConsoleWindow");
            IsServiceDebuggingEnabled = document.GetBoolValue("EnableServiceDebug");
            IsServiceLoggingEnabled = document.GetBoolValue("EnableServiceLogging");
            AppNameLocalizationKey = document.GetStringValue("AppTitleLocalizationKey", "APP_TITLE") ?? "APP_TITLE";
            EmailRecipient = document.GetStringValue("EmailRecipient") ?? "";
            TimerCutoff = document.GetIntValue("TimerCutoff", 5184000);
            if (document.Values.Count > 0)
            {
                ListOfServices = document.Values.GetValue<ArrayList>("ListOfServices", []) ?? [];
                Services.TelemetryServiceManager.UpdateActiveServices(ListOfServices, !document.ContainsKey("ListOfServices"));
            }
            if (document.Values.GetValue<ArrayList?>("ModulesUserProperties") is { } more)
                PackagesUserProperties = [.. s_defaultPackages, .. more.Cast<object?>().Select(m => m?.ToString() ?? "")];
            IsEventNameCollectionEnabled = false;
        }
    }
}

namespace Corvel.Analytics.Initialization
{
    using Corvel.Analytics.Configurations;
    using Corvel.Configurations;
    using Corvel.Initialization;

    public sealed class AnalyticsSettings : ModuleSettings
    {
        [Authored]
        public bool IsSearchAdAttributionEnabled { get; private set; } = true;

        [Authored]
        string _telemetryConsolePath = "Prefabs/TelemetryConsole";
        public string TelemetryConsolePath => _telemetryConsolePath;
    }

    public sealed class AnalyticsInitializer : ModuleInitializer<AnalyticsSettings>
    {
        public override bool IsModuleInitialized => true;

        protected override void InitializeModule()
        {
            DynamicConfiguration.UserProperties = new ConfigurationsUserProperties();
            CorvelTelemetry.Initialize();
            Succeed();
        }
    }
}

namespace Corvel.Analytics.Debugging
{
    /// <summary>Buttons to try out contexts.</summary>
    public sealed class GuiTelemetryTest : Component
    {
        bool _enableTelemetry = true;

        protected override void OnDebugGui()
        {
            int row = 0;
            if (Button($"Telemetry Enabled: {_enableTelemetry}"))
                _enableTelemetry = !_enableTelemetry;
            if (Button("Start Context"))
            {
                string name = $"Corvel Telemetry Test{Random.Range(0, 10000)}";
                CorvelTelemetry.StartContext(new TelemetryContext(name, true));
                if (_enableTelemetry)
                    CorvelTelemetry.LogEvent(name);
            }
            if (Button("Add Carrot event"))
                Add("Carrot", "CarrotName", "Radish");
            if (Button("Add Yuzette event"))
                Add("Yuzette", "YuzetteName", "Yuzette");
            if (Button("End Context"))
                CorvelTelemetry.EndContext();
            if (Button("Clear Context"))
                CorvelTelemetry.ClearContext();
            if (Button("Get full Context"))
                Log.Info("Full Context = " + CorvelTelemetry.GetFullContext());
            if (Button("UI Button"))
                CorvelTelemetry.LogEvent("GO_TO_MAIN_MENU", new() { ["Full Context"] = CorvelTelemetry.GetFullContext() });

            bool Button(string text) => DebugGui.Button(new Area(10, Window.Height - 60 - row++ * 60, 320, 50), text);
        }

        static void Add(string name, string parameter, string value)
        {
            var e = new TelemetryEvent(name);
            e.AddParameter(parameter, $"{value}{Random.Range(0, 10000)}");
            CorvelTelemetry.GetCurrentContext()?.AddEvent(e);
        }
    }
}
