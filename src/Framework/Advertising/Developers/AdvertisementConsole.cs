using System.Diagnostics;
using Corvel.Advertising.GUI;

namespace Corvel.Advertising;

/// <summary>What promotions tell their developers. Nothing is kept, unless a build defines ADVERTISEMENT_LOG.</summary>
public sealed class AdvertisementConsole : GUIWindow
{
    public enum eLevel
    {
        SUCCESS,
        INFO,
        WARNING,
        ERROR,
    }

    readonly record struct AdvertisementEvent(string log, eLevel level);

    const string Tag = "Advertising";
    const string TemplatePath = "Prefabs/AdvertisementConsoleLegacy";
    const int MostEntries = 200;
    const float ScrollBarShare = 0.05f;
    const float ButtonHeight = 36;

    static readonly List<AdvertisementEvent> m_ConsoleContents = [];
    static readonly DebugStyle[] s_styles =
    [
        new() { Color = new Color(0, 1, 0, 1) },
        new() { Color = Color.White },
        new() { Color = new Color(1, 0.92156863f, 0.015686275f, 1) },
        new() { Color = new Color(1, 0, 0, 1) },
    ];
    static AdvertisementConsole? m_Instance;
    static float m_ScrollPosition;
    static float m_ScrollBarWidth;

    [Authored]
    ToggleAdvertisementConsoleButton? m_ToggleButton;

    eLevel? _shownLevel;
    readonly List<AdvertisementEvent> _shown = [];

    public static bool ShowGUIConsole { get; set; }

    // ---- what is told ----

    [Conditional("ADVERTISEMENT_LOG")]
    public static void LogMessage(eLevel level, string message)
    {
        Zizorada.Log(Tag, $"{level}: {message}");
        if (m_ConsoleContents.Count >= MostEntries)
            ClearConsole();
        m_ConsoleContents.Add(new AdvertisementEvent(message, level));
        ScrollToBottom();
    }

    [Conditional("ADVERTISEMENT_LOG")]
    public static void LogServiceResponse(eLevel level, string message) => LogMessage(level, "|-> SDK response: " + message);

    // ---- the window ----

    /// <summary>A released game has none.</summary>
    public static void Load()
    {
        if (!App.IsDevelopmentBuild || m_Instance != null)
            return;
        if (Assets.ByPath<SceneObject>(TemplatePath) is { } template)
            Copy(template).Keep();
        else
            Log.Error(
                "Could not find the Resource AdvertisementConsole, please check the Resources folder in the AdvertisementHelper module"
            );
    }

    public static void ToggleGUIConsole(bool isShown) => ShowGUIConsole = isShown;

    public static void SetToggleButtonVisibility(bool isVisible) => m_Instance.Live?.m_ToggleButton.Live?.SetVisible(isVisible);

    public static void ScrollToBottom() => m_ScrollPosition = float.PositiveInfinity;

    public static void ClearConsole() => m_ConsoleContents.Clear();

    protected override void OnWake()
    {
        base.OnWake();
        m_Instance = this;
        m_ScrollBarWidth = Window.Width * ScrollBarShare;
        SetToggleButtonVisibility(false);
    }

    protected override void OnDebugGui()
    {
        if (ShowGUIConsole)
            base.OnDebugGui();
    }

    protected override void DrawConsoleWindow(Area room)
    {
        base.DrawConsoleWindow(room);
        var column = new DebugGui.Line(room);
        var row = new DebugGui.Line(column.Next(ButtonHeight), true);
        if (DebugGui.Button(row.Share(6), "Clear Console"))
            ClearConsole();
        DrawLevelButton(row.Share(5), "All", null);
        for (var level = eLevel.SUCCESS; level <= eLevel.ERROR; level++)
            DrawLevelButton(row.Share(4 - (int)level), level.ToString(), level);
        _shown.Clear();
        foreach (var entry in m_ConsoleContents)
            if (_shownLevel is null || entry.level == _shownLevel)
                _shown.Add(entry);
        m_ScrollPosition = DebugGui.Scroll(column.Rest, m_ScrollPosition, LineHeight * _shown.Count, DrawEntries, m_ScrollBarWidth);
    }

    static float LineHeight => m_FontSize * 1.4f;

    void DrawLevelButton(Area area, string text, eLevel? level)
    {
        bool before = DebugGui.Enabled;
        DebugGui.Enabled = before && _shownLevel != level;
        if (DebugGui.Button(area, text))
            _shownLevel = level;
        DebugGui.Enabled = before;
    }

    void DrawEntries(Area area)
    {
        var lines = new DebugGui.Line(area, spacing: 0);
        foreach (var (log, level) in _shown)
            DebugGui.Label(lines.Next(LineHeight), log, s_styles[(int)level]);
    }
}
