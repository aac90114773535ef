/*
 * Gives HomeTab its two switches and runs a popup that is dismissed by pressing it. Disabling
 * clears the listeners of all three controls, while enabling brings back only the popup's own.
 */
namespace Corvel.Debugging.Dashboard;

public sealed class HomeTabLayout : Component
{
    [Authored]
    WidgetToggle? _displayFPSToggle;

    [Authored]
    WidgetToggle? _displayFPSBackgroundToggle;

    /// <summary>Shown together with a message; pressing it dismisses that.</summary>
    [Authored]
    WidgetButton? _popupButton;

    [Authored]
    WidgetText? _popupText;

    Action? _popupClosed;

    public WidgetToggle? DisplayFPSToggle => _displayFPSToggle;
    public WidgetToggle? DisplayFPSBackgroundToggle => _displayFPSBackgroundToggle;

    public void ActivatePopup(string message, Action? closed)
    {
        if (_popupButton == null || _popupText == null)
            return;
        _popupText.Text = message;
        // Callbacks add up: after two messages without a press, the second text shows and one
        // press runs both callbacks.
        _popupClosed += closed;
        _popupButton.Owner.Active = true;
    }

    protected override void OnEnabled() => _popupButton.Live?.Clicked.Add(OnPopupButtonClicked);

    protected override void OnDisabled()
    {
        _displayFPSToggle.Live?.Changed.RemoveAllListeners();
        _displayFPSBackgroundToggle.Live?.Changed.RemoveAllListeners();
        _popupButton.Live?.Clicked.RemoveAllListeners();
    }

    void OnPopupButtonClicked()
    {
        var closed = _popupClosed;
        // Cleared before the call, so a callback runs for one press only.
        _popupClosed = null;
        closed?.Invoke();
        _popupButton.Live?.Owner.Active = false;
    }
}
