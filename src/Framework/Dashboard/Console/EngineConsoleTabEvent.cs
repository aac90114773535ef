namespace Corvel.Debugging.Dashboard.Console;

public sealed class EngineConsoleTabEvent(string logString, string stackTrace, LogLevel logType, WidgetText? text)
    : ConsoleTabEvent(logString, text)
{
    /// <summary>With its colour.</summary>
    public string LogString { get; } = logString;
    public string StackTrace { get; } = stackTrace;
    public LogLevel LogType { get; } = logType;
}
