/*
 * Copies the audio settings to the existing AudioManager and adds the pause handler to its owner.
 */
using Corvel.Initialization;

namespace Corvel.Audio.Initialization;

public sealed class AudioInitializer : ModuleInitializer<AudioSettings>
{
    public override bool IsModuleInitialized => !AudioManager.IsInstanceNull;

    protected override void InitializeModule()
    {
        var (audio, settings) = (AudioManager.Instance!, Settings!);
        // Settings say what is enabled, the manager what is muted, hence the negation for music
        // and effects only.
        audio.IsMusicMuted = !settings.IsMusicEnabled;
        audio.IsSFXMuted = !settings.IsSoundEffectsEnabled;
        audio.IsVOEnabled = settings.IsVoiceoversEnabled;
        audio.UseLocalizedVO = settings.IsVoiceoverLocalized;
        audio.UseAddressableVO = settings.IsVoiceOverAddressable;
        audio.Owner.Add<AudioManagerPauseHandler>();
        Succeed();
    }
}
