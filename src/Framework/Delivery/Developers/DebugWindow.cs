using System.Text;
using Corvel.Downloads.Manifest;
using Corvel.Downloads.Settings;

namespace Corvel.Downloads.Debug;

/// <summary>Shows developers what the downloader holds, fetches and says. A released game has no such window.</summary>
public sealed partial class DebugWindow : SingletonComponent<DebugWindow>
{
    enum TabType
    {
        Overview,
        Server,
        Local,
        Console,
    }

    const float ScreenWidth = 1024;
    const float ScreenHeight = 768;
    const float ToolbarButtonHeight = 40;
    const float ButtonHeight = 50;
    const float Gap = 4;

    static readonly float s_buttonWidth = 102.4f;
    static readonly Color s_background = new(0, 0, 0, 0.8f);
    static readonly List<string> s_pendingDelete = [];
    static readonly StringBuilder s_consoleLog = new();
    static Func<bool>? s_shouldShowDebugButton;
    static bool s_isShowing;
    static bool s_keepAtBottom;
    static TabType s_activeTab;
    static float s_scroll;
    static float s_guiScale = 1;
    static string s_consoleText = "";

    /// <summary>False hides the button that opens the window.</summary>
    public static event Func<bool> ShouldShowDebugButton
    {
        add => Once.Add(ref s_shouldShowDebugButton, value);
        remove => s_shouldShowDebugButton -= value;
    }

    public static Area ScreenRect => new(0, 0, ScreenWidth, ScreenHeight);
    static DebugStyle HeaderStyle { get; } = new() { FontSize = 26, Anchor = TextAnchor.MiddleCenter };
    static DebugStyle LabelStyle { get; } = new() { RichText = true };
    static DebugStyle ButtonStyle { get; } =
        new()
        {
            RichText = true,
            FontSize = 14,
            Anchor = TextAnchor.MiddleCenter,
        };

    public static void Show()
    {
        if (BuildInfo.IsDevelopmentBuild)
            SetWindowVisibility(true);
    }

    public static void Hide()
    {
        if (BuildInfo.IsDevelopmentBuild)
            SetWindowVisibility(false);
    }

    public static void SetWindowVisibility(bool isVisible) => s_isShowing = isVisible;

    public override void Initialize()
    {
        base.Initialize();
        if (!BuildInfo.IsDevelopmentBuild)
            return;
        s_guiScale = MathF.Min(Window.Width / ScreenWidth, Window.Height / ScreenHeight);
        Log.Written += OnLogWritten;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Log.Written -= OnLogWritten;
    }

    static void OnLogWritten(string text, string trace, LogLevel level) => s_consoleLog.Append(text).Append('\n');

    // ---- drawing ----

    protected override void OnDebugGui()
    {
        if (!BuildInfo.IsDevelopmentBuild)
            return;
        var before = DebugGui.Scale;
        DebugGui.Scale = new Vector2(s_guiScale, s_guiScale);
        if (s_isShowing)
            DebugGui.Window(GetHashCode(), "", ScreenRect, DrawWindow);
        else if (s_shouldShowDebugButton?.Invoke() != false)
            DrawOpenButton();
        DebugGui.Scale = before;
    }

    static void DrawOpenButton()
    {
        if (
            AssetDownloaderConfiguration.Instance is { ShowButton: true } settings
            && DebugGui.Button(PlaceFor(settings.ButtonAnchor), Labels.DebugButton, 10)
        )
            Show();
    }

    /// <summary>In the middle of an axis that no flag names.</summary>
    internal static Area PlaceFor(AssetDownloaderEditorAnchor anchor)
    {
        return new Area(
            Along(ScreenWidth - s_buttonWidth, AssetDownloaderEditorAnchor.Left, AssetDownloaderEditorAnchor.Right),
            Along(ScreenHeight - ButtonHeight, AssetDownloaderEditorAnchor.Bottom, AssetDownloaderEditorAnchor.Top),
            s_buttonWidth,
            ButtonHeight
        );

        float Along(float room, AssetDownloaderEditorAnchor low, AssetDownloaderEditorAnchor high) =>
            anchor.HasFlag(low) == anchor.HasFlag(high) ? room / 2
            : anchor.HasFlag(low) ? 0
            : room;
    }

    void DrawWindow(Area room)
    {
        DebugGui.Fill(room, s_background);
        var column = new DebugGui.Line(room, false, Gap);
        DrawHeader(column.Next(ButtonHeight));
        DrawToolbar(column.Next(ToolbarButtonHeight));
        var view = column.Rest;
        DebugGui.Box(view);
        float height = MathF.Max(view.Height, HeightOfTab());
        float position = s_keepAtBottom ? float.PositiveInfinity : s_scroll;
        s_scroll = DebugGui.Scroll(view, position, height, DrawTab);
    }

    static void DrawHeader(Area area)
    {
        var hide = new Area(area.MaxX - s_buttonWidth, area.Y, s_buttonWidth, area.Height);
        DebugGui.Label(area, Labels.WindowHeader, HeaderStyle);
        if (DebugGui.Button(hide, Labels.Hide))
            Hide();
    }

    static void DrawToolbar(Area area)
    {
        var row = new DebugGui.Line(area, true, Gap);
        DrawTabButton(row.Share(8), Labels.Overview, TabType.Overview);
        DrawTabButton(row.Share(7), Labels.ServerManifest, TabType.Server);
        DrawTabButton(row.Share(6), Labels.LocalManifest, TabType.Local);
        DrawTabButton(row.Share(5), Labels.Console, TabType.Console);
        if (Button(row.Share(4), Labels.Update))
            ManifestManager.UpdateFiles(ManifestManager.OutdatedFiles);
        if (Button(row.Share(3), Labels.DownloadAll))
            ManifestManager.DownloadAll();
        if (Button(row.Share(2), Labels.ScrollFree, s_keepAtBottom))
            s_keepAtBottom = false;
        if (Button(row.Share(1), Labels.ScrollFixed, !s_keepAtBottom))
            s_keepAtBottom = true;
    }

    static void DrawTabButton(Area area, string text, TabType tab)
    {
        if (!Button(area, text, s_activeTab != tab))
            return;
        s_activeTab = tab;
        s_scroll = 0;
    }

    static bool Button(Area area, string text, bool isEnabled = true)
    {
        bool before = DebugGui.Enabled;
        DebugGui.Enabled = before && isEnabled;
        bool isPressed = DebugGui.Button(area, text, ButtonStyle);
        DebugGui.Enabled = before;
        return isPressed;
    }
}
