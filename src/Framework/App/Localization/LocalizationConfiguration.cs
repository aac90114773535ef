using System.Collections;
using Corvel.Configurations.Filtering;
using Corvel.Extensions;
using Corvel.Json;
using Corvel.Localization.Locales;

namespace Corvel.Localization.Configurations;

/// <summary>Which locales there are, and where each falls back to.</summary>
public sealed class LocalizationConfiguration : FilterableConfiguration
{
    public static class Keys
    {
        public const string DefaultLocale = "DefaultLocale";
        public const string LocaleFallbacks = "LocaleFallbacks";
        public const string SupportedLocales = "SupportedLocales";
        public const string CustomFallbacks = "CustomFallbacks";
    }

    public static class Defaults
    {
        public const string DefaultLocale = "en";
    }

    OverridesConfiguration? _overrides;
    Hashtable _fallbacks = [];
    Hashtable _custom = [];

    public override string Key => "Localization";
    public Locale? DefaultLocale { get; private set; }
    public Locale?[]? SupportedLocales { get; private set; }

    protected override void OnWake()
    {
        base.OnWake();
        DefaultLocale = Locale.Parse(Defaults.DefaultLocale);
        SupportedLocales = [DefaultLocale];
        _overrides = Create<OverridesConfiguration>();
        _overrides.Updated += _ => InvokeUpdatedEvent(this);
        _overrides.Load();
    }

    protected override void LoadFromJsonFile(JsonFile document)
    {
        var v = document.Values;
        DefaultLocale = Locale.Parse(v.GetValue(Keys.DefaultLocale, Defaults.DefaultLocale) ?? "");
        SupportedLocales =
        [
            .. (v.GetValue<ArrayList?>(Keys.SupportedLocales) ?? [Defaults.DefaultLocale])
                .Cast<object?>()
                .Select(id => Locale.Parse(id as string ?? "")),
        ];
        _fallbacks = v.GetValue<Hashtable?>(Keys.LocaleFallbacks) ?? [];
        _custom = v.GetValue<Hashtable?>(Keys.CustomFallbacks) ?? [];
    }

    public bool IsSupported(Locale locale) =>
        SupportedLocales?.Any(s => s is not null && s.ID.Equals(locale.ID, StringComparison.OrdinalIgnoreCase)) ?? false;

    public Dictionary<string, string>? GetOverrides(Locale locale) => _overrides?.Get(locale.ID);

    /// <summary>The locale itself, mapped ones, then less exact ones, then the custom ones.</summary>
    public List<Locale> GetFallbacks(Locale locale)
    {
        ArgumentNullException.ThrowIfNull(locale);
        List<Locale> chain = [locale];
        HashSet<string> seen = [locale.ID];
        HashSet<string> walked = [];
        for (string now = locale.ID; _fallbacks[now] is string next && walked.Add(now); now = next)
            if (next.Length > 0 && Locale.Parse(next) is { } mapped && seen.Add(mapped.ID))
                chain.Add(mapped);
        void AddImplicit(Region region, Script script)
        {
            var made = new Locale(locale.Language, region, script);
            if (!seen.Contains(made.ID))
                chain.Add(made);
        }
        if (!locale.Region.IsEmpty || !locale.Script.IsEmpty)
        {
            if (!locale.Script.IsEmpty)
                AddImplicit(default, locale.Script);
            if (!locale.Region.IsEmpty)
                AddImplicit(locale.Region, default);
            AddImplicit(default, default);
        }
        for (int i = 0; i < chain.Count; i++)
            if (_custom[chain[i].ID] is string id && Locale.Parse(id) is { } extra && !chain.Exists(l => l.ID == extra.ID))
                chain.Add(extra);
        return chain;
    }
}
