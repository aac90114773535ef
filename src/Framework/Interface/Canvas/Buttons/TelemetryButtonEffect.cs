using Corvel.Analytics;

namespace Corvel.UI;

public class TelemetryButtonEffect : CUIButtonEffect
{
    [Authored]
    string _eventName = "";

    [Authored]
    bool _logDeselectedEvent;

    [Authored]
    bool _logPressedEvent;

    [Authored]
    bool _logReleasedEvent;

    [Authored]
    bool _logSelectedEvent;

    [Authored]
    bool _ignoreWhitelist = true;

    readonly Dictionary<string, string> _parameters = [];

    public Dictionary<string, string> Parameters => _parameters;

    void LogEvent(string eventType)
    {
        if (Button is CUIToggle toggle)
            _parameters["Toggled"] = (!toggle.IsOn).ToString(); // what it becomes by this tap
        CorvelTelemetry.LogEvent(_eventName + "_" + eventType, _parameters, _ignoreWhitelist);
    }

    protected override void OnButtonDeselected(ICUIButton button)
    {
        base.OnButtonDeselected(button);
        if (_logDeselectedEvent)
            LogEvent("Deselected");
    }

    protected override void OnButtonPressed(ICUIButton button)
    {
        base.OnButtonPressed(button);
        if (_logPressedEvent)
            LogEvent("Tapped");
    }

    protected override void OnButtonReleased(ICUIButton button)
    {
        base.OnButtonReleased(button);
        if (_logReleasedEvent)
            LogEvent("Released");
    }

    protected override void OnButtonSelected(ICUIButton button)
    {
        base.OnButtonSelected(button);
        if (_logSelectedEvent)
            LogEvent("Selected");
    }
}
