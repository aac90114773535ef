/*
 * Registers one `PermissionsService` under its interface; the module counts as initialized once a
 * lookup of that interface finds an instance.
 */
using Corvel.Initialization;

namespace Corvel.Permissions;

public sealed class PermissionsInitializer : ModuleInitializer
{
    public override bool IsModuleInitialized => CoreServices.Get<IPermissionsService>() is not null;

    protected override void InitializeModule()
    {
        CoreServices.Set<IPermissionsService>(new PermissionsService());
        Succeed();
    }
}
