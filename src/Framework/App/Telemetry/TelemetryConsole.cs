/*
 * Shows reported events and user properties in a debug window and can mail the event names. Load
 * copies a template and registers it with CorvelTelemetry, whose callbacks all end in Add, which
 * appends to one static list. On each draw OnDebugGui opens the window, CollectLines turns that
 * list into coloured text by the current switches, and DrawLines paints the visible part. The
 * window's place, its switches and the list are static, so they belong to the class and not to one
 * console.
 */
using System.Collections;
using System.Globalization;
using System.Text;
using Corvel.Platforms;
using Corvel.TouchInput;

namespace Corvel.Analytics.Debugging;

/// <summary>Lists what the game reports while it runs. The document "Telemetry" switches it on.</summary>
public sealed class TelemetryConsole : Component, IEventHandler, ISavedEventHandler, ITimedEventHandler, IUserPropertyHandler
{
    abstract class BaseEvent
    {
        /// <summary>
        /// Null when the event or property came without parameters; CollectLines then adds no lines
        /// beneath it.
        /// </summary>
        public Dictionary<string, string>? Parameters;
    }

    sealed class TelemetryEvent : BaseEvent
    {
        public string EventName = "";
        public bool IsWhitelisted;
    }

    sealed class UserPropertyEvent : BaseEvent
    {
        public string PropertyName = "";
        public string PropertyValue = "";
    }

    const float ConsoleWindowW = 900;
    const float ConsoleWindowH = 600;
    const float CollapsedHeight = 120;
    const float ButtonWidth = 100;
    const float LineHeight = 22;
    const int FontSize = 14;
    const int WindowId = 0;
    const string ShowParametersKey = "TelemetryConsole.ShowParameters";
    const string ShowUserPropertiesKey = "TelemetryConsole.ShowUserProperties";

    static readonly DebugStyle s_allowedStyle = new();
    /// <summary>
    /// Red marks events that are not whitelisted.
    /// </summary>
    static readonly DebugStyle s_refusedStyle = new() { Color = new Color(1, 0, 0, 1) };
    static readonly DebugStyle s_propertyStyle = new() { Color = new Color(0, 1, 1, 1) };

    static readonly List<BaseEvent> s_consoleContents = [];
    static readonly Area s_firstWindowRect = new(62, 84, ConsoleWindowW, ConsoleWindowH);
    static Vector2 GuiScale = Vector2.One;
    static Area s_consoleWindowRect = s_firstWindowRect;
    static bool s_isConsoleCollapsed;
    static bool s_logParameters;
    static bool s_logUserProperties = true;
    static float s_scrollPosition;

    /// <summary>
    /// A set of names, so an event logged five times in this session counts once in the title.
    /// </summary>
    readonly HashSet<string> _telemetryEventCurrentSession = [];
    /// <summary>
    /// Rebuilt on each draw by CollectLines; its count also gives the scroll height.
    /// </summary>
    readonly List<(string Text, DebugStyle Style)> _lines = [];

    /// <summary>Makes the console and lets it hear everything from now on.</summary>
    public static void Load(string path)
    {
        // Without the asset there is no console and nothing is registered.
        if (Assets.ByPath<TelemetryConsole>(path) is not { } template)
            return;
        var console = Copy(template);
        CorvelTelemetry.AddEventHandler(console);
        CorvelTelemetry.AddSavedEventHandler(console);
        CorvelTelemetry.AddTimedEventHandler(console);
        CorvelTelemetry.AddUserPropertyHandler(console);
    }

    protected override void OnWake()
    {
        // The layout is made for 1024 by 768. A window of 2048 by 1536 gives a scale of 2 both
        // ways.
        GuiScale = new Vector2(Window.Width / 1024f, Window.Height / 768f);
        s_consoleWindowRect = s_firstWindowRect;
        Owner.Keep();
    }

    // ---- what it hears ----

    void IEventHandler.OnEventLogged(string name, Dictionary<string, string>? parameters, bool isWhitelisted) =>
        LogOfThisSession(name, parameters, isWhitelisted);

    /// <summary>
    /// Goes straight to LogEvent: a loaded event is listed but does not count towards the current
    /// session.
    /// </summary>
    void ISavedEventHandler.OnEventLoaded(string name, Dictionary<string, string>? parameters, bool isWhitelisted) =>
        LogEvent(name, parameters, isWhitelisted);

    void ITimedEventHandler.OnTimedEventStarted(string name, Dictionary<string, string>? parameters, bool isWhitelisted) =>
        LogOfThisSession(name, parameters, isWhitelisted);

    void ITimedEventHandler.OnTimedEventEnded(string name, Dictionary<string, string>? parameters, bool isWhitelisted) =>
        LogOfThisSession(name, parameters, isWhitelisted);

    /// <summary>
    /// A null value is shown as an empty one, because CollectLines reads its length.
    /// </summary>
    void IUserPropertyHandler.OnUserPropertyUpdated(string name, string? value) => LogUserProperty(name, value ?? "", null);

    void IUserPropertyHandler.OnUserPropertyUpdated(string name, Dictionary<string, string> parameters) =>
        LogUserProperty(name, "", parameters);

    void LogOfThisSession(string name, Dictionary<string, string>? parameters, bool isWhitelisted)
    {
        LogEvent(name, parameters, isWhitelisted);
        _telemetryEventCurrentSession.Add(name);
    }

    public static void LogEvent(string name, Dictionary<string, string>? parameters, bool isWhitelisted) =>
        Add(
            new TelemetryEvent
            {
                EventName = name,
                Parameters = parameters,
                IsWhitelisted = isWhitelisted,
            }
        );

    public static void LogUserProperty(string name, string value, Dictionary<string, string>? parameters) =>
        Add(
            new UserPropertyEvent
            {
                PropertyName = name,
                PropertyValue = value,
                Parameters = parameters,
            }
        );

    static void Add(BaseEvent heard)
    {
        s_consoleContents.Add(heard);
        // Asks for the far end so that the newest entry comes into view. The next draw passes it
        // to DebugGui.Scroll and keeps the position that returns.
        s_scrollPosition = float.PositiveInfinity;
    }

    // ---- drawing ----

    protected override void OnDebugGui()
    {
        if (!CorvelTelemetry.IsConsoleEnabled)
            return;
        // The scale is shared by whatever else draws with DebugGui, so it is put back at the end.
        var before = DebugGui.Scale;
        DebugGui.Scale = GuiScale;
        string title =
            $"Telemetry EventsTotal No Events: {CorvelTelemetry.GetTotalEventCounts()} Event count for Current Session: {_telemetryEventCurrentSession.Count}";
        // The button that collapses the window is drawn inside DebugGui.Window, whose result then
        // overwrites the rectangle. The height can only be fitted after that call, and comparing
        // with the earlier state does so just on a change.
        bool wasCollapsed = s_isConsoleCollapsed;
        s_consoleWindowRect = DebugGui.Window(WindowId, title, s_consoleWindowRect, DrawConsoleWindow);
        if (s_isConsoleCollapsed != wasCollapsed)
            FitHeight();
        DebugGui.Scale = before;
    }

    void DrawConsoleWindow(Area room)
    {
        var row = new DebugGui.Line(room, true);
        // Keeps 104 units for the button column: a room 900 wide leaves 796 for the list.
        var list = row.Next(room.Width - ButtonWidth - 4);
        // Must come before the scroll area, whose height is the number of lines times LineHeight.
        CollectLines();
        DebugGui.Box(list);
        s_scrollPosition = DebugGui.Scroll(list, s_scrollPosition, LineHeight * _lines.Count, all => DrawLines(all, list));
        DrawButtons(row.Rest);
    }

    void CollectLines()
    {
        _lines.Clear();
        // Lives outside the loop so that parameter lines can use the colour last chosen for a
        // headline.
        var style = s_allowedStyle;
        foreach (var heard in s_consoleContents)
        {
            if (heard is TelemetryEvent told)
                _lines.Add((told.EventName, style = told.IsWhitelisted ? s_allowedStyle : s_refusedStyle));
            else if (heard is UserPropertyEvent property && s_logUserProperties)
            {
                style = s_propertyStyle;
                // A property named level reads "level=3" with a value and just "level" with an
                // empty one. A property told with a map gets no headline here.
                if (property.Parameters is null)
                    _lines.Add((property.PropertyName + (property.PropertyValue.Length > 0 ? "=" + property.PropertyValue : ""), style));
            }
            if (s_logParameters && heard.Parameters is { } parameters)
                foreach (var (key, value) in parameters)
                    _lines.Add(($"   {key}={value}", style));
        }
    }

    /// <summary>Only what lies in the view.</summary>
    void DrawLines(Area all, Area view)
    {
        int first = Math.Max(0, (int)((all.MaxY - view.MaxY) / LineHeight));
        int last = Math.Min(_lines.Count, first + (int)(view.Height / LineHeight) + 2);
        for (int i = first; i < last; i++)
            DebugGui.Label(new Area(all.X + 4, all.MaxY - (i + 1) * LineHeight, all.Width, LineHeight), _lines[i].Text, _lines[i].Style);
    }

    void DrawButtons(Area area)
    {
        // Read again on each draw, so the button below only has to write the preference; the list
        // follows on the next draw.
        s_logParameters = Preferences.GetInt(ShowParametersKey) == 1;
        var column = new DebugGui.Line(area);
        // The numbers count the buttons still to be placed, this one included. A further button
        // means raising the numbers of those before it.
        if (Button(column.Share(5), "Collapse"))
            s_isConsoleCollapsed = !s_isConsoleCollapsed;
        if (Button(column.Share(4), "E-Mail"))
            SendEmail(false);
        if (Button(column.Share(3), "Parameters:\n" + s_logParameters))
            Preferences.Set(ShowParametersKey, s_logParameters ? 0 : 1);
        if (Button(column.Share(2), "User Properties:\n" + s_logUserProperties))
        {
            s_logUserProperties = !s_logUserProperties;
            Preferences.Set(ShowUserPropertiesKey, s_logUserProperties ? 1 : 0);
        }
        if (DebugGui.Button(column.Share(1), "E-Mail QA", FontSize))
            SendEmail(true);
    }

    /// <summary>The press does not reach the game.</summary>
    static bool Button(Area area, string text)
    {
        if (!DebugGui.Button(area, text, FontSize))
            return false;
        // Runs only after a press, and only if a TouchManager is present.
        TouchManager.Present?.CancelAllTouches();
        return true;
    }

    /// <summary>The title stays where it is.</summary>
    static void FitHeight()
    {
        // The upper edge is kept and the lower one moves. From the first position the top is 84 +
        // 600 = 684; collapsing to 120 puts the lower edge at 564, and opening brings it back to
        // 84.
        float top = s_consoleWindowRect.MaxY;
        float height = s_isConsoleCollapsed ? CollapsedHeight : ConsoleWindowH;
        s_consoleWindowRect = new Area(s_consoleWindowRect.X, top - height, ConsoleWindowW, height);
    }

    // ---- mail ----

    public static void SendEmail(bool isForQA)
    {
        string appName = CorvelTelemetry.AppName ?? "";
        var body = new StringBuilder();
        // One name to a line. An entry "Jump" with the value 3 reads "Jump(3)" for QA and "Jump"
        // otherwise.
        foreach (DictionaryEntry collected in CorvelTelemetry.TelemetryEventNames)
            body.Append(collected.Key).Append(isForQA ? $"({collected.Value})" : "").Append('\n');
        string subject = string.Format(CultureInfo.InvariantCulture, "Telemetry Event Names - {0} - {1}", appName, App.Distribution);
        EmailManager.SendEmail(CorvelTelemetry.EmailRecipient, subject, body.ToString());
    }
}
