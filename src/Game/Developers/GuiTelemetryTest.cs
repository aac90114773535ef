/*
 * Draws a column of buttons that try out telemetry by hand: a context is started, given events,
 * then logged, ended or cleared. OnDebugGui draws each button and acts on its press in the same
 * call, and random numbers set the names and values of repeated presses apart.
 */
namespace Corvel.Analytics.Debugging;

/// <summary>Buttons to try out contexts.</summary>
public sealed class GuiTelemetryTest : Component
{
    bool _enableTelemetry = true;

    protected override void OnDebugGui()
    {
        // Starts at zero in each call and grows with each button, so a button that is drawn only
        // sometimes would shift those after it.
        int row = 0;
        if (Button($"Telemetry Enabled: {_enableTelemetry}"))
            _enableTelemetry = !_enableTelemetry;
        if (Button("Start Context"))
        {
            string name = $"Corvel Telemetry Test{Random.Range(0, 10000)}";
            CorvelTelemetry.StartContext(new TelemetryContext(name, true));
            // The switch decides only on this event; the context starts either way.
            if (_enableTelemetry)
                CorvelTelemetry.LogEvent(name);
        }
        if (Button("Add Carrot event"))
            Add("Carrot", "CarrotName", "Radish");
        if (Button("Add Yuzette event"))
            Add("Yuzette", "YuzetteName", "Yuzette");
        if (Button("End Context"))
            CorvelTelemetry.EndContext();
        if (Button("Clear Context"))
            CorvelTelemetry.ClearContext();
        if (Button("Get full Context"))
            Log.Info("Full Context = " + CorvelTelemetry.GetFullContext());
        if (Button("UI Button"))
            CorvelTelemetry.LogEvent(GameConstants.GO_TO_MAIN_MENU_ACTION, new() { ["Full Context"] = CorvelTelemetry.GetFullContext() });

        // In a window 600 high the first button lies at 540 and the second at 480, 10 apart as
        // each is 50 high.
        bool Button(string text) => DebugGui.Button(new Area(10, Window.Height - 60 - row++ * 60, 320, 50), text);
    }

    static void Add(string name, string parameter, string value)
    {
        var e = new TelemetryEvent(name);
        e.AddParameter(parameter, $"{value}{Random.Range(0, 10000)}");
        // With no current context the event is dropped.
        CorvelTelemetry.GetCurrentContext()?.AddEvent(e);
    }
}
