/*
 * Pairs a read-only record of one step with a static front for `BacktraceWrapper`. Calls on the
 * front go straight through, and `BacktraceWrapper` decides whether the crash client gets them now
 * or they wait in a queue.
 */
namespace Corvel.Backtrace.Wrapper
{
    public sealed class BreadcrumbData(string message, LogLevel logType, IDictionary<string, string>? attributes)
    {
        public string Message { get; } = message;
        public LogLevel LogType { get; } = logType;
        public IDictionary<string, string>? Attributes { get; } = attributes;
    }
}

namespace Corvel.Debugging.Backtrace
{
    using Corvel.Backtrace.Wrapper;

    public static class CorvelBacktraceWrapper
    {
        public static void SetAttributes(IDictionary<string, string>? attributes)
        {
            // Null means there is nothing to set, so the call ends here.
            if (attributes is not null)
                BacktraceWrapper.SetAttributes(attributes);
        }

        public static void SetAttributes(string name, string value) => BacktraceWrapper.SetAttributes(name, value);

        public static void LogBreadcrumb(string message, LogLevel level, IDictionary<string, string>? attributes = null) =>
            BacktraceWrapper.LogBreadcrumb(message, level, attributes);
    }
}
