/*
 * Takes attributes and steps for crash reports at any time, even before `CrashClient.Current`
 * exists. With a client they go straight to it; without one they collect in two static queues. The
 * queues are created at first use, so null means that nothing has waited yet.
 */
namespace Corvel.Backtrace.Wrapper;

/// <summary>Keeps attributes and steps until the crash client exists, then hands them on.</summary>
public static class BacktraceWrapper
{
    static Dictionary<string, string>? _queuedAttributes;
    static Queue<BreadcrumbData>? _queuedBreadcrumbs;

    public static IReadOnlyDictionary<string, string>? QueuedAttributes => _queuedAttributes;
    /// <summary>
    /// This is the live queue and not a copy: whoever dequeues from it empties it for this class
    /// too.
    /// </summary>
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
        // Later values win: setting "a" to "1" and then to "2" leaves one entry, "2".
        _queuedAttributes ??= [];
        foreach (var (name, value) in attributes)
            _queuedAttributes[name] = value;
    }

    public static void SetAttributes(string name, string value) => SetAttributes(new Dictionary<string, string> { [name] = value });

    public static void LogBreadcrumb(string message, LogLevel level, IDictionary<string, string>? attributes)
    {
        // A missing client gives null and a refused step gives false; comparing with true sends
        // both cases to the queue.
        if (CrashClient.Current?.AddStep(message, level, attributes) == true)
            return;
        (_queuedBreadcrumbs ??= new()).Enqueue(new BreadcrumbData(message, level, attributes));
    }
}
