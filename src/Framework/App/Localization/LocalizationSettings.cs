/*
 * Carries the configured fonts that LocalizationInitializer passes to the localization service.
 */
using Corvel.Initialization;
using Corvel.Localization.Assets;

namespace Corvel.Localization.Initialization;

public sealed class LocalizationSettings : ModuleSettings
{
    public List<LocalizedFont> Fonts = [];
}
