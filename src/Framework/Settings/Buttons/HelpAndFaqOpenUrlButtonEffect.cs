using System.Text.Json;

namespace Corvel.Settings.ButtonEffects;

public class HelpAndFaqOpenUrlButtonEffect : UrlAltPopupButtonEffect
{
    protected override string Title => Configuration?.HelpAndFaqTitle ?? "";
    protected override string Text => Configuration?.HelpAndFaq ?? "";

    /// <summary>The help page's form knows the system and the model.</summary>
    protected override string ProcessJavascript(string script) =>
        $"var corvelFormData={JsonSerializer.Serialize($"{Device.OperatingSystemText}\n{Device.Model}")};\n{script}";
}
