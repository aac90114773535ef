using System.Globalization;
using Corvel.Analytics.Services;
using Corvel.Authentication;
using Corvel.UserData;

namespace Corvel.Analytics.Amplitude;

/// <summary>Starts the analytics client as soon as its configuration has been read.</summary>
public static class AmplitudeWrapper
{
    static AmplitudeConfiguration? s_configuration;
    static AmplitudeTelemetryService? s_service;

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
