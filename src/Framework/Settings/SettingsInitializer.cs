/*
 * Starts the settings module. It loads the configuration, passes the privacy address to the web
 * view telemetry, loads the stored preferences and applies them to the audio and voiceover
 * managers that exist. Later configuration updates are published through the static
 * ConfigurationUpdated event, which screens subscribe to.
 */
using Corvel.Audio;
using Corvel.Configurations;
using Corvel.Initialization;
using Corvel.Saving.Cloud;
using Corvel.Settings.Configurations;
using Corvel.UI;
using Corvel.Voiceovers;
using Corvel.WebViews;

namespace Corvel.Settings;

/// <summary>Reads the settings' configuration and applies what a parent chose before.</summary>
public sealed class SettingsInitializer : ModuleInitializer
{
    const string ConfigurationPath = "DynamicConfigs/Settings";

    public static event Action<SettingsConfiguration>? ConfigurationUpdated;
    public static SettingsConfiguration? Configuration { get; private set; }
    public override bool IsModuleInitialized => true;

    protected override void InitializeModule()
    {
        // Comes first, because the next steps read from this object.
        Configuration = Load<SettingsConfiguration>(ConfigurationPath);
        Configuration.Updated += OnConfigurationUpdated;
        NativeWebViewTelemetry.PrivacyPolicyUrl = Configuration.GetUrl(SettingsUrlType.PrivacyPolicy);
        // Must precede the Initialize calls below, which copy the preferences into the managers.
        UserPreferences.Load();
        // Preferences are loaded once more when a cloud read completes, since it can finish after
        // this start.
        CoreServices.Get<ICloudSaving>()?.ReadComplete += UserPreferences.Load;
        if (AudioManager.Instance is { } audio)
            Initialize(audio);
        if (VoiceoverManager.Present is { } voices)
            Initialize(voices);
        Succeed();
    }

    public static T Load<T>(string resourcePath)
        where T : DynamicConfiguration => CUIInitializer.Load<T>(resourcePath);

    public static void Initialize(AudioManager? manager)
    {
        if (manager == null)
            throw new ArgumentNullException(nameof(manager));
        // Preferences say what is on while the mute calls say what is off, hence the negation;
        // voiceovers are enabled directly.
        manager.MuteMusic(!UserPreferences.MusicEnabled);
        manager.MuteSFX(!UserPreferences.SoundEffectsEnabled);
        manager.EnableVO(UserPreferences.VoiceoversEnabled);
    }

    public static void Initialize(VoiceoverManager? manager)
    {
        if (manager == null)
            throw new ArgumentNullException(nameof(manager));
        manager.IsEnabled = UserPreferences.VoiceoversEnabled;
    }

    static void OnConfigurationUpdated(DynamicConfiguration configuration)
    {
        if (ConfigurationUpdated is not { } listeners || configuration is not SettingsConfiguration settings)
            return;
        // Replaced before the listeners run, so one that reads the static property sees the new
        // configuration.
        Configuration = settings;
        listeners(settings);
    }
}
