using Corvel.Authentication;
using Corvel.Initialization;

namespace Corvel.Debugging.Dashboard.Initialization;

/// <summary>Brings the gesture that opens the developers' window, where there may be one at all.</summary>
public sealed class DashboardInitializer : ModuleInitializer
{
    public override bool IsModuleInitialized => true;

    protected override void InitializeModule()
    {
        if (BuildInfo.IsDevelopmentBuild || CoreServices.Get<IAuthenticationService>() is { IsAuthenticated: true })
        {
            DashboardActivator.Initialize();
            Dashboard.Prewarm();
        }
        Succeed();
    }
}
