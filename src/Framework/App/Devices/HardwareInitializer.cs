/*
 * Builds the hardware service, adds the pen, publishes the service and passes the aspect settings
 * to the first display. The permissions service must be registered beforehand, since
 * HardwareService throws on null.
 */
using Corvel.Hardware.Devices;
using Corvel.Hardware.Services;
using Corvel.Initialization;
using Corvel.Permissions;

namespace Corvel.Hardware.Initialization;

public sealed class HardwareInitializer : ModuleInitializer<HardwareSettings>
{
    public override bool IsModuleInitialized => CoreServices.Get<IHardwareService>() is not null;

    protected override void InitializeModule()
    {
        var service = new HardwareService(CoreServices.Get<IPermissionsService>()!);
        // The explicit type argument is the lookup key; an inferred GenericStylus would not be
        // found as IStylus.
        service.AddDevice<IStylus>(new GenericStylus());
        CoreServices.Set<IHardwareService>(service);
        // Without settings the display keeps its own limits.
        if (service.TryGetDevice<IDisplay>(out var display) && Settings is { } settings)
        {
            display!.MaxAspectRatio = settings.MaxAspectRatio;
            display.MinAspectRatio = settings.MinAspectRatio;
            display.SplitScreenAspectProfile = settings.SplitScreenAspectProfile;
            foreach (var profile in settings.ScreenAspectProfiles)
                if (profile is not null)
                    display.AddProfile(profile);
        }
        Succeed();
    }
}
