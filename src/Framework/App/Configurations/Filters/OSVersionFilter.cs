using System.Collections;

namespace Corvel.Configurations.Filtering;

public sealed class OSVersionFilter : ConfigurationFilter
{
    const string Tag = "OSVersionFilter";

    /// <summary>The number in the system's description of itself.</summary>
    public static string DeviceVersion
    {
        get
        {
            string text = Device.OperatingSystemText;
            if (text.StartsWith("Android OS "))
                return text["Android OS ".Length..].Split(' ')[0];
            foreach (string prefix in (string[])["Mac OS X ", "iOS ", "iPhone OS ", "Linux ", "Windows "])
                text = text.Replace(prefix, "");
            return text;
        }
    }

    protected override bool AreRequirementsMet(Hashtable entry)
    {
        if (entry["AnyOSVersion"] is ArrayList any && !any.Cast<object?>().Any(v => v?.ToString() == DeviceVersion))
            return false;
        return Holds(entry, "GreaterThan", c => c > 0)
            && Holds(entry, "GreaterThanOrEqual", c => c >= 0)
            && Holds(entry, "LessThan", c => c < 0)
            && Holds(entry, "LessThanOrEqual", c => c <= 0);
    }

    static bool Holds(Hashtable entry, string key, Func<int, bool> test)
    {
        if (!entry.ContainsKey(key))
            return true;
        if (entry[key]?.ToString() is not { Length: > 0 } target)
            return false;
        static Version? Read(string text) => Version.TryParse(text.Contains('.') ? text : text + ".0", out var v) ? v : null;
        if (Read(DeviceVersion) is not { } device)
        {
            Zizorada.LogErrorFormat(Tag, "Unable to parse Hardware Manager OS version: {0}", DeviceVersion);
            return false;
        }
        if (Read(target) is not { } wanted)
        {
            Zizorada.LogErrorFormat(Tag, "Unable to parse target OS version: {0}", target);
            return false;
        }
        return test(device.CompareTo(wanted));
    }
}
