using System.Collections;
using System.Globalization;
using Corvel.Authentication;
using Corvel.Configurations.Constants;
using Corvel.Extensions;
using Corvel.Saving;

namespace Corvel.Configurations.Filtering;

public interface IFilter
{
    void Process(FilterableConfiguration configuration, object data);
}

/// <summary>A condition on each entry; the overrides of those that meet it are merged, later ones over earlier.</summary>
public abstract class ConfigurationFilter : IFilter
{
    public class FilterKeySet
    {
        public string Overrides => "Overrides";
    }

    protected virtual FilterKeySet FilterKeys { get; } = new();

    public virtual void Process(FilterableConfiguration configuration, object data) =>
        configuration.Live?.SetOverrides(GetOverrides(data as ArrayList));

    protected abstract bool AreRequirementsMet(Hashtable entry);

    protected Hashtable GetOverrides(ArrayList? entries)
    {
        Hashtable result = [];
        foreach (var entry in (entries ?? []).OfType<Hashtable>())
            if (AreRequirementsMet(entry) && entry[FilterKeys.Overrides] is Hashtable overrides)
                foreach (DictionaryEntry e in overrides)
                    if (e.Key is string { Length: > 0 })
                        result[e.Key] = e.Value;
        return result;
    }
}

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

public sealed class RegionFilter : ConfigurationFilter
{
    protected override bool AreRequirementsMet(Hashtable entry)
    {
        if (entry["Countries"] is not ArrayList countries)
            return false;
        if (countries.Contains(CountryCodes.Wildcard))
            return true;
        string country = DataServerClient.ClientCountryCode;
        if (country == CountryCodes.Unknown || !countries.Contains(country))
            return false;
        return entry["Regions"] is not ArrayList { Count: > 0 } regions
            || regions.Contains(DataServerClient.ClientRegionCode)
            || regions.Contains(CountryCodes.Wildcard);
    }
}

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

public abstract class AnyAllFilter : ConfigurationFilter
{
    public class AnyAllKeySet(string any, string all)
    {
        public string AnyKey => any;
        public string AllKey => all;
    }

    protected abstract AnyAllKeySet AnyAllFilterKeys { get; }

    protected override bool AreRequirementsMet(Hashtable entry)
    {
        var any = entry[AnyAllFilterKeys.AnyKey] as ArrayList ?? [];
        var all = entry[AnyAllFilterKeys.AllKey] as ArrayList ?? [];
        return any.Count + all.Count > 0 && (any.Count == 0 || IsAnyValid(any)) && (all.Count == 0 || IsAllValid(all));
    }

    protected abstract bool IsAnyValid(ArrayList list);
    protected abstract bool IsAllValid(ArrayList list);
}

public sealed class SaveManagerFilter : AnyAllFilter
{
    enum EValueTypes
    {
        Int,
        Float,
        Bool,
        String,
    }

    protected override AnyAllKeySet AnyAllFilterKeys { get; } = new("AnyKeyValuePairs", "AllKeyValuePairs");

    protected override bool IsAnyValid(ArrayList list) => list.Cast<object?>().Any(Holds);

    protected override bool IsAllValid(ArrayList list) => list.Cast<object?>().Where(e => e is not null).All(Holds);

    static bool Holds(object? element)
    {
        if (element is not Hashtable expectation || SaveManager.IsInstanceNull)
            return false;
        var saves = SaveManager.Instance;
        string key = expectation.GetValue("Key", "");
        if (string.IsNullOrEmpty(key) || !saves.ContainsKey(key))
            return false;
        return expectation.GetValue("ValueType", EValueTypes.Int) switch
        {
            EValueTypes.Float => saves.Load(key, 0f) == expectation.GetValue("ExpectedValue", 0f),
            EValueTypes.Bool => saves.Load(key, false) == expectation.GetValue("ExpectedValue", false),
            EValueTypes.String => expectation.GetValue<string?>("ExpectedValue") is { } text && saves.Load(key, "") == text,
            _ => saves.Load(key, 0) == expectation.GetValue("ExpectedValue", 0),
        };
    }
}

public sealed class InternalDeviceFilter : ConfigurationFilter
{
    readonly IAuthenticationService? _service = CoreServices.Get<IAuthenticationService>();
    readonly bool _wasAuthenticated;
    FilterableConfiguration? _configuration;

    public InternalDeviceFilter()
    {
        _wasAuthenticated = _service?.IsAuthenticated ?? false;
        if (_service is not null)
            _service.Updated += OnUpdated;
    }

    public override void Process(FilterableConfiguration configuration, object data)
    {
        _configuration = configuration;
        base.Process(configuration, data);
    }

    protected override bool AreRequirementsMet(Hashtable entry) => _service is { IsAuthenticated: true };

    void OnUpdated(IAuthenticationService service)
    {
        _service!.Updated -= OnUpdated;
        if (_configuration != null && _service.IsAuthenticated != _wasAuthenticated)
            _configuration.Load();
        _configuration = null;
    }
}
