namespace Corvel.Backtrace.Wrapper
{
    public sealed class BreadcrumbData(string message, LogLevel logType, IDictionary<string, string>? attributes)
    {
        public string Message { get; } = message;
        public LogLevel LogType { get; } = logType;
        public IDictionary<string, string>? Attributes { get; } = attributes;
    }

    /// <summary>Keeps attributes and steps until the crash client exists, then hands them on.</summary>
    public static class BacktraceWrapper
    {
        static Dictionary<string, string>? _queuedAttributes;
        static Queue<BreadcrumbData>? _queuedBreadcrumbs;

        static BacktraceWrapper() =>
            Statics.OnReset(() =>
            {
                _queuedAttributes = null;
                _queuedBreadcrumbs = null;
            });

        public static IReadOnlyDictionary<string, string>? QueuedAttributes => _queuedAttributes;
        public static Queue<BreadcrumbData>? QueuedBreadcrumbs => _queuedBreadcrumbs;

        public static void SetAttributes(IDictionary<string, string>? attributes)
        {
            if (attributes is null)
                return;
            if (CrashClient.Current is { } client)
            {
                _queuedAttributes = null;
                foreach (var (name, value) in attributes)
                    client[name] = value;
                return;
            }
            _queuedAttributes ??= [];
            foreach (var (name, value) in attributes)
                _queuedAttributes[name] = value;
        }

        public static void SetAttributes(string name, string value) => SetAttributes(new Dictionary<string, string> { [name] = value });

        public static void LogBreadcrumb(string message, LogLevel level, IDictionary<string, string>? attributes)
        {
            if (CrashClient.Current?.AddStep(message, level, attributes) == true)
                return;
            (_queuedBreadcrumbs ??= new()).Enqueue(new BreadcrumbData(message, level, attributes));
        }
    }
}

namespace Corvel.Debugging.Backtrace
{
    using Corvel.Backtrace.Wrapper;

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
}
