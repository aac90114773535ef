/*
 * Finds the clip for a sentence and keeps what it found. GetAudioClip prefers a clip already in
 * _audioClip, then one from the folder of a fallback locale, which LocaleOverride replaces if that
 * locale has the clip, and finally the one in the plain folder. Lookups can note the matching
 * locale in LocalizationKey, which decides whether the cached localised clip is used again.
 * OnEnded unloads and drops _audioClip, so the next call goes by name again.
 */
namespace Corvel.Voiceovers;

/// <summary>One sentence, found by path: first in the language's folder.</summary>
public sealed class Voiceover : VoiceoverResource
{
    const string Folder = "Audio/VO/";

    [Authored]
    bool _isLocalized = true;

    [Authored]
    string AudioClipName = "";

    [Authored]
    SoundClip? _audioClip;

    SoundClip? LocalizedAudioClip;
    string? LocalizationKey;

    public bool IsLocalized
    {
        get => _isLocalized;
        set => _isLocalized = value;
    }

    public void SetAudioClip(SoundClip? clip)
    {
        _audioClip = clip;
        if (clip is not null)
            AudioClipName = clip.Name;
    }

    public override SoundClip? GetAudioClip()
    {
        if (AudioClipName.Length == 0)
            AudioClipName = Name;
        if (_audioClip is not null)
            return _audioClip;
        var locales = Fallbacks.Select(l => l.ID).ToList();
        // Searched again only if no locale has matched yet or the matched one is no longer among
        // the fallbacks.
        if (LocalizationKey is null || !locales.Contains(LocalizationKey))
            LocalizedAudioClip = GetLocalizedAudioClip(AudioClipName, locales, true);
        if (!string.IsNullOrEmpty(LocaleOverride) && GetLocalizedAudioClip(AudioClipName, LocaleOverride, true) is { } wanted)
            LocalizedAudioClip = wanted;
        // The plain clip is stored in _audioClip and so wins over localised ones until OnEnded
        // drops it.
        return LocalizedAudioClip ?? (_audioClip = Assets.ByPath<SoundClip>(Folder + AudioClipName));
    }

    public SoundClip? GetLocalizedAudioClip(string voiceoverName) =>
        GetLocalizedAudioClip(voiceoverName, Fallbacks.Select(l => l.ID).ToList(), true);

    public SoundClip? GetLocalizedAudioClip(string voiceoverName, string fallback, bool setLocalizationKey) =>
        GetLocalizedAudioClip(voiceoverName, [fallback], setLocalizationKey);

    public SoundClip? GetLocalizedAudioClip(string voiceoverName, IList<string> fallbacks, bool setLocalizationKey)
    {
        if (!_isLocalized)
            return null;
        foreach (string id in fallbacks)
        {
            // The first locale with a clip wins: for the name hello and the locale de the path is
            // Audio/VO/de/hello.
            if (Assets.ByPath<SoundClip>($"{Folder}{id}/{voiceoverName}") is not { } clip)
                continue;
            if (setLocalizationKey)
                LocalizationKey = id;
            return clip;
        }
        return null;
    }

    public override void OnEnded()
    {
        _audioClip?.UnloadData();
        _audioClip = null;
    }

    public override int GetHashCode() => Mix(Mix(ArbitraryPrime1, base.GetHashCode()), _isLocalized.GetHashCode());

    public static bool operator ==(Voiceover? a, Voiceover? b) => a is null ? b is null : a.Equals(b);

    public static bool operator !=(Voiceover? a, Voiceover? b) => !(a == b);
}
