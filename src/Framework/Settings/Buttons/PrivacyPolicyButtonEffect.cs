/*
 * Supplies the privacy policy's title and text for the popup without a page.
 */
namespace Corvel.Settings.ButtonEffects;

public class PrivacyPolicyButtonEffect : UrlAltPopupButtonEffect
{
    protected override string Title => Configuration?.PrivacyPolicyTitle ?? "";
    protected override string Text => Configuration?.PrivacyPolicy ?? "";
}
