/*
 * Binds the inherited per-language text to the user agreement document and its title.
 */
namespace Corvel.Settings.Configurations;

public sealed class UserAgreementConfiguration : LocalizedTextFileConfiguration
{
    public override string Key => "UserAgreement";
    public override string TitleLocalizationKey => "SETTINGS_USER_AGREEMENT_BUTTON";
}
