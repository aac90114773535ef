namespace Corvel.Platforms;

public interface ILocalizationInterop
{
    void Initialize();
    string GetCountryCode();
    string GetCurrencyCode();
    string FormatCurrencyString(double amount);
}

/// <summary>A desktop has no shop account: the system's region stands for the country, the currency stays unknown.</summary>
public sealed class DesktopLocalizationInterop : ILocalizationInterop
{
    public void Initialize() { }

    public string GetCountryCode() => App.Region;

    public string GetCurrencyCode() => StoreLocalization.UnknownCurrencyCode;

    public string FormatCurrencyString(double amount) => amount.ToString(System.Globalization.CultureInfo.CurrentCulture);
}
