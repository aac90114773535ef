using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Corvel.Engine;

/// <summary>The program cannot show itself; the message says why.</summary>
public sealed class NoWindowException(string message) : Exception(message);

/// <summary>The native window: its events, its picture, its pace.</summary>
public sealed unsafe class GameWindow : IDisposable
{
    const int MostFramesPerPicture = 6;

    readonly SDL_Window* window;
    readonly SDL_GLContextState* context;
    readonly List<PosixSignalRegistration> signals = [];
    bool fullScreen, hidden;

    [DllImport("libc")] static extern int mallopt(int what, int value);

    /// <summary>Opens a window; the aspect is the display's, or the given one.</summary>
    public GameWindow(string title, int width = 0, int height = 0, float aspect = 0, bool offscreen = false)
    {
        if (OperatingSystem.IsLinux())
            try { mallopt(-1, 64 << 20); } // else software drawing gives memory back and takes it again in every frame
            catch (Exception e) when (e is DllNotFoundException or EntryPointNotFoundException) { }
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_PEN_MOUSE_EVENTS, "0"u8);
        if (offscreen) SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"u8); // a full picture without any display
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO)) throw new NoWindowException($"There is no display to open a window on ({SDL_GetError()}).");
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        SDL_Rect display = new() { w = 1280, h = 960 };
        SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &display);
        if (aspect <= 0) aspect = width > 0 ? width / (float)height : display.w / (float)Math.Max(1, display.h);
        Window.Aspect = aspect;
        if (width <= 0)
        {
            height = Math.Min(display.h * 9 / 10, 1080);
            width = (int)(height * Window.Aspect);
            if (width > display.w) (width, height) = (display.w, (int)(display.w / Window.Aspect));
        }
        var flags = SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        window = SDL_CreateWindow(title, width, height, flags);
        if (window == null) throw new NoWindowException($"The window cannot be opened: OpenGL 3.3 is missing ({SDL_GetError()}).");
        context = SDL_GL_CreateContext(window);
        if (context == null) throw new NoWindowException($"The graphics driver offers no OpenGL 3.3 ({SDL_GetError()}).");
        SDL_GL_SetSwapInterval(1);
        Graphics.Device = new OpenGlGraphics(name => SDL_GL_GetProcAddress(name));
        SDL_StartTextInput(window);
        Measure();
        foreach (var signal in (PosixSignal[])[PosixSignal.SIGTERM, PosixSignal.SIGINT, PosixSignal.SIGHUP])
            signals.Add(PosixSignalRegistration.Create(signal, c =>
            {
                c.Cancel = true;
                SDL_Event e = default;
                e.type = (uint)SDL_EventType.SDL_EVENT_QUIT;
                SDL_PushEvent(&e);
            }));
    }

    /// <summary>Runs until the program is asked to quit. `Speed` frames run for each that time asks for.</summary>
    public void Run(float speed = 1)
    {
        double next = Now();
        while (!App.IsQuitAsked)
        {
            PollEvents();
            if (hidden)
            {
                SDL_Delay(50);
                next = Now();
                continue;
            }
            double now = Now(), step = Time.Step / speed;
            int due = (int)((now - next) / step) + 1;
            if (due <= 0)
            {
                SDL_DelayPrecise((ulong)((next - now) * 1e9));
                continue;
            }
            if (due > MostFramesPerPicture)
            {
                Time.Lose((due - MostFramesPerPicture) * step);
                next = now - (MostFramesPerPicture - 1) * step;
                due = MostFramesPerPicture;
            }
            next += due * step;
            for (int i = 1; i < due && !App.IsQuitAsked; i++) FrameLoop.Run(false);
            FrameLoop.Run(true);
            Show();
        }
    }

    static double Now() => SDL_GetTicksNS() / 1e9;

    public void Show() => SDL_GL_SwapWindow(window);

    /// <summary>The drawing area keeps its shape; the rest of the window is black.</summary>
    void Measure()
    {
        int w, h;
        SDL_GetWindowSizeInPixels(window, &w, &h);
        if (w <= 0 || h <= 0) return;
        float shape = Window.Width / (float)Window.Height;
        int width = Math.Min(w, (int)MathF.Round(h * shape)), height = Math.Min(h, (int)MathF.Round(width / shape));
        Window.Pixels = new AreaInt((w - width) / 2, (h - height) / 2, width, height);
    }

    Vector2 ToPoints(float x, float y)
    {
        int w, h;
        SDL_GetWindowSizeInPixels(window, &w, &h);
        var p = Window.Pixels;
        float scale = Window.Height / (float)p.Height;
        return new Vector2((x - p.X) * scale, (h - y - p.Y) * scale);
    }

    Vector2 FromUnits(float x, float y) => SDL_GetWindowPixelDensity(window) is var d ? ToPoints(x * d, y * d) : default;

    Vector2 FromShare(float x, float y)
    {
        int w, h;
        SDL_GetWindowSizeInPixels(window, &w, &h);
        return ToPoints(x * w, y * h);
    }

    public void PollEvents()
    {
        SDL_Event e;
        while (SDL_PollEvent(&e))
            switch ((SDL_EventType)e.type)
            {
                case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED: App.Quit(); break;
                case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED: Measure(); break;
                case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED or SDL_EventType.SDL_EVENT_WINDOW_HIDDEN:
                    App.SetFocus(false);
                    App.SetPaused(hidden = true);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_RESTORED or SDL_EventType.SDL_EVENT_WINDOW_SHOWN:
                    App.SetPaused(hidden = false);
                    break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST: App.SetFocus(false); break;
                case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED: App.SetFocus(true); break;
                case SDL_EventType.SDL_EVENT_MOUSE_MOTION: Inputs.ReportMouse(FromUnits(e.motion.x, e.motion.y)); break;
                case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                    bool pressed = e.type == (uint)SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN;
                    if (e.button.button == 4) Inputs.ReportKey(Key.Escape, pressed); // the mouse's back button
                    else if (e.button.button <= 3) Inputs.ReportMouseButton(e.button.button == 1 ? 0 : e.button.button == 3 ? 1 : 2, pressed, FromUnits(e.button.x, e.button.y));
                    break;
                case SDL_EventType.SDL_EVENT_MOUSE_WHEEL: Inputs.ReportWheel(e.wheel.y != 0 ? e.wheel.y : e.wheel.x); break;
                case SDL_EventType.SDL_EVENT_FINGER_DOWN: Inputs.ReportDown((long)e.tfinger.fingerID & long.MaxValue, FromShare(e.tfinger.x, e.tfinger.y)); break;
                case SDL_EventType.SDL_EVENT_FINGER_MOTION: Inputs.ReportMove((long)e.tfinger.fingerID & long.MaxValue, FromShare(e.tfinger.x, e.tfinger.y)); break;
                case SDL_EventType.SDL_EVENT_FINGER_UP: Inputs.ReportUp((long)e.tfinger.fingerID & long.MaxValue, FromShare(e.tfinger.x, e.tfinger.y)); break;
                case SDL_EventType.SDL_EVENT_FINGER_CANCELED: Inputs.ReportCancel((long)e.tfinger.fingerID & long.MaxValue); break;
                case SDL_EventType.SDL_EVENT_PEN_DOWN: Inputs.ReportDown(long.MaxValue - 1, FromUnits(e.ptouch.x, e.ptouch.y)); break;
                case SDL_EventType.SDL_EVENT_PEN_MOTION: Inputs.ReportMove(long.MaxValue - 1, FromUnits(e.pmotion.x, e.pmotion.y)); break;
                case SDL_EventType.SDL_EVENT_PEN_UP: Inputs.ReportUp(long.MaxValue - 1, FromUnits(e.ptouch.x, e.ptouch.y)); break;
                case SDL_EventType.SDL_EVENT_PEN_AXIS when e.paxis.axis == SDL_PenAxis.SDL_PEN_AXIS_PRESSURE:
                    Inputs.ReportStylus(new Stylus(e.paxis.value, default, 0, FromUnits(e.paxis.x, e.paxis.y)));
                    break;
                case SDL_EventType.SDL_EVENT_TEXT_INPUT: Inputs.ReportText(e.text.GetText() ?? ""); break;
                case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP: OnKey(e.key); break;
            }
    }

    void OnKey(SDL_KeyboardEvent e)
    {
        bool down = e.down;
        if (down && e.key == SDL_Keycode.SDLK_BACKSPACE) Inputs.ReportText("\b");
        if (down && e.key is SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER && down) Inputs.ReportText("\n");
        if (e.repeat) return;
        if (down && (e.key == SDL_Keycode.SDLK_F11 || e.key == SDL_Keycode.SDLK_RETURN && (e.mod & SDL_Keymod.SDL_KMOD_ALT) != 0)) { SetFullScreen(!fullScreen); return; }
        var key = e.key switch
        {
            SDL_Keycode.SDLK_ESCAPE or SDL_Keycode.SDLK_AC_BACK => Key.Escape,
            SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER => Key.Enter,
            SDL_Keycode.SDLK_BACKSPACE => Key.Backspace,
            SDL_Keycode.SDLK_DELETE => Key.Delete,
            SDL_Keycode.SDLK_TAB => Key.Tab,
            SDL_Keycode.SDLK_SPACE => Key.Space,
            SDL_Keycode.SDLK_LEFT => Key.Left,
            SDL_Keycode.SDLK_RIGHT => Key.Right,
            SDL_Keycode.SDLK_UP => Key.Up,
            SDL_Keycode.SDLK_DOWN => Key.Down,
            SDL_Keycode.SDLK_LSHIFT or SDL_Keycode.SDLK_RSHIFT => Key.Shift,
            SDL_Keycode.SDLK_LCTRL or SDL_Keycode.SDLK_RCTRL => Key.Control,
            SDL_Keycode.SDLK_LALT or SDL_Keycode.SDLK_RALT => Key.Alt,
            >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z => Key.A + (int)(e.key - SDL_Keycode.SDLK_A),
            >= SDL_Keycode.SDLK_0 and <= SDL_Keycode.SDLK_9 => Key.Digit0 + (int)(e.key - SDL_Keycode.SDLK_0),
            >= SDL_Keycode.SDLK_F1 and <= SDL_Keycode.SDLK_F12 => Key.F1 + (int)(e.key - SDL_Keycode.SDLK_F1),
            _ => Key.None,
        };
        if (key != Key.None) Inputs.ReportKey(key, down);
    }

    public void SetFullScreen(bool on) => SDL_SetWindowFullscreen(window, fullScreen = on);
    public void Minimise() => SDL_MinimizeWindow(window);

    /// <summary>What the window shows now, as PNG; call it between frames, before `Show`.</summary>
    public static void SavePicture(string file)
    {
        var picture = Window.LastPicture();
        var copy = picture.Read();
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        File.WriteAllBytes(file, copy.ToPng());
        EngineObject.DestroyNow(copy);
        EngineObject.DestroyNow(picture);
    }

    public void Dispose()
    {
        foreach (var signal in signals) signal.Dispose();
        Graphics.Device = new NoGraphics();
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        SDL_Quit();
    }
}
