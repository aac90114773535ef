using Corvel.Configurations.Constants;
using Corvel.Saving;

namespace Corvel.Configurations;

/// <summary>Where the configuration server says the device is.</summary>
public sealed class DataServerClientLocale
{
    public static class SaveManagerKeys
    {
        public const string CountryCode = "LastKnownCountryCode";
        public const string RegionCode = "LastKnownRegionCode";
    }

    string _countryCode = "";
    string _regionCode = "";

    public string CountryCode
    {
        get => GetCountryCode();
        set => SetCountryCode(value);
    }
    public string RegionCode
    {
        get => GetRegionCode();
        set => SetRegionCode(value);
    }

    public string GetCountryCode() => Get(ref _countryCode, SaveManagerKeys.CountryCode);

    public string GetRegionCode() => Get(ref _regionCode, SaveManagerKeys.RegionCode);

    public void SetCountryCode(string? value) => Set(ref _countryCode, value, SaveManagerKeys.CountryCode);

    public void SetRegionCode(string? value) => Set(ref _regionCode, value, SaveManagerKeys.RegionCode);

    static bool CanSave => App.IsRunning && !SaveManager.IsInstanceNull;

    static string Get(ref string code, string key)
    {
        if (code.Length == 0 || IsUnknownCountryCode(code))
            code = CanSave ? Safe(SaveManager.Instance.Load(key, CountryCodes.Unknown)) : CountryCodes.Unknown;
        return code;
    }

    static void Set(ref string code, string? value, string key)
    {
        value = Safe(value);
        if (value == code)
            return;
        code = value;
        if (CanSave)
            SaveManager.Instance.Save(key, value);
    }

    /// <summary>The answer that names them is not signed, and they become names of folders.</summary>
    static string Safe(string? value) =>
        string.IsNullOrEmpty(value) || value.Trim('.', ' ').Length == 0 || value.Any(c => char.IsControl(c) || c is '/' or '\\' or ':')
            ? CountryCodes.Unknown
            : value;

    public static bool IsUnknownCountryCode(string code) => code == CountryCodes.Unknown;

    public static bool IsGDPRComplianceRequired(string? code) => !string.IsNullOrEmpty(code) && CountryCodes.GDPR.Contains(code);

    public static bool IsGdprComplianceRequired(IEnumerable<string> codes) => codes.Any(IsGDPRComplianceRequired);
}
