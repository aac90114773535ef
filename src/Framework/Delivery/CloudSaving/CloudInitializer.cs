using Corvel.Initialization;

namespace Corvel.Saving.Cloud;

/// <summary>Stands behind the save manager, and before the modules that reload their values when the server's have come.</summary>
public sealed class CloudInitializer : ModuleInitializer<CloudSettings>
{
    public override bool IsModuleInitialized => false;

    protected override void InitializeModule()
    {
        var saving = new CloudSaving();
        saving.Initialize(
            () =>
            {
                CoreServices.Set<ICloudSaving>(saving);
                Succeed();
            },
            () => Fail("The keys are missing.")
        );
    }
}
