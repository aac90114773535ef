/*
 * Builds the address of the headline picture for the current language, starts its download and
 * keeps the address in a static property, from which UIMoreCorvelHeader looks the picture up. Init
 * does this once and again whenever the locale changes.
 */
using System.Globalization;
using Corvel.Downloads.Requests.Configurations;
using Corvel.Localization.Locales;
using Corvel.Localization.Services;

namespace Corvel.CorvelNetwork;

/// <summary>Fetches the drawn headline in the player's language.</summary>
public sealed class LocalizedHeaderRequest
{
    const string PathFormat = "Localization/MoreCorvelBanner/MoreCorvelMagic_{0}.png";
    const string UsualLanguage = "EN";

    public static string HeaderRemoteURL { get; private set; } = "";

    public void Init()
    {
        CoreServices.Get<ILocalizationService>()?.LocaleUpdated += OnLocaleUpdated;
        CacheHeader();
    }

    void OnLocaleUpdated(Locale locale) => CacheHeader();

    public static void CacheHeader()
    {
        // A tag "fr" gives a file name ending in _FR.png. Without a service, a locale or a tag it
        // ends in _EN.png.
        string language = CoreServices.Get<ILocalizationService>()?.Locale?.Language.GetTag()?.ToUpperInvariant() ?? UsualLanguage;
        HeaderRemoteURL =
            CorvelNetworkCreativesConfiguration.HubUIAssetPath + string.Format(CultureInfo.InvariantCulture, PathFormat, language);
        CoreServices.Get<ICrossPromotionService>()?.MediaProvider?.Download(HeaderRemoteURL);
    }
}
