/*
 * Starts the camera manager, then creates the overlay objects and keeps them across scene loads.
 */
using Corvel.Initialization;

namespace Corvel.Cameras;

public sealed class CamerasInitializer : ModuleInitializer<CamerasSettings>
{
    public override bool IsModuleInitialized => !CameraManager.IsInstanceNull;

    protected override void InitializeModule()
    {
        CameraManager.Init();
        // Missing settings only skip the overlays; the module still succeeds.
        if (Settings is { IsOverlayEnabled: true } settings)
            InitializerUtility.DontDestroyOnLoad(InitializerUtility.Instantiate(settings.Overlays));
        Succeed();
    }
}
