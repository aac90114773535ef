/*
 * Collects the player's traits, sends them to telemetry as user properties, and applies what the
 * server answers. SetLocalValues fills the traits from the store, saves, network and
 * authentication services and restores a saved group; later events from the store and
 * authentication refine them. ToHashtable and Describe put the traits out for the server and for
 * telemetry. A response arrives in LoadFromJsonFile, which applies the player's values first and
 * the groups second. The property setters do the reporting, and two of them also save, so code
 * that must do neither has to bypass them.
 */
using System.Collections;
using System.Globalization;
using Corvel.Analytics;
using Corvel.Authentication;
using Corvel.Configurations;
using Corvel.Configurations.Filtering;
using Corvel.CorvelNetwork;
using Corvel.Extensions;
using Corvel.Json;
using Corvel.Localization.Services;
using Corvel.Platforms;
using Corvel.Saving;

namespace Corvel.ABTesting;

/// <summary>What the server is told of the player, and the groups that it answers.</summary>
public sealed class ABTestConfiguration : FilterableConfiguration
{
    const string Tag = "ABTest";
    const string Unknown = "XX";
    const string NotAvailable = "N/A";
    const string IsUserNewKey = "ABTestIsUserNew";
    const string IsUserEligibleKey = "ABTestIsUserEligible";

    static class Properties
    {
        public const string DeviceLocation = "ABTEST_DEVICE_LOCATION";
        public const string IsInternal = "ABTEST_IS_INTERNAL";
        public const string IsUserEligible = "ABTEST_IS_USER_ELIGIBLE";
        public const string IsUserNew = "ABTEST_IS_USER_NEW";
        public const string IsUserReinstall = "ABTEST_IS_USER_REINSTALL";
        public const string Language = "ABTEST_LANGUAGE";
        public const string Name = "ABTEST_NAME";
        public const string StoreLocation = "ABTEST_STORE_LOCATION";
        public const string Variant = "ABTEST_VARIANT";
        public const string AffectedConfigs = "ABTEST_AFFECTED_CONFIGS";
    }

    /// <summary>For somebody who comes back and belongs to no group.</summary>
    static readonly List<string> _resetPropertiesOnReinstall =
    [
        Properties.DeviceLocation,
        Properties.IsInternal,
        Properties.IsUserEligible,
        Properties.IsUserNew,
        Properties.IsUserReinstall,
        Properties.Language,
        Properties.Name,
        Properties.StoreLocation,
        Properties.Variant,
        Properties.AffectedConfigs,
    ];

    /// <summary>
    /// Holds the saved group after LoadGroup, until a response with a list of groups replaces it.
    /// </summary>
    readonly List<ABTestUserGroup> _userGroups = [];
    /// <summary>
    /// Remembers which CONFIG_ properties were reported. Nothing is removed, so each is sent once
    /// per instance.
    /// </summary>
    readonly Dictionary<string, Location> _affectedConfigsLocation = [];
    string _storeLocation = Unknown;
    string _language = Unknown;
    /// <summary>
    /// Name of the group restored from the save, or empty if there was none.
    /// </summary>
    string _existingGroupName = "";
    bool _isUserNew = true;
    bool _isUserEligible = true;
    bool _isInternal;
    bool _isUserReinstall;
    /// <summary>
    /// Set when the server confirms the restored group, and not reset afterwards. It keeps a known
    /// membership from being reported as an update.
    /// </summary>
    bool _isExistingGroup;

    public override string Key => "ABTest";
    protected internal override bool IsCacheEnabled => false;

    public IReadOnlyList<ABTestUserGroup> UserGroups => _userGroups;
    /// <summary>
    /// While this is false, a server error makes the player ineligible.
    /// </summary>
    public bool InitialDataServerRequestReceived { get; set; }
    public bool IsLocalValuesSet { get; private set; }
    /// <summary>
    /// Raised by an authentication update only; the first reading in SetLocalValues does not count
    /// as settled.
    /// </summary>
    public bool IsInternalSet { get; private set; }
    /// <summary>
    /// Raised by a locale change only, not by the first reading in SetLocalValues.
    /// </summary>
    public bool IsStoreLocationSet { get; private set; }

    /// <summary>From now on changes are reported at once.</summary>
    public bool LaunchTelemetryWasTriggered { get; set; }

    /// <summary>The launch telemetry has a change to report.</summary>
    public bool DetailsUpdatedEventRequired { get; private set; }

    /// <summary>
    /// Each assignment is sent to telemetry, even if the value is the same.
    /// </summary>
    public string StoreLocation
    {
        get => _storeLocation;
        set
        {
            _storeLocation = value;
            CorvelTelemetry.SetUserProperty(Properties.StoreLocation, value);
        }
    }
    public string Language
    {
        get => _language;
        set
        {
            _language = value;
            CorvelTelemetry.SetUserProperty(Properties.Language, value);
        }
    }
    public bool IsInternal
    {
        get => _isInternal;
        set
        {
            _isInternal = value;
            CorvelTelemetry.SetUserProperty(Properties.IsInternal, value.ToString());
        }
    }
    public bool IsUserReinstall
    {
        get => _isUserReinstall;
        set
        {
            _isUserReinstall = value;
            CorvelTelemetry.SetUserProperty(Properties.IsUserReinstall, value.ToString());
        }
    }
    /// <summary>
    /// The setter also saves, so the value determined at the first launch is found again at the
    /// next one.
    /// </summary>
    public bool IsUserNew
    {
        get => _isUserNew;
        set
        {
            _isUserNew = value;
            SaveManager.Instance.Save(IsUserNewKey, value);
            CorvelTelemetry.SetUserProperty(Properties.IsUserNew, value.ToString());
        }
    }

    /// <summary>Once withdrawn, it stays so.</summary>
    public bool IsUserEligible
    {
        get => _isUserEligible;
        set
        {
            _isUserEligible = value;
            SaveManager.Instance.Save(IsUserEligibleKey, value);
            CorvelTelemetry.SetUserProperty(Properties.IsUserEligible, value.ToString());
        }
    }

    // ---- what the device knows ----

    public void SetLocalValues()
    {
        // Removing first keeps a single subscription when this method runs again.
        StoreLocalization.LocaleChanged -= StoreLocalizationChanged;
        StoreLocalization.LocaleChanged += StoreLocalizationChanged;
        StoreLocation = GetStoreLocationID(StoreLocalization.Locale);
        if (CoreServices.Get<ILocalizationService>()?.Locale is { } locale)
            Language = locale.ID;
        // Without the network service the player counts as new. Otherwise the installs decide: 1
        // gives new and no reinstall, 3 gives a reinstall and not new.
        bool isNew = true;
        if (CorvelNetworkService.IsReady)
        {
            int installs = CorvelNetworkService.UserTelemetry!.TotalNbInstall;
            IsUserReinstall = installs > 1;
            isNew = installs < 2;
        }
        var saves = SaveManager.Instance;
        saves.AddEncryptedKey(IsUserNewKey);
        // A saved value wins over the install count, which serves only as the default. The setter
        // then writes the result back.
        IsUserNew = saves.Load(IsUserNewKey, isNew);
        saves.AddEncryptedKey(IsUserEligibleKey);
        IsUserEligible = saves.Load(IsUserEligibleKey, true);
        if (CoreServices.Get<IAuthenticationService>() is { } authentication)
        {
            // The |= lets authentication turn the flag on but not off, so losing it later leaves
            // the player internal.
            IsInternal |= authentication.IsAuthenticated;
            authentication.Updated -= OnDeviceAuthenticationUpdated;
            authentication.Updated += OnDeviceAuthenticationUpdated;
        }
        LoadGroup();
        IsLocalValuesSet = true;
    }

    /// <summary>
    /// Restores the group of an earlier session, so that the player keeps it before the server
    /// answers and ApplyGroups does not take it for a new one.
    /// </summary>
    void LoadGroup()
    {
        if (!ABTestUserGroup.HasExistingData)
            return;
        _userGroups.Clear();
        var group = new ABTestUserGroup();
        group.Load();
        _userGroups.Add(group);
        _existingGroupName = group.Name;
        Report(group);
    }

    static void Report(ABTestUserGroup group)
    {
        CorvelTelemetry.SetUserProperty(Properties.Name, group.Name);
        CorvelTelemetry.SetUserProperty(Properties.Variant, group.Variant);
        CorvelTelemetry.SetUserProperty(Properties.AffectedConfigs, group.JoinedConfigs);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        // Otherwise the event would keep this object alive and go on calling it.
        StoreLocalization.LocaleChanged -= StoreLocalizationChanged;
    }

    public void OnDeviceAuthenticationUpdated(IAuthenticationService service)
    {
        ArgumentNullException.ThrowIfNull(service);
        IsInternal |= service.IsAuthenticated;
        IsInternalSet = true;
    }

    public void StoreLocalizationChanged(StoreLocale locale)
    {
        StoreLocation = GetStoreLocationID(locale);
        IsStoreLocationSet = true;
    }

    /// <summary>
    /// The store is told by its currency: a locale with the code EUR gives "EUR", so countries that
    /// share a currency are not told apart.
    /// </summary>
    public static string GetStoreLocationID(StoreLocale locale)
    {
        ArgumentNullException.ThrowIfNull(locale);
        return locale.CurrencyCode;
    }

    // ---- what the server is told ----

    internal Hashtable ToHashtable(ABTestUserGroup group)
    {
        // An incomplete group leaves the list empty. The keys are the same names that ApplyPlayer
        // and ApplyGroups look for in an answer, so renaming a property changes both directions.
        ArrayList groups = [];
        if (group.IsComplete)
            groups.Add(
                new Hashtable
                {
                    ["Name"] = group.Name,
                    ["Variant"] = group.Variant,
                    ["Configs"] = new ArrayList(group.ConfigsAffected.ToArray()),
                }
            );
        return new Hashtable
        {
            [nameof(StoreLocation)] = StoreLocation,
            [nameof(Language)] = Language,
            [nameof(IsUserNew)] = IsUserNew,
            [nameof(IsUserEligible)] = IsUserEligible,
            [nameof(IsInternal)] = IsInternal,
            [nameof(IsUserReinstall)] = IsUserReinstall,
            [nameof(UserGroups)] = groups,
        };
    }

    /// <summary>
    /// The flat, text-only form for telemetry events. Unlike ToHashtable, it includes the group's
    /// fields even when they are empty.
    /// </summary>
    internal Dictionary<string, string> Describe(ABTestUserGroup group) =>
        new()
        {
            [nameof(StoreLocation)] = StoreLocation,
            [nameof(Language)] = Language,
            [nameof(IsUserNew)] = IsUserNew.ToString(),
            [nameof(IsUserEligible)] = IsUserEligible.ToString(),
            [nameof(IsInternal)] = IsInternal.ToString(),
            [nameof(IsUserReinstall)] = IsUserReinstall.ToString(),
            ["UserGroupName"] = group.Name,
            ["UserGroupVariant"] = group.Variant,
            ["ConfigsAffected"] = group.JoinedConfigs,
        };

    // ---- what the server answers ----

    protected override void LoadFromJsonFile(JsonFile? configuration)
    {
        if (configuration == null)
            throw new ArgumentNullException(nameof(configuration));
        // A document without content changes nothing, not even the groups.
        if (!ContainsContent(configuration))
            return;
        var values = configuration.Values;
        CorvelTelemetry.SetUserProperty(Properties.DeviceLocation, DataServerClient.ClientCountryCode);
        // The player goes first because ApplyGroups checks the eligibility set here. The |= below
        // always evaluates its right side, so the groups are applied whether or not the player
        // changed.
        bool isChanged = ApplyPlayer(values);
        isChanged |= ApplyGroups(values);
        // A change of language alone is enough to report, provided that the player is in a group
        // and it is not the one restored from the save.
        if (!_isExistingGroup && isChanged && _userGroups.Count > 0)
            ReportDetailsUpdated();
        // IsUserNew is read after the answer was applied. This also overwrites the device location
        // set a few lines above.
        if (!IsUserNew && _userGroups.Count == 0)
            foreach (string property in _resetPropertiesOnReinstall)
                CorvelTelemetry.SetUserProperty(property, NotAvailable);
    }

    /// <summary>
    /// Returns whether any value differs from the one held before. Language and IsUserNew are taken
    /// whenever their key is present; the other three only when they differ from the default given
    /// to GetValue.
    /// </summary>
    bool ApplyPlayer(Hashtable values)
    {
        bool isChanged = false;
        if (GetValue(values, nameof(StoreLocation), out string location, Unknown))
        {
            isChanged |= location != StoreLocation;
            StoreLocation = location;
        }
        if (values.ContainsKey(nameof(Language)))
        {
            string language = values.GetValue(nameof(Language), Unknown) ?? Unknown;
            isChanged |= language != Language;
            Language = language;
        }
        if (values.ContainsKey(nameof(IsUserNew)))
        {
            bool isNew = values.GetValue(nameof(IsUserNew), true);
            isChanged |= isNew != IsUserNew;
            IsUserNew = isNew;
        }
        // Only false gets through, since true is the default. A server can therefore withdraw
        // eligibility here but not restore it.
        if (GetValue(values, nameof(IsUserEligible), out bool isEligible, true))
        {
            isChanged |= isEligible != IsUserEligible;
            IsUserEligible = isEligible;
        }
        // Only true gets through: an answer of false leaves an internal player internal.
        if (GetValue(values, nameof(IsInternal), out bool isInternal, false))
        {
            isChanged |= isInternal != IsInternal;
            IsInternal = isInternal;
        }
        return isChanged;
    }

    /// <summary>Whether the player has joined a test.</summary>
    bool ApplyGroups(Hashtable values)
    {
        // Without a list the current groups stay; an empty list clears them.
        if (values[nameof(UserGroups)] is not ArrayList groups)
            return false;
        // Must be read before the list is cleared. Only going from no group to at least one counts
        // as joining, so a restored group that is answered again returns false.
        bool hadNone = _userGroups.Count == 0;
        _userGroups.Clear();
        // Entries that are not tables are skipped, and missing texts become empty, which makes the
        // group incomplete and lets Join drop it.
        foreach (var table in groups.OfType<Hashtable>())
            Join(
                new ABTestUserGroup(
                    table["Name"] as string ?? "",
                    table["Variant"] as string ?? "",
                    [.. (table["Configs"] as ArrayList ?? []).OfType<string>()]
                )
            );
        if (_existingGroupName.Length > 0 && _userGroups.Exists(group => group.Name == _existingGroupName))
            _isExistingGroup = true;
        if (!hadNone || _userGroups.Count == 0)
            return false;
        if (!IsUserEligible)
            CorvelTelemetry.LogEvent("ABTest_JoinedWhileNotEligible", null, true);
        return true;
    }

    /// <summary>
    /// Keeps, saves and reports a complete group. All groups share the same save keys and
    /// properties, so with several the last one is what remains there, while the list holds them
    /// all.
    /// </summary>
    void Join(ABTestUserGroup group)
    {
        if (!group.IsComplete)
            return;
        group.Save();
        _userGroups.Add(group);
        Report(group);
        foreach (string key in group.ConfigsAffected)
        {
            // A document "shop" becomes "CONFIG_SHOP". Upper-casing is invariant so that the
            // device's language does not alter the name.
            string property = "CONFIG_" + key.ToUpperInvariant();
            if (_affectedConfigsLocation.TryAdd(property, Location.AbTest))
                CorvelTelemetry.SetUserProperty(property, "abTest");
        }
    }

    void ReportDetailsUpdated()
    {
        // Before the launch telemetry has gone out, the change is only flagged for it to pick up.
        if (LaunchTelemetryWasTriggered)
            CorvelTelemetry.LogEvent("ABTest_DetailsUpdated", null, true);
        else
            DetailsUpdatedEventRequired = true;
    }

    protected override void OnServerResponseError(DataServerRequest request)
    {
        base.OnServerResponseError(request);
        // The setter saves this, so the withdrawal lasts beyond the session. Errors after the
        // first response leave eligibility alone.
        if (!InitialDataServerRequestReceived)
            IsUserEligible = false;
    }

    /// <summary>Whether the table says something else than the default.</summary>
    public static bool GetValue<T>(Hashtable table, string key, out T value, T defaultValue)
    {
        // Set first, so that value holds the default on each path that returns false.
        value = defaultValue;
        if (!table.ContainsKey(key))
            return false;
        try
        {
            // A null entry is turned into the exception handled below, so it is logged like any
            // other unreadable value.
            object found = table[key] ?? throw new InvalidCastException("null");
            // Converts between types: the text "true" read as a bool with default false gives true
            // and returns true. The text "abc" gives a FormatException, a warning and false.
            value = (T)Convert.ChangeType(found, typeof(T), CultureInfo.InvariantCulture);
        }
        catch (Exception e) when (e is InvalidCastException or FormatException or OverflowException)
        {
            Zizorada.LogWarningFormat(Tag, "\"{0}\" cannot be read: {1}", key, e.Message);
            return false;
        }
        return !EqualityComparer<T>.Default.Equals(value, defaultValue);
    }

    public void ClearSavedData()
    {
        new ABTestUserGroup().ClearSavedData(); // all groups are kept in one place
        _userGroups.Clear();
        // The keys are removed directly, because assigning the properties would save them again.
        // The values in memory stay as they are.
        SaveManager.Instance.Remove(IsUserNewKey);
        SaveManager.Instance.Remove(IsUserEligibleKey);
    }
}
