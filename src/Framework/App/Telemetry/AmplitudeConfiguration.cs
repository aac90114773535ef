using System.Collections;
using Corvel.Configurations.Filtering;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.Analytics.Amplitude;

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
        var own = values.GetValue<Hashtable?>("TrackingOptions") ?? [];
        foreach (string name in own.Keys)
            if (name.Length > 0 && own.TryGetValue(name, out bool flag))
                options[name] = flag;
        TrackingOptions = options;
    }
}
