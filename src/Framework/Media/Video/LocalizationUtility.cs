using Corvel.Localization.Services;

namespace Corvel.Video;

public static class LocalizationUtility
{
    /// <summary>What a track of the player's language may be labelled with, the best first.</summary>
    public static List<string> GetFallbackLanguageIdentifiers()
    {
        List<string> all = [];
        if (CoreServices.Get<ILocalizationService>() is not { Locale: { } current } service)
            return all;
        all.Add(current.ID);
        foreach (var locale in service.GetFallbacks(current))
        {
            if (locale is null)
                continue;
            all.Add(locale.Language.Alpha3B.ToString());
            all.Add(locale.Language.Alpha3T.ToString());
        }
        return all;
    }
}
