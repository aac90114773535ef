namespace Corvel.Settings.ButtonEffects;

public class HelpAndFaqOpenUrlButtonEffect : UrlAltPopupButtonEffect
{
    protected override string Title => Configuration?.HelpAndFaqTitle ?? "";
    protected override string Text => Configuration?.HelpAndFaq ?? "";
}
