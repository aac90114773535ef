/*
 * Binds the inherited per-language text to the privacy policy document and its title.
 */
namespace Corvel.Settings.Configurations;

public sealed class PrivacyPolicyConfiguration : LocalizedTextFileConfiguration
{
    public override string Key => "PrivacyPolicy";
    public override string TitleLocalizationKey => "SETTINGS_PRIVACY_POLICY_BUTTON";
}
