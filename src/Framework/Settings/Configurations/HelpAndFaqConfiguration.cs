/*
 * Binds the inherited per-language text to the help document and its title.
 */
namespace Corvel.Settings.Configurations;

public sealed class HelpAndFaqConfiguration : LocalizedTextFileConfiguration
{
    public override string Key => "HelpAndFaq";
    public override string TitleLocalizationKey => "SETTINGS_HELP_BUTTON";
}
