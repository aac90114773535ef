/*
 * Gives developer windows a common place, size and background: `OnWake` measures the screen,
 * `OnDebugGui` draws the window, and subclasses add content in `DrawConsoleWindow`. The
 * measurements are static, so all windows share them and the last one to wake sets them.
 */
namespace Corvel.Advertising.GUI;

/// <summary>A window for developers, over the game. The game gets no fingers there.</summary>
public abstract class GUIWindow : Component
{
    const float FONT_SCALE = 40;
    const float ScreenShare = 1 / 1.3f;
    const float Top = 100;
    static readonly Color s_background = new(0, 0, 0, 0.7f);

    protected static float m_FontSize = 16;
    protected static float CONSOLE_WINDOW_W;
    protected static float CONSOLE_WINDOW_H;
    protected static Area m_ConsoleWindowRect;

    protected override void OnWake()
    {
        // A 1300 by 1300 screen gives a window of about 1000 by 1000 at x 150 and y 200.
        CONSOLE_WINDOW_W = Window.Width * ScreenShare;
        CONSOLE_WINDOW_H = Window.Height * ScreenShare;
        m_FontSize = Math.Min(Window.Width, Window.Height) / FONT_SCALE;
        m_ConsoleWindowRect = new Area(
            (Window.Width - CONSOLE_WINDOW_W) / 2,
            Window.Height - Top - CONSOLE_WINDOW_H,
            CONSOLE_WINDOW_W,
            CONSOLE_WINDOW_H
        );
    }

    protected override void OnDebugGui() =>
        m_ConsoleWindowRect = DebugGui.Window(GetHashCode(), "", m_ConsoleWindowRect, DrawConsoleWindow);

    protected virtual void DrawConsoleWindow(Area room) => DebugGui.Fill(room, s_background);
}
