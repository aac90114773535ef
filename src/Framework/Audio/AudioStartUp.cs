/*
 * Starts the audio module: AudioInitializer copies the authored AudioSettings into the shared
 * AudioManager, attaches the pause handler to the manager's owner and then reports success. From
 * then on the handler passes pause and resume on to the manager's effects, looping effects and
 * voice. AudioRouteListener stands apart from that path and turns reported route names into an
 * event, and NativeAudio offers calls that have no effect.
 */
using Corvel.Initialization;

namespace Corvel.Audio
{
    /// <summary>Effects and the voice stand still while the game is paused; music goes on.</summary>
    public sealed class AudioManagerPauseHandler : PausableBehaviour
    {
        /// <summary>
        /// Looked up once on waking, which is why the initializer adds the handler to the manager's
        /// own owner.
        /// </summary>
        AudioManager? _audioManager;

        protected override void OnWake() => _audioManager = Get<AudioManager>();

        protected override void OnPaused()
        {
            // The pattern covers both a manager that was not found and one destroyed since.
            if (_audioManager is not { IsDestroyed: false } audio)
                return;
            audio.PauseSFX();
            audio.PauseAllLoopingSFX();
            audio.PauseVOSFX();
        }

        protected override void OnResumed()
        {
            if (_audioManager is not { IsDestroyed: false } audio)
                return;
            audio.ResumeSFX();
            audio.ResumeAllLoopingSFX();
            audio.ResumeVOSFX();
        }
    }
}

namespace Corvel.Audio.Initialization
{
    public sealed class AudioSettings : ModuleSettings
    {
        [Authored]
        bool _isMusicEnabled = true;

        [Authored]
        bool _isSoundEffectsEnabled = true;

        [Authored]
        bool _isVoiceoversEnabled = true;

        [Authored]
        bool _isVoiceoverLocalized = true;

        [Authored]
        bool _isVoiceOverAddressable;
        public bool IsMusicEnabled => _isMusicEnabled;
        public bool IsSoundEffectsEnabled => _isSoundEffectsEnabled;
        public bool IsVoiceoversEnabled => _isVoiceoversEnabled;
        public bool IsVoiceoverLocalized => _isVoiceoverLocalized;
        public bool IsVoiceOverAddressable => _isVoiceOverAddressable;
    }

    public sealed class AudioInitializer : ModuleInitializer<AudioSettings>
    {
        /// <summary>
        /// True as soon as a manager exists, which can be before InitializeModule has applied the
        /// settings.
        /// </summary>
        public override bool IsModuleInitialized => !AudioManager.IsInstanceNull;

        protected override void InitializeModule()
        {
            var (audio, settings) = (AudioManager.Instance!, Settings!);
            // Music and effects are stored as muted, so their switches are inverted:
            // IsMusicEnabled false gives IsMusicMuted true. The voice flags go over unchanged.
            audio.IsMusicMuted = !settings.IsMusicEnabled;
            audio.IsSFXMuted = !settings.IsSoundEffectsEnabled;
            audio.IsVOEnabled = settings.IsVoiceoversEnabled;
            audio.UseLocalizedVO = settings.IsVoiceoverLocalized;
            audio.UseAddressableVO = settings.IsVoiceOverAddressable;
            audio.Owner.Add<AudioManagerPauseHandler>();
            // Last, so that success is not reported if a step above throws.
            Succeed();
        }
    }
}

namespace Corvel.Audio.Interop
{
    /// <summary>Where the sound comes out.</summary>
    public sealed class AudioRouteListener : Component
    {
        public const string AirplayRoute = "Airplay";
        public const string HeadphonesRoute = "Headphones";
        public const string SpeakerRoute = "Speaker";
        static AudioRouteListener? s_instance;

        /// <summary>
        /// A Statics reset empties the field, so the next use of Instance makes a new listener
        /// instead of returning the old one.
        /// </summary>
        static AudioRouteListener() => Statics.OnReset(() => s_instance = null);

        public event Action<string>? OnAudioRouteChanged;
        public string CurrentAudioRoute { get; private set; } = "Unknown";
        public static bool IsInstanceNull => s_instance == null;
        public static AudioRouteListener Instance => s_instance ??= new SceneObject(nameof(AudioRouteListener)).Add<AudioRouteListener>();

        protected override void OnWake()
        {
            s_instance ??= this;
            Owner.Keep();
        }

        protected override void OnDestroyed() => s_instance = null;

        [Callable]
        public void AudioRouteChangedCallback(string newAudioRoute)
        {
            if (newAudioRoute == CurrentAudioRoute)
                return;
            // Changed before the event, so that listeners already read the new route.
            CurrentAudioRoute = newAudioRoute;
            OnAudioRouteChanged?.Invoke(newAudioRoute);
        }
    }

    public static class NativeAudio
    {
        public static void Init() { }

        public static void Close() { }

        public static void ForceSpeaker() { }

        public static void SetRingSilentSwitch(bool enable) { }

        public static bool AreHeadphonesPluggedIn() => false;
    }
}
