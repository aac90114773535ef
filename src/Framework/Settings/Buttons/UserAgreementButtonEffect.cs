/*
 * Supplies the user agreement's title and text for the popup without a page.
 */
namespace Corvel.Settings.ButtonEffects;

public class UserAgreementButtonEffect : UrlAltPopupButtonEffect
{
    protected override string Title => Configuration?.UserAgreementTitle ?? "";
    protected override string Text => Configuration?.UserAgreement ?? "";
}
