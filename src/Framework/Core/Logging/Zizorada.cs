/*
 * Gives the program static calls for logging text, warnings, errors and exceptions under a tag.
 * The text calls meet in `Write`, which hands them to `Engine.Log.Current`, where a
 * `ConsoleLogger` leaves out disabled tags. Exceptions meet in one `LogException` overload, which
 * asks about the tag itself. Crash report data goes by `CorvelBacktraceWrapper` and native lines
 * by `NativeLogger`, and neither path looks at tags.
 */
using System.Globalization;
using Corvel.Debugging.Backtrace;

namespace Corvel.Debugging;

public interface INativeLogger
{
    void Log(string tag, string message);
}

/// <summary>
/// What `LogException` needs from the current logger, because the engine's exception call takes no
/// tag.
/// </summary>
public interface ITagLogger
{
    bool IsTagEnabled(string tag);
    void SetTagEnabled(string tag, bool isEnabled);
}

/// <summary>The whole system's log: every line bears the tag of the area that writes it.</summary>
public static class Zizorada
{
    public const string AllTagsKey = "ZIZORADA_ALL_TAGS";
    public const string DisabledTagsKey = "ZIZORADA_DISABLED_TAGS";
    public const string DefaultTag = "DEFAULT";

    /// <summary>
    /// Logging does not consult these two lists; the current logger decides what passes.
    /// </summary>
    public static List<string> AllTags { get; set; } = [];
    public static List<string> DisabledTags { get; set; } = [];
    public static INativeLogger? NativeLogger { get; set; }

    /// <summary>
    /// Without a current logger the line is dropped silently.
    /// </summary>
    static void Write(LogLevel level, string tag, object? message, EngineObject? context) =>
        Engine.Log.Current?.Log(level, tag, message, context);

    /// <summary>A text that does not fit its values is written as it is: who logs a fault must not get another.</summary>
    static string Format(string format, object?[] args)
    {
        try
        {
            // The invariant culture writes 1.5 with a point on every machine. "{0} {1}" with a
            // single value throws `FormatException` and comes out unchanged; a null format or null
            // array throws `ArgumentNullException`, which is not caught here.
            return string.Format(CultureInfo.InvariantCulture, format, args);
        }
        catch (FormatException)
        {
            return format;
        }
    }

    public static void Log(object? message, EngineObject? context = null) => Write(LogLevel.Information, DefaultTag, message, context);

    /// <summary>
    /// Two strings are tag and message: `Log("A", "B")` writes B under A, while `Log("A")` writes A
    /// under `DefaultTag`.
    /// </summary>
    public static void Log(string tag, object? message, EngineObject? context = null) => Write(LogLevel.Information, tag, message, context);

    public static void LogFormat(string tag, string format, params object?[] args) =>
        Write(LogLevel.Information, tag, Format(format, args), null);

    public static void LogFormat(string tag, EngineObject? context, string format, params object?[] args) =>
        Write(LogLevel.Information, tag, Format(format, args), context);

    public static void LogWarning(object? message, EngineObject? context = null) => Write(LogLevel.Warning, DefaultTag, message, context);

    public static void LogWarning(string tag, object? message, EngineObject? context = null) =>
        Write(LogLevel.Warning, tag, message, context);

    public static void LogWarningFormat(string tag, string format, params object?[] args) =>
        Write(LogLevel.Warning, tag, Format(format, args), null);

    public static void LogWarningFormat(string tag, EngineObject? context, string format, params object?[] args) =>
        Write(LogLevel.Warning, tag, Format(format, args), context);

    public static void LogError(object? message, EngineObject? context = null) => Write(LogLevel.Error, DefaultTag, message, context);

    public static void LogError(string tag, object? message, EngineObject? context = null) => Write(LogLevel.Error, tag, message, context);

    public static void LogErrorFormat(string tag, string format, params object?[] args) =>
        Write(LogLevel.Error, tag, Format(format, args), null);

    public static void LogErrorFormat(string tag, EngineObject? context, string format, params object?[] args) =>
        Write(LogLevel.Error, tag, Format(format, args), context);

    /// <summary>
    /// The exception is created here and never thrown, so it carries the message but no stack
    /// trace. The other overloads that take text work the same way.
    /// </summary>
    public static void LogException(string message, EngineObject? context = null) =>
        LogException(DefaultTag, new Exception(message), context);

    public static void LogException(string tag, string message, EngineObject? context = null) =>
        LogException(tag, new Exception(message), context);

    public static void LogException(Exception exception, EngineObject? context = null) => LogException(DefaultTag, exception, context);

    public static void LogException(string tag, Exception exception, EngineObject? context = null)
    {
        // The tag has to be judged here, since the next call does not pass it on. If the current
        // logger is null or no `ITagLogger`, the exception is not logged.
        if (Engine.Log.Current is ITagLogger tags && tags.IsTagEnabled(tag))
            Engine.Log.Exception(exception, context);
    }

    public static void LogExceptionFormat(string tag, string format, params object?[] args) =>
        LogException(tag, new Exception(Format(format, args)));

    public static void LogExceptionFormat(string tag, EngineObject? context, string format, params object?[] args) =>
        LogException(tag, new Exception(Format(format, args)), context);

    /// <summary>
    /// Does nothing until `NativeLogger` is set.
    /// </summary>
    public static void LogNative(string tag, string message) => NativeLogger?.Log(tag, message);

    public static void SetBacktraceAttributes(IDictionary<string, string>? attributes) => CorvelBacktraceWrapper.SetAttributes(attributes);

    public static void SetBacktraceAttributes(string name, string value) => CorvelBacktraceWrapper.SetAttributes(name, value);

    /// <summary>
    /// Steps go to the crash report alone; they do not appear in the log.
    /// </summary>
    public static void LogBacktraceBreadcrumb(
        string message,
        LogLevel level = LogLevel.Information,
        IDictionary<string, string>? attributes = null
    ) => CorvelBacktraceWrapper.LogBreadcrumb(message, level, attributes);

    /// <summary>Every tag is followed by a comma, the last one too.</summary>
    public static string Serialize(List<string> tags) =>
        string.Concat(tags.Select(t => t.Trim()).Where(t => t.Length > 0).Select(t => t + ","));

    /// <summary>
    /// Reads back what `Serialize` wrote: " A ", "" and "B" become "A,B," and return as A and B,
    /// the empty piece after the last comma being dropped. Spaces and semicolons separate as well,
    /// so "A; B C" gives three tags, and a tag with a space inside comes back in pieces.
    /// </summary>
    public static List<string> Deserialize(string text) =>
        [.. text.Split([' ', ',', ';'], StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)];
}
