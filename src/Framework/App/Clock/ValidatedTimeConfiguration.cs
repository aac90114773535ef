/*
 * Reads the refresh interval, server name and error margin that ValidatedTime uses from JSON, with
 * a default for each. A null file leaves the present values alone.
 */
using System.Collections;
using Corvel.Configurations.Filtering;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.Ntp;

public sealed class ValidatedTimeConfiguration : FilterableConfiguration
{
    public static class Defaults
    {
        /// <summary>
        /// In seconds: ValidatedTime checks it against whole real seconds.
        /// </summary>
        public const int RefreshInterval = 300;
        public static readonly TimeSpan ErrorMargin = TimeSpan.FromHours(6);
    }

    public static class Keys
    {
        public const string RefreshInterval = "RefreshInterval";
        public const string ErrorMargin = "ErrorMargin";
        public const string ServerName = "ServerName";
    }

    public override string Key => "ValidatedTime";
    public int RefreshInterval { get; private set; } = Defaults.RefreshInterval;
    public TimeSpan ErrorMargin { get; private set; } = Defaults.ErrorMargin;
    /// <summary>
    /// While this is empty, NtpClient sends nothing.
    /// </summary>
    public string ServerName { get; private set; } = "";

    protected override void LoadFromJsonFile(JsonFile jsonFile)
    {
        if (jsonFile == null)
            return;
        RefreshInterval = jsonFile.Values.GetValue(Keys.RefreshInterval, Defaults.RefreshInterval);
        ServerName = jsonFile.Values.GetValue(Keys.ServerName, "") ?? "";
        // Hours 2 and Minutes 30 give two and a half hours. Parts left out count as 0; the default
        // margin applies only when the whole table is missing.
        ErrorMargin = jsonFile.Values.GetValue<Hashtable?>(Keys.ErrorMargin) is { } span
            ? new TimeSpan(span.GetValue("Days", 0), span.GetValue("Hours", 0), span.GetValue("Minutes", 0), span.GetValue("Seconds", 0))
            : Defaults.ErrorMargin;
    }
}
