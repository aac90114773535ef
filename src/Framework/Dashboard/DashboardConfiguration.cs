/*
 * Holds the switch and the tab names for released games, starting from defaults that
 * LoadFromJsonFile replaces with what the document says.
 */
using System.Collections;
using Corvel.Configurations;
using Corvel.Json;

namespace Corvel.Debugging.Dashboard;

/// <summary>Whether a released game has the developers' window for its makers, and what they see in it.</summary>
public sealed class DashboardConfiguration : DynamicConfiguration
{
    public static class Keys
    {
        public const string AuthorizedTabNames = "AuthorizedTabNames";
        public const string Enabled = "Enabled";
    }

    public static class Defaults
    {
        public const bool Enabled = false;

        /// <summary>
        /// Builds a new list at each call, so no two holders share one.
        /// </summary>
        public static List<string> AuthorizedTabNames => ["Home", "Statistics", "Engine Console"];
    }

    public override string Key => "DebuggingDashboard";
    public List<string>? AuthorizedTabNames { get; private set; } = Defaults.AuthorizedTabNames;
    public bool Enabled { get; private set; } = Defaults.Enabled;

    protected override void LoadFromJsonFile(JsonFile? configuration)
    {
        if (configuration == null)
            throw new ArgumentNullException(nameof(configuration));
        // An empty document leaves both values as they are.
        if (configuration.ToJson() is not { Length: > 0 } text)
            return;
        var record = text.HashtableFromJson();
        if (record[Keys.AuthorizedTabNames] is ArrayList names)
            AuthorizedTabNames = [.. names.OfType<string>()];
        // Unlike the names, which stay when their entry is missing, this falls to false unless the
        // entry is exactly true.
        Enabled = record[Keys.Enabled] is true;
    }
}
