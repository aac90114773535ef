/*
 * Holds one step until it can be reported; the attributes are the caller's dictionary, not a copy.
 */
namespace Corvel.Backtrace.Wrapper;

public sealed class BreadcrumbData(string message, LogLevel logType, IDictionary<string, string>? attributes)
{
    public string Message { get; } = message;
    public LogLevel LogType { get; } = logType;
    public IDictionary<string, string>? Attributes { get; } = attributes;
}
