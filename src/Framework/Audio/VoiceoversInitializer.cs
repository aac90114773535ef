/*
 * Sets VoiceoverManager.IsEnabled from the settings and reports success; the module counts as
 * initialized while a manager instance exists.
 */
using Corvel.Initialization;

namespace Corvel.Voiceovers;

public sealed class VoiceoversInitializer : ModuleInitializer<VoiceoversSettings>
{
    public override bool IsModuleInitialized => !VoiceoverManager.IsInstanceNull;

    protected override void InitializeModule()
    {
        VoiceoverManager.Instance.IsEnabled = Settings!.IsAudioEnabled;
        Succeed();
    }
}
