/*
 * Stores the choices of the settings through SaveManager and pushes the advertising, music, sound
 * and voiceover ones to their managers. Four keys are static properties that
 * SettingsConfiguration.Load fills, so that has to run before Load here. Load first runs the
 * legacy transfer and then applies what is stored. The property setters save and, where a manager
 * is concerned, apply in the same call, while static events tell listeners about keys and values.
 */
using Corvel.Advertising.Helpers;
using Corvel.Audio;
using Corvel.Saving;
using Corvel.Voiceovers;

namespace Corvel.Settings.Configurations;

/// <summary>What a parent chose on the settings page. It is applied at once and never overwritten by the game.</summary>
public static class UserPreferences
{
    const string Tag = "Settings";
    /// <summary>
    /// Fixed here, unlike the other four keys, so this choice does not depend on a loaded
    /// configuration.
    /// </summary>
    const string AdvertisementsEnabledKey = "AdvertisementPromoKey";

    public static class Defaults
    {
        public const bool AdvertisementsEnabled = true;
        public const bool MobileDataEnabled = false;
        public const bool MusicEnabled = true;
        public const bool SoundEffectsEnabled = true;
        public const bool VoiceoversEnabled = true;
    }

    public static class LegacyKeys
    {
        public const string AdvertisementsEnabled = "isAdvertisementEnabled";
        public const string MobileDataEnabled = "isCellDataEnabled";
        public const string MusicEnabled = "isMusicOn";
        public const string SoundEffectsEnabled = "isSFXOn";
        public const string VoiceoversEnabled = "isVOSFXOn";
    }

    public static event Action<string>? PreferenceDeleted;
    /// <summary>
    /// Raised by each Load&lt;T&gt;, even when the key is empty and the value is only the default.
    /// </summary>
    public static event Action<string?, object?>? PreferenceLoaded;
    public static event Action<string?, object?>? PreferenceSaved;
    public static string? MobileDataEnabledKey { get; set; }
    public static string? MusicEnabledKey { get; set; }
    public static string? SoundEffectsEnabledKey { get; set; }
    public static string? VoiceoversEnabledKey { get; set; }

    public static bool AdvertisementsEnabled
    {
        get => AreAdvertisementsEnabled();
        set => SetAdvertisementsEnabled(value);
    }
    public static bool MobileDataEnabled
    {
        get => Load(MobileDataEnabledKey, Defaults.MobileDataEnabled);
        // Only stores the value; no manager is told, unlike with the other setters.
        set => Save(MobileDataEnabledKey, value);
    }
    public static bool MusicEnabled
    {
        get => Load(MusicEnabledKey, Defaults.MusicEnabled);
        set => SetMusicEnabled(value, true);
    }
    public static bool SoundEffectsEnabled
    {
        get => Load(SoundEffectsEnabledKey, Defaults.SoundEffectsEnabled);
        set => SetSoundEffectsEnabled(value, true);
    }
    /// <summary>
    /// VoiceoversEnabled falls back to true when nothing is stored, so this is what tells a stored
    /// choice from the default.
    /// </summary>
    public static bool HasVoiceoversChoice =>
        !string.IsNullOrEmpty(VoiceoversEnabledKey) && SaveManager.Instance.ContainsKey(VoiceoversEnabledKey);
    public static bool VoiceoversEnabled
    {
        get => Load(VoiceoversEnabledKey, Defaults.VoiceoversEnabled);
        set => SetVoiceoversEnabled(value, true);
    }

    public static bool AreAdvertisementsEnabled() => Load(AdvertisementsEnabledKey, Defaults.AdvertisementsEnabled);

    public static void SetAdvertisementsEnabled(bool isEnabled)
    {
        // There is no saveState here, so Load writes the advertising choice back while it applies
        // it.
        Save(AdvertisementsEnabledKey, isEnabled);
        AdvertisementHelper.AreAdvertisementsEnabled = isEnabled;
    }

    /// <summary>
    /// With saveState false the change is applied but not stored, as Load needs for a value it has
    /// just read.
    /// </summary>
    public static void SetMusicEnabled(bool isEnabled, bool saveState)
    {
        if (saveState)
            Save(MusicEnabledKey, isEnabled);
        // The manager takes the opposite sense: enabled true becomes mute false. Without an
        // AudioManager the choice is still saved, and Load can apply it later.
        AudioManager.Instance?.MuteMusic(!isEnabled);
    }

    public static void SetSoundEffectsEnabled(bool isEnabled, bool saveState)
    {
        if (saveState)
            Save(SoundEffectsEnabledKey, isEnabled);
        AudioManager.Instance?.MuteSFX(!isEnabled);
    }

    public static void SetVoiceoversEnabled(bool isEnabled, bool saveState)
    {
        if (saveState)
            Save(VoiceoversEnabledKey, isEnabled);
        // EnableVO takes the flag as it is, not inverted like the two mute calls. VoiceoverManager
        // keeps its own switch, so both have to be set together.
        AudioManager.Instance?.EnableVO(isEnabled);
        VoiceoverManager.Instance.IsEnabled = isEnabled;
    }

    public static void Load()
    {
        // Comes first, because the getters below read the current keys and would otherwise miss a
        // value the transfer is about to save there.
        TransferLegacySettings();
        SetAdvertisementsEnabled(AreAdvertisementsEnabled());
        SetMusicEnabled(MusicEnabled, false);
        SetSoundEffectsEnabled(SoundEffectsEnabled, false);
        SetVoiceoversEnabled(VoiceoversEnabled, false);
    }

    public static void TransferLegacySettings()
    {
        TransferValue(LegacyKeys.MobileDataEnabled, MobileDataEnabledKey, Defaults.MobileDataEnabled);
        TransferValue(LegacyKeys.MusicEnabled, MusicEnabledKey, Defaults.MusicEnabled);
        TransferValue(LegacyKeys.SoundEffectsEnabled, SoundEffectsEnabledKey, Defaults.SoundEffectsEnabled);
        TransferValue(LegacyKeys.VoiceoversEnabled, VoiceoversEnabledKey, Defaults.VoiceoversEnabled);
    }

    public static void TransferValue<T>(string fromKey, string? toKey, T defaultValue)
    {
        // Without a target key nothing is touched, so a later call can still make the transfer
        // once the key is set.
        if (!Preferences.Has(fromKey) || string.IsNullOrEmpty(toKey))
            return;
        // Saved under the new key before the old one is deleted; the other order would lose the
        // choice.
        Save(toKey, Load(fromKey, defaultValue));
        Delete(fromKey);
    }

    /// <summary>
    /// The run-time type of defaultValue selects the SaveManager overload: true loads a bool, 1 an
    /// int and 1f a float. With an empty key the default is returned without asking SaveManager.
    /// </summary>
    public static T Load<T>(string? key, T defaultValue = default!)
    {
        object? value = defaultValue;
        if (!string.IsNullOrEmpty(key))
            switch (defaultValue)
            {
                case bool b:
                    value = SaveManager.Instance.Load(key, b);
                    break;
                case float f:
                    value = SaveManager.Instance.Load(key, f);
                    break;
                case int i:
                    value = SaveManager.Instance.Load(key, i);
                    break;
                // A null default matches no type pattern, so strings are recognised by the type
                // argument instead. For an unsupported type the error is logged and the default is
                // returned.
                default:
                    if (typeof(T) == typeof(string))
                        value = SaveManager.Instance.Load(key, defaultValue as string);
                    else
                        Zizorada.LogErrorFormat(Tag, "Unable to load object of type \"{0}\".", typeof(T).Name);
                    break;
            }
        PreferenceLoaded?.Invoke(key, value);
        return (T)value!;
    }

    public static void Save(string? key, object? value)
    {
        // An empty key or a null value is logged and ends the call before anything is stored or
        // PreferenceSaved is raised.
        if (string.IsNullOrEmpty(key))
        {
            Zizorada.LogError(Tag, "Key is null or empty.");
            return;
        }
        switch (value)
        {
            case null:
                Zizorada.LogErrorFormat(Tag, "Value for key \"{0}\" is null.", key);
                return;
            case bool b:
                SaveManager.Instance.Save(key, b);
                break;
            case float f:
                SaveManager.Instance.Save(key, f);
                break;
            case int i:
                SaveManager.Instance.Save(key, i);
                break;
            case string s:
                SaveManager.Instance.Save(key, s);
                break;
            default:
                Zizorada.LogErrorFormat(Tag, "Unable to save object of type \"{0}\".", value.GetType().Name);
                break;
        }
        PreferenceSaved?.Invoke(key, value);
    }

    public static void Delete(string key)
    {
        // Removed before the event, so a listener that looks the key up finds it already gone.
        SaveManager.Instance.Remove(key);
        PreferenceDeleted?.Invoke(key);
    }
}
