using Corvel.Configurations.Filtering;
using Corvel.Json;

namespace Corvel.Saving.Cloud;

/// <summary>Whether and where saved values are mirrored.</summary>
public sealed class CloudConfiguration : FilterableConfiguration
{
    public const string ConfigFilename = "CloudSaving";

    public static class Keys
    {
        public const string Enabled = "Enabled";
        public const string DistributeNewIDs = "DistributeNewIDs";
        public const string BatchTime = "BatchTime";
        public const string BatchLimit = "BatchLimit";
        public const string Url = "Url";
        public const string StagingUrl = "StagingUrl";
        public const string AccountTable = "AccountTable";
        public const string DebugLogging = "DebugLogging";
    }

    public static class Defaults
    {
        public const bool Enabled = false;
        public const bool DistributeNewIDs = false;
        public const float BatchTime = 30;
        public const int BatchLimit = 5;
        public const string Url = "https://account.invalid/live/login"; // the host is a setting
        public const string StagingUrl = "https://account.invalid/staging/framework";
        public const string AccountTable = "CorvelAccountIDs";
        public const bool DebugLogging = false;
    }

    string _targetStagingUrl = Defaults.StagingUrl;
    string _targetUrl = Defaults.Url;

    public override string Key => ConfigFilename;
    protected internal override bool IsCacheEnabled => false;

    public bool Enabled { get; private set; } = Defaults.Enabled;
    public bool DistributeNewIDs { get; private set; } = Defaults.DistributeNewIDs;

    /// <summary>Seconds between two uploads.</summary>
    public float BatchTime { get; private set; } = Defaults.BatchTime;

    /// <summary>So many changes do not wait for the time.</summary>
    public int BatchLimit { get; private set; } = Defaults.BatchLimit;
    public string TargetUrl => BuildInfo.IsDevelopmentBuild ? _targetStagingUrl : _targetUrl;
    public string AccountTable { get; private set; } = Defaults.AccountTable;
    public bool DebugLogging { get; private set; } = Defaults.DebugLogging;

    protected override void LoadFromJsonFile(JsonFile jsonFile)
    {
        if (jsonFile == null || jsonFile.Values is null)
            return;
        Enabled = jsonFile.GetBoolValue(Keys.Enabled, Defaults.Enabled);
        DistributeNewIDs = jsonFile.GetBoolValue(Keys.DistributeNewIDs, Defaults.DistributeNewIDs);
        BatchTime = jsonFile.GetFloatValue(Keys.BatchTime, Defaults.BatchTime);
        BatchLimit = jsonFile.GetIntValue(Keys.BatchLimit, Defaults.BatchLimit);
        _targetUrl = jsonFile.GetStringValue(Keys.Url, Defaults.Url) ?? "";
        _targetStagingUrl = jsonFile.GetStringValue(Keys.StagingUrl, Defaults.StagingUrl) ?? "";
        AccountTable = jsonFile.GetStringValue(Keys.AccountTable, Defaults.AccountTable) ?? "";
        DebugLogging = jsonFile.GetBoolValue(Keys.DebugLogging, Defaults.DebugLogging);
    }
}
