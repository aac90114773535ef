using Corvel.AgeGates;
using Corvel.Platforms;
using Corvel.Settings.Configurations;
using Corvel.UI;
using Corvel.UI.Dialogs;

namespace Corvel.Settings.ButtonEffects;

/// <summary>Something that only grown-ups may set off.</summary>
public class AgeGateButtonEffect : CUIButtonEffect, ISettingsConfigurable
{
    [Authored]
    string _flowAction = SettingsConfiguration.Defaults.AgeGateFlowAction;

    [Authored]
    AgeGateChallengeType _challengeType;

    [Authored]
    bool _showLeavingAgeGate = true;

    [Authored]
    protected bool _useAgeGate = true;

    SettingsConfiguration? _configuration;

    public virtual SettingsConfiguration? Configuration
    {
        get => _configuration;
        set
        {
            if (value != null)
            {
                _configuration = value;
                _flowAction = value.AgeGateFlowAction;
            }
        }
    }

    protected virtual bool ArePreconditionsSatisfied() => true;

    protected virtual void OnAgeGateCancellation() { }

    protected virtual void OnAgeGateFailure() { }

    protected virtual void OnAgeGateSuccess() { }

    protected override void OnButtonReleased(ICUIButton button)
    {
        base.OnButtonReleased(button);
        if (!ArePreconditionsSatisfied())
            return;
        if (!_useAgeGate)
        {
            OnAgeGateSuccess();
            return;
        }
        var gate = new AgeGateBuilder
        {
            ChallengeType = _challengeType,
            ShowLeavingAgeGate = _showLeavingAgeGate,
            FlowAction = _flowAction,
        };
        gate.Cancelled += OnAgeGateCancellation;
        gate.Failed += OnAgeGateFailure;
        gate.Succeeded += OnAgeGateSuccess;
        gate.ShowAgeGate();
    }

    protected override void OnConfigurationUpdated(CorvelUIConfiguration? configuration)
    {
        base.OnConfigurationUpdated(configuration);
        if (configuration?.ButtonEffectsSettings.GetValueOrDefault(ConfigID) is not { } settings)
            return;
        if (settings.FlowAction.Length > 0)
            _flowAction = settings.FlowAction;
        settings.UseAgeGate(ref _useAgeGate);
    }
}

/// <summary>Leads to a page in the browser.</summary>
public class OpenUrlButtonEffect : AgeGateButtonEffect
{
    [Authored]
    SettingsUrlType _urlType;

    protected virtual string Url => Configuration?.GetUrl(_urlType) ?? "";

    protected override bool ArePreconditionsSatisfied() => NetworkReachabilityDialog.EvaluateConnectivity();

    protected override void OnAgeGateSuccess() => OpenUrl(Url);

    protected virtual void OpenUrl(string url)
    {
        if (Uri.TryCreate(url, UriKind.Absolute, out var address))
            CoreServices.Get<IPlatformService>()?.UriHandler.Open(address);
    }
}

/// <summary>Shows the text that comes with the game wherever there is no page of it.</summary>
public abstract class UrlAltPopupButtonEffect : OpenUrlButtonEffect
{
    public static class FlowActions
    {
        public const string Close = "CLOSE";
    }

    public bool IsMessageTextScrollable = true;
    protected abstract string Title { get; }
    protected abstract string Text { get; }

    bool HasPage => !string.IsNullOrEmpty(Url);

    protected override bool ArePreconditionsSatisfied() => !HasPage || base.ArePreconditionsSatisfied();

    protected override void OnButtonReleased(ICUIButton button)
    {
        if (HasPage)
            base.OnButtonReleased(button);
        else
            OpenAlternatePopup(); // nobody leaves the game for it
    }

    protected void OpenAlternatePopup()
    {
        var dialog = new DialogBuilder
        {
            TitleText = Title,
            MessageText = IsMessageTextScrollable ? "" : Text,
            ScrollMessageText = IsMessageTextScrollable ? Text : "",
            ConfirmButtonText = CUIText.GetLocalizedText(DialogBuilder.ConfirmText, "OK"),
        };
        dialog.Confirmed += Close;
        dialog.ShowDialog();
    }

    static void Close() => SettingsFunctionHandler.TriggerFlowAction(FlowActions.Close);
}

public class PrivacyPolicyButtonEffect : UrlAltPopupButtonEffect
{
    protected override string Title => Configuration?.PrivacyPolicyTitle ?? "";
    protected override string Text => Configuration?.PrivacyPolicy ?? "";
}

public class UserAgreementButtonEffect : UrlAltPopupButtonEffect
{
    protected override string Title => Configuration?.UserAgreementTitle ?? "";
    protected override string Text => Configuration?.UserAgreement ?? "";
}

public class HelpAndFaqOpenUrlButtonEffect : UrlAltPopupButtonEffect
{
    protected override string Title => Configuration?.HelpAndFaqTitle ?? "";
    protected override string Text => Configuration?.HelpAndFaq ?? "";
}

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
