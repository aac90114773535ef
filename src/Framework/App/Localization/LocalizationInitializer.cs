/*
 * Creates the localization service from the configured fonts and registers it in CoreServices; the
 * module counts as initialized once that lookup finds a service.
 */
using Corvel.Initialization;
using Corvel.Localization.Services;

namespace Corvel.Localization.Initialization;

public sealed class LocalizationInitializer : ModuleInitializer<LocalizationSettings>
{
    public override bool IsModuleInitialized => CoreServices.Get<ILocalizationService>() is not null;

    protected override void InitializeModule()
    {
        CoreServices.Set<ILocalizationService>(new LocalizationService(Settings?.Fonts));
        OnSuccess();
    }
}
