/*
 * Filters tagged lines before they reach the engine's default logger, and keeps a list of the tags
 * it has met. A tagged `Log` first makes the tag known, then forwards the line unless the tag is
 * disabled. Tags are compared without regard to case, so "Audio" and "AUDIO" are one.
 * `SetEngineLogger` puts such a logger in the engine's place, and `ResetEngineLogger` brings the
 * default back.
 */
namespace Corvel.Debugging;

/// <summary>Stands before the engine's logger and leaves out what bears a disabled tag.</summary>
public sealed class ConsoleLogger : ITagLogger, ILogger
{
    /// <summary>
    /// Taken from `Default` and not from `Current`: once this logger is `Current`, forwarding there
    /// would lead back into itself.
    /// </summary>
    static readonly ILogger s_defaultLogger = Engine.Log.Default;
    readonly HashSet<string> _disabledTags = new(StringComparer.OrdinalIgnoreCase);

    public event Action<ConsoleLogger, string>? TagAdded;
    public event Action<ConsoleLogger, string>? TagDisabled;
    public event Action<ConsoleLogger, string>? TagEnabled;
    public event Action<ConsoleLogger, string>? TagRemoved;

    public ConsoleLogger(IEnumerable<string>? tags = null, IEnumerable<string>? disabledTags = null)
    {
        Tags.UnionWith(tags ?? throw new ArgumentNullException(nameof(tags)));
        _disabledTags.UnionWith(disabledTags ?? []);
    }

    public HashSet<string> Tags { get; } = new(StringComparer.OrdinalIgnoreCase);

    public static ILogger GetDefaultLogger() => s_defaultLogger;

    public static void SetEngineLogger(ILogger logger) => Engine.Log.Current = logger ?? throw new ArgumentNullException(nameof(logger));

    public static void ResetEngineLogger() => Engine.Log.Current = s_defaultLogger;

    void Know(string tag)
    {
        if (Tags.Add(tag))
            TagAdded?.Invoke(this, tag);
    }

    /// <summary>
    /// A tag never met counts as enabled, and asking does not add it to `Tags`.
    /// </summary>
    public bool IsTagEnabled(string tag) => !_disabledTags.Contains(tag ?? throw new ArgumentNullException(nameof(tag)));

    public void SetTagEnabled(string tag, bool isEnabled)
    {
        ArgumentNullException.ThrowIfNull(tag);
        Know(tag);
        if (isEnabled)
        {
            // The set reports whether something changed, so enabling a tag twice raises
            // `TagEnabled` at most once.
            if (_disabledTags.Remove(tag))
                TagEnabled?.Invoke(this, tag);
        }
        else if (_disabledTags.Add(tag))
            TagDisabled?.Invoke(this, tag);
    }

    public void RemoveTag(string tag)
    {
        ArgumentNullException.ThrowIfNull(tag);
        // The disabled mark goes too, without `TagEnabled`: if the tag turns up again, it starts
        // enabled.
        _disabledTags.Remove(tag);
        if (Tags.Remove(tag))
            TagRemoved?.Invoke(this, tag);
    }

    /// <summary>
    /// Handler, switch and filter belong to the shared default logger, so a change here reaches
    /// every `ConsoleLogger` and outlasts `ResetEngineLogger`.
    /// </summary>
    public ILogHandler Handler
    {
        get => s_defaultLogger.Handler;
        set => s_defaultLogger.Handler = value;
    }
    public bool Enabled
    {
        get => s_defaultLogger.Enabled;
        set => s_defaultLogger.Enabled = value;
    }
    public LogLevel Filter
    {
        get => s_defaultLogger.Filter;
        set => s_defaultLogger.Filter = value;
    }

    public bool Allows(LogLevel level) => App.IsDevelopmentBuild && s_defaultLogger.Allows(level);

    public void Log(LogLevel level, object? message, EngineObject? context = null) => s_defaultLogger.Log(level, message, context);

    public void Log(LogLevel level, string tag, object? message, EngineObject? context = null)
    {
        // Comes before the check, so that a disabled tag is listed as well.
        Know(tag);
        if (!_disabledTags.Contains(tag))
            s_defaultLogger.Log(level, tag, message, context);
    }

    /// <summary>What names an object is written whatever the default logger leaves out.</summary>
    static ILogHandler HandlerFor(EngineObject? context) => context is null ? s_defaultLogger : s_defaultLogger.Handler;

    /// <summary>
    /// No tag comes along here, so disabled tags have no effect; `Zizorada.LogException` asks
    /// `IsTagEnabled` beforehand.
    /// </summary>
    public void Write(LogLevel level, string text, EngineObject? context) => HandlerFor(context).Write(level, text, context);

    public void Write(Exception exception, EngineObject? context) => HandlerFor(context).Write(exception, context);
}
