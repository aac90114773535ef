/*
 * Holds the settings for Backtrace crash reports under the name given by Key. Other code can only
 * read the values; LoadFromJsonFile sets them from a JSON document. Until one is loaded the
 * initial values below apply, which leave reporting off.
 */
using Corvel.Configurations.Filtering;
using Corvel.Extensions;
using Corvel.Json;

namespace Corvel.Backtrace.Configurations;

public sealed class BacktraceSettingsConfiguration : FilterableConfiguration
{
    public override string Key => "BacktraceSettings";
    public bool Enabled { get; private set; }
    public string ServerAddress { get; private set; } = "";
    public int ReportsPerMinute { get; private set; } = 50;
    public bool SendAnrExceptions { get; private set; } = true;
    public bool SendOutOfMemoryExceptions { get; private set; } = true;
    public bool EnableBreadcrumbs { get; private set; } = true;
    public int BreadcrumbLogType { get; private set; } = 125;
    public int BreadcrumbLogLevel { get; private set; } = 31;

    protected override void LoadFromJsonFile(JsonFile document)
    {
        // Without a document the present values stay as they are.
        if (document == null)
            return;
        var v = document.Values;
        // The second argument repeats the property's initial value, so change both together.
        // nameof ties the JSON name to the property name: renaming a property changes what is
        // read.
        Enabled = v.GetValue(nameof(Enabled), false);
        ServerAddress = v.GetValue(nameof(ServerAddress), "");
        ReportsPerMinute = v.GetValue(nameof(ReportsPerMinute), 50);
        SendAnrExceptions = v.GetValue(nameof(SendAnrExceptions), true);
        SendOutOfMemoryExceptions = v.GetValue(nameof(SendOutOfMemoryExceptions), true);
        EnableBreadcrumbs = v.GetValue(nameof(EnableBreadcrumbs), true);
        BreadcrumbLogType = v.GetValue(nameof(BreadcrumbLogType), 125);
        BreadcrumbLogLevel = v.GetValue(nameof(BreadcrumbLogLevel), 31);
    }
}
