using Corvel.Initialization;

namespace Corvel.Analytics.Amplitude;

public sealed class AmplitudeInitializer : ModuleInitializer<AmplitudeSettings>
{
    public override bool IsModuleInitialized => AmplitudeWrapper.Initialized;

    protected override void InitializeModule()
    {
        AmplitudeWrapper.Load();
        if (Settings is { IsSearchAdAttributionEnabled: true })
            SearchAdAttributionDetailsListener.PrewarmInstance();
        Succeed();
    }
}
