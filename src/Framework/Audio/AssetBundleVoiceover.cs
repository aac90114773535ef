/*
 * Takes the clip of one spoken sentence from a bundle that all these voiceovers share.
 * GetAudioClip compares the current locale with the one last seen, drops the bundle when they
 * differ, and opens the one that GetAssetBundlePath finds. Bundle and locale are static, so a
 * change noticed by one voiceover closes the bundle for the others too.
 */
using Corvel.Initialization;
using Corvel.Localization.Services;
using Corvel.Platforms;

namespace Corvel.Voiceovers;

/// <summary>One sentence, from the bundle of the current language.</summary>
public sealed class AssetBundleVoiceover : VoiceoverResource
{
    static Bundle? s_assetBundle;
    static string? s_localeID;

    [Authored]
    string _audioClipName = "";

    SoundClip? _audioClip;

    public override SoundClip? GetAudioClip()
    {
        if (_audioClipName.Length == 0)
            _audioClipName = Name;
        string? id = CoreServices.Get<ILocalizationService>()?.Locale?.ID;
        if (id != s_localeID)
        {
            s_assetBundle?.Unload(true);
            s_assetBundle = null;
            _audioClip = null;
            s_localeID = id;
        }
        // While no bundle is open, each call searches again.
        if (
            s_assetBundle is null
            && FrameworkSettings.Instance?.Get<VoiceoversSettings>()?.AssetBundleSettings is { } settings
            && GetAssetBundlePath(settings) is { } path
        )
            s_assetBundle = Bundle.Open(path);
        return _audioClip = _audioClip.Live ?? s_assetBundle?.Load<SoundClip>(_audioClipName); // it goes with the bundle of its language
    }

    public static string? GetAssetBundlePath(AssetBundleSettings settings)
    {
        ArgumentNullException.ThrowIfNull(settings);
        string platform = PlatformDirectoryResolver.GetPlatformName(App.Platform);
        // The order of locales comes before the place: a shipped file for the first locale beats
        // one in the data folder for the second. Base name vo, locale es-419 and extension bundle
        // give vo.es-419.bundle.
        foreach (var locale in Fallbacks)
        {
            if (locale.ID.Length == 0)
                continue;
            string file =
                $"{settings.BaseFileName}.{locale.ID.ToLowerInvariant()}"
                + (settings.FileExtension.Length > 0 ? "." + settings.FileExtension : "");
            string own = System.IO.Path.Combine(Paths.Data, settings.RelativePath, platform, file);
            string shipped = System.IO.Path.Combine(Paths.Shipped, settings.RelativePath, platform, file);
            if (File.Exists(own))
                return own;
            if (CoreServices.Get<IApplicationService>()?.StreamingAssets.FileExists(shipped) ?? false)
                return shipped;
        }
        return null;
    }

    public static string? ConvertLegacyLocaleID(string? id) =>
        id?.ToUpperInvariant() switch
        {
            null => null,
            "ES_LA" => "es-419",
            "PT_BR" => "pt",
            _ => id.ToLowerInvariant().Replace('_', '-'),
        };

    public override void OnEnded()
    {
        // Only the clip's data goes; the shared bundle stays open for the next sentence.
        _audioClip?.UnloadData();
        _audioClip = null;
    }
}
