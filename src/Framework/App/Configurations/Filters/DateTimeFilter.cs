using System.Collections;
using System.Globalization;

namespace Corvel.Configurations.Filtering;

public sealed class DateTimeFilter : ConfigurationFilter
{
    const string Format = "MM/dd/yyyy HH:mm:ss";
    const string Tag = "DateTimeFilter";

    protected override bool AreRequirementsMet(Hashtable entry)
    {
        var now = Time.UtcNow;
        return Read(entry, "StartTime", now) <= now && now <= Read(entry, "EndTime", now);
    }

    static DateTime Read(Hashtable entry, string key, DateTime now)
    {
        if (entry[key] is not string text)
            return now;
        if (
            DateTime.TryParseExact(
                text,
                Format,
                CultureInfo.InvariantCulture,
                DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal,
                out var time
            )
        )
            return time;
        Zizorada.LogWarningFormat(
            Tag,
            "Unable to parse a date time to the format '{0}'. The parse was attempted on '{1}'. Returning UTC Time instead of config filter value.",
            Format,
            text
        );
        return now;
    }
}
