using Corvel.AgeGates;
using Corvel.Platforms;
using Corvel.UI;
using Corvel.UI.Dialogs;

namespace Corvel.Legal;

/// <summary>A link of the notice as a button of its own.</summary>
public class LegalLink : Component
{
    [Authored]
    CUIText? _label;

    [Authored]
    OpenLinkButtonEffect? _effect;

    public void Setup(PopupItem item)
    {
        _label.Live?.SetLocalizationKey(item.TextKey);
        if (_effect != null)
        {
            _effect.URL = item.UrlMap.Url;
            _effect.UseAgeGate = item.UseAgeGate;
            _effect.Tag = item.Tag;
        }
    }
}

static class LegalPage
{
    /// <summary>Calls back once a grown-up has agreed, at once where nobody is asked.</summary>
    public static void AskFirst(bool useAgeGate, Action open)
    {
        if (!useAgeGate)
        {
            open();
            return;
        }
        var gate = new AgeGateBuilder();
        gate.Succeeded += open;
        gate.ShowAgeGate();
    }

    public static void Open(string url)
    {
        if (Uri.TryCreate(url, UriKind.Absolute, out var address))
            CoreServices.Get<IPlatformService>()?.UriHandler.Open(address);
    }
}

/// <summary>Opens a page, with a grown-up's consent.</summary>
public class OpenLinkButtonEffect : CUIButtonEffect
{
    [Authored]
    CUIText? _label;

    public string URL = "";
    public bool UseAgeGate;
    public LinkTag Tag;
    protected readonly Dictionary<string, string> TelemetryParameters = [];

    protected override void OnButtonPressed(ICUIButton button)
    {
        base.OnButtonPressed(button);
        if (NetworkReachabilityDialog.EvaluateConnectivity())
            LegalPage.AskFirst(UseAgeGate, OpenURL);
    }

    protected virtual void OpenURL()
    {
        LogTelemetry();
        if (Tag != LinkTag.Undefined)
            LegalRequirementsManager.AddClick(Tag);
        LegalPage.Open(URL);
    }

    protected virtual void LogTelemetry()
    {
        TelemetryParameters["Link"] = _label == null ? "" : _label.Value;
        LegalPopupTelemetry.LogEvent("Link", TelemetryParameters);
    }
}

/// <summary>The sign of the board that rates games by age, when it may be tapped.</summary>
public class ESRBButtonEffect : OpenLinkButtonEffect
{
    protected override void OnButtonPressed(ICUIButton button)
    {
        if (LegalRequirementsManager.Configuration is not { EsrbLogo: { CanTap: true } logo })
            return;
        URL = logo.Url ?? "";
        UseAgeGate = logo.UseAgeGate;
        base.OnButtonPressed(button);
    }

    protected override void LogTelemetry()
    {
        TelemetryParameters["Logo"] = "ESRB";
        LegalPopupTelemetry.LogEvent("Logo", TelemetryParameters);
    }
}

/// <summary>Opens the links inside the notice's text.</summary>
public class LinkHandler : Component, IClicked
{
    [Authored(Find = FindIn.Self)]
    CUIText? _richText;

    public void OnClicked(PointerEvent e)
    {
        if (
            _richText == null
            || LegalRequirementsManager.Configuration is not { } settings
            || _richText.LinkAt(e.Position, e.Camera) is not { } id
        )
            return;
        if (
            settings.Links.Where(link => link.TextKey == id).ToArray() is not [var item, ..]
            || !NetworkReachabilityDialog.EvaluateConnectivity()
        )
            return;
        LegalPage.AskFirst(settings.LinksUseAgeGate, () =>
        {
            LegalRequirementsManager.AddClick(item.Tag);
            LegalPage.Open(item.UrlMap.Url);
        });
        LegalPopupTelemetry.LogEvent("Link", new() { ["Link"] = item.Tag.ToString() });
    }
}

public class TelemetryEventButtonEffect : CUIButtonEffect
{
    protected override void OnButtonReleased(ICUIButton button)
    {
        base.OnButtonReleased(button);
        LegalPopupTelemetry.LogEvent(LegalPopupTelemetry.ConfirmPressed);
    }
}
