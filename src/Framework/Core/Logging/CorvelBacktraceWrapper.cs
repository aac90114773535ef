/*
 * Passes attributes and steps on to `BacktraceWrapper`, which sends or queues them. Null
 * attributes end here, while a step without attributes travels on with null.
 */
using Corvel.Backtrace.Wrapper;

namespace Corvel.Debugging.Backtrace;

public static class CorvelBacktraceWrapper
{
    public static void SetAttributes(IDictionary<string, string>? attributes)
    {
        if (attributes is not null)
            BacktraceWrapper.SetAttributes(attributes);
    }

    public static void SetAttributes(string name, string value) => BacktraceWrapper.SetAttributes(name, value);

    public static void LogBreadcrumb(string message, LogLevel level, IDictionary<string, string>? attributes = null) =>
        BacktraceWrapper.LogBreadcrumb(message, level, attributes);
}
