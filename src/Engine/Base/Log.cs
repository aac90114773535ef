using System.Diagnostics;

namespace Corvel.Engine;

public enum LogLevel
{
    Error,
    Assertion,
    Warning,
    Information,
    Exception,
}

/// <summary>Writes finished lines somewhere.</summary>
public interface ILogHandler
{
    void Write(LogLevel level, string text, EngineObject? context);
    void Write(Exception exception, EngineObject? context);
}

/// <summary>What code calls to log. It leaves out what is below its level, and adds a tag.</summary>
public interface ILogger : ILogHandler
{
    ILogHandler Handler { get; set; }
    bool Enabled { get; set; }

    /// <summary>Only this level and graver ones pass; exceptions always do.</summary>
    LogLevel Filter { get; set; }
    bool Allows(LogLevel level);
    void Log(LogLevel level, object? message, EngineObject? context = null);
    void Log(LogLevel level, string tag, object? message, EngineObject? context = null);
}

/// <summary>Where code logs: `Log.Error("...")`. The logger behind it can be replaced. Logging itself never fails.</summary>
public static class Log
{
    sealed class Logger(ILogHandler handler) : ILogger
    {
        public ILogHandler Handler { get; set; } = handler;
        public bool Enabled { get; set; } = true;
        public LogLevel Filter { get; set; } = LogLevel.Information;

        public bool Allows(LogLevel level) => Enabled && (level == LogLevel.Exception || level <= Filter);

        public void Log(LogLevel level, object? message, EngineObject? context = null)
        {
            if (Allows(level))
                Handler.Write(level, message?.ToString() ?? "null", context);
        }

        public void Log(LogLevel level, string tag, object? message, EngineObject? context = null)
        {
            if (Allows(level))
                Handler.Write(level, $"{tag}: {message ?? "null"}", context);
        }

        public void Write(LogLevel level, string text, EngineObject? context) => Log(level, text, context);

        public void Write(Exception exception, EngineObject? context)
        {
            if (Allows(LogLevel.Exception))
                Handler.Write(exception, context);
        }
    }

    /// <summary>Writes to the console and the file, and tells those who listen to `Written`.</summary>
    sealed class Bottom : ILogHandler
    {
        public void Write(LogLevel level, string text, EngineObject? context) =>
            Deliver(text, level is LogLevel.Error or LogLevel.Assertion ? new StackTrace(3, false).ToString() : "", level);

        public void Write(Exception exception, EngineObject? context) =>
            Deliver(
                $"{(context is { Name: var name } ? $"{name}: " : "")}{exception.GetType().Name}: {exception.Message}",
                exception.ToString(),
                LogLevel.Exception
            );
    }

    [ThreadStatic]
    static bool delivering;

    static TextWriter? file;
    static long room;

    public static ILogger Default { get; } = new Logger(new Bottom());

    /// <summary>The logger in use; null silences everything.</summary>
    public static ILogger? Current { get; set; } = Default;

    /// <summary>Text, trace, level. Raised on the main thread.</summary>
    public static event Action<string, string, LogLevel>? Written;

    /// <summary>Whether lines also go to standard error; tests switch that off.</summary>
    public static bool ToConsole { get; set; } = true;

    /// <summary>The console shows only this level and graver ones.</summary>
    public static LogLevel ConsoleFilter { get; set; } = LogLevel.Information;

    static Log() =>
        Statics.OnReset(() =>
        {
            Current = Default;
            Written = null;
            Default.Enabled = true;
            Default.Filter = LogLevel.Information;
        });

    public static void Info(object? message, EngineObject? context = null) => Current?.Log(LogLevel.Information, message, context);

    public static void Warning(object? message, EngineObject? context = null) => Current?.Log(LogLevel.Warning, message, context);

    public static void Error(object? message, EngineObject? context = null) => Current?.Log(LogLevel.Error, message, context);

    public static void Exception(Exception exception, EngineObject? context = null) => Current?.Write(exception, context);

    /// <summary>Also write to a file of at most so many bytes; what comes later is left out.</summary>
    public static void ToFile(string path, long limit = 4 << 20)
    {
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            file = TextWriter.Synchronized(new StreamWriter(path) { AutoFlush = true });
            room = limit;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            Warning($"No log file: {e.Message}");
        }
    }

    static void Deliver(string text, string trace, LogLevel level)
    {
        string line = $"{level switch { LogLevel.Information => "info ", LogLevel.Warning => "warn ", _ => "ERROR" }} {text}";
        if (level == LogLevel.Exception)
            line += $"\n{trace}";
        try
        {
            if (ToConsole && (level <= ConsoleFilter || level == LogLevel.Exception))
                Console.Error.WriteLine(line);
            if (file is not null && (room -= line.Length) > 0)
                file.WriteLine(line);
        }
        catch (IOException) { } // a log that cannot be written stops nobody
        if (!MainThread.IsCurrent)
            MainThread.Post(() => Raise(text, trace, level));
        else
            Raise(text, trace, level);
    }

    static void Raise(string text, string trace, LogLevel level)
    {
        if (delivering || Written is null)
            return; // a listener that logs is not told of its own line
        delivering = true;
        try
        {
            Written(text, trace, level);
        }
        catch (Exception e)
        {
            Console.Error.WriteLine($"A log listener failed: {e}");
        }
        finally
        {
            delivering = false;
        }
    }
}
