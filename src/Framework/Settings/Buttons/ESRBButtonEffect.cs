using Corvel.Settings.Configurations;
using Corvel.UI;

namespace Corvel.Settings.ButtonEffects;

/// <summary>The sign of the board that rates games by age; it may lead to the board's page.</summary>
public class ESRBButtonEffect : OpenUrlButtonEffect
{
    protected override string Url => Logo.Url ?? "";
    static ExternalLogo Logo => SettingsInitializer.Configuration?.ESRBLogo ?? default;

    protected override void OnWake()
    {
        base.OnWake();
        Owner.Active = Logo.Show;
    }

    protected override void OnButtonReleased(ICUIButton button)
    {
        if (!Logo.CanTap)
            return;
        _useAgeGate = Logo.UseAgeGate;
        base.OnButtonReleased(button);
    }
}
