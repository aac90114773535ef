namespace Corvel.Debugging.Dashboard.Console;

public sealed class EngineConsoleTabLayout : ConsoleTabLayout
{
    [Authored]
    WidgetToggle? _stackTraceToggle;

    public WidgetToggle? StackTraceToggle => _stackTraceToggle;

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _stackTraceToggle.Live?.Changed.RemoveAllListeners();
    }
}
