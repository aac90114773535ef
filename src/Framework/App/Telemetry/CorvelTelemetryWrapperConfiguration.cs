using System.Collections;
using Corvel.Configurations.Filtering;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.Analytics.Configurations;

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
