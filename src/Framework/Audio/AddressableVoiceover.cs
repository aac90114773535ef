/*
 * Finds the clip of one spoken sentence in the current language and holds its asset handle while
 * it is needed. GetAudioClip tries a key for each locale, then one without a locale, and waits for
 * the load. The handle is kept for later calls and released when the locale changes, the sentence
 * ends or the object is destroyed.
 */
using Corvel.Localization.Locales;
using Corvel.Localization.Services;

namespace Corvel.Voiceovers;

/// <summary>One sentence, found by key.</summary>
public sealed class AddressableVoiceover : VoiceoverResource
{
    const string Folder = "Audio/VO/";
    AssetHandle? _handle;
    Locale? _locale;

    public override SoundClip? GetAudioClip()
    {
        if (CoreServices.Get<ILocalizationService>() is { } service)
        {
            if (!ReferenceEquals(_locale, service.Locale))
                Release();
            _locale = service.Locale;
            // An override that cannot be parsed gives an empty list, so only the key without a
            // locale is tried.
            List<Locale> locales =
                string.IsNullOrEmpty(LocaleOverride) ? Fallbacks
                : Locale.Parse(LocaleOverride) is { } wanted ? [wanted]
                : [];
            if (_handle is null && TryGetAudioClipKey(Name, locales, out string key))
                _handle = Assets.ByKey<SoundClip>(key);
        }
        var clip = _handle?.Wait() as SoundClip;
        if (_handle is { Succeeded: false })
            Log.Error(_handle.Error, this);
        PlaybackDuration = clip?.Length ?? 0;
        return clip;
    }

    public static bool TryGetAudioClipKey(string name, IList<Locale> locales, out string result)
    {
        ArgumentNullException.ThrowIfNull(name);
        ArgumentNullException.ThrowIfNull(locales);
        // For the name hello and locales es-419 and pt the order is Audio/VO/es-419/hello,
        // Audio/VO/pt/hello, Audio/VO/hello; the first key that exists wins.
        foreach (string key in locales.Select(l => $"{Folder}{l.ID}/{name}").Append(Folder + name))
            if (IsValidKey(key))
            {
                result = key;
                return true;
            }
        result = "";
        return false;
    }

    public static bool IsValidKey(string key) => Assets.Has<SoundClip>(key ?? throw new ArgumentNullException(nameof(key)));

    void Release()
    {
        _handle?.Release();
        _handle = null;
    }

    public override void OnEnded() => Release();

    protected override void OnDestroyed() => Release();

    public override bool Equals(object? other) => other is AddressableVoiceover && base.Equals(other);

    public override int GetHashCode() => Mix(ArbitraryPrime1, base.GetHashCode());
}
