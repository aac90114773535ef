using Corvel.Authentication.Android;
using Corvel.Authentication.iOS;
using Corvel.Authentication.Services;
using Corvel.Initialization;

namespace Corvel.Authentication.Initialization;

/// <summary>Registers what tells whether this is one of the makers' own devices.</summary>
public sealed class AuthenticationInitializer : ModuleInitializer
{
    public override bool IsModuleInitialized => CoreServices.Get<IAuthenticationService>() is not null;

    protected override void InitializeModule()
    {
        var service = CoreServices.Get<IAuthenticationService>() ?? CreateService();
        service.Refresh();
        CoreServices.Set<IAuthenticationService>(service);
        Succeed();
    }

    public static IAuthenticationService CreateService() =>
        App.Platform switch
        {
            Platform.IOS when !App.IsEditor => new iOSAuthenticationService(),
            Platform.Android when !App.IsEditor => new AndroidInternalAppAuthenticationService(),
            _ => new AuthenticationService(),
        };
}
