/*
 * Shows either a show or a hide button and passes each press on to the DebugService. OnWake hooks
 * both buttons and reads the service's state, so a layout made while the interface is hidden
 * offers to show it. A press changes the own flag, then the buttons, then the service.
 */
namespace Corvel.QZB.Debugging.Dashboard;

/// <summary>Offers the one of its two buttons that changes something.</summary>
public sealed class MarketingTabLayout : Component
{
    [Authored]
    WidgetButton? _showUIButton;

    [Authored]
    WidgetButton? _hideUIButton;

    bool _isUIHidden;

    protected override void OnWake()
    {
        _showUIButton.Live?.Clicked.Add(RevealUI);
        _hideUIButton.Live?.Clicked.Add(HideUI);
        // Without a service the interface counts as shown.
        _isUIHidden = CoreServices.Get<DebugService>() is { IsUIHidden: true };
        RefreshUIButton();
    }

    void RefreshUIButton()
    {
        _hideUIButton.Live?.Owner.Active = !_isUIHidden;
        _showUIButton.Live?.Owner.Active = _isUIHidden;
    }

    void HideUI()
    {
        _isUIHidden = true;
        RefreshUIButton();
        CoreServices.Get<DebugService>()?.HideUI();
    }

    void RevealUI()
    {
        _isUIHidden = false;
        RefreshUIButton();
        CoreServices.Get<DebugService>()?.RevealUI();
    }
}
