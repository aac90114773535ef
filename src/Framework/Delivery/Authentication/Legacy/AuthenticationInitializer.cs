using Corvel.Authentication.Legacy.Services;
using Corvel.Initialization;

namespace Corvel.Authentication.Legacy.Initialization;

public sealed class AuthenticationInitializer : ModuleInitializer
{
    public override bool IsModuleInitialized => CoreServices.Get<IAuthenticationService>() is not null;

    protected override void InitializeModule()
    {
        CoreServices.Set<IAuthenticationService>(new AuthenticationService());
        Succeed();
    }
}
