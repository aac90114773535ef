using System.Runtime.InteropServices;
using SDL;
using static SDL.SDL3;

namespace Corvel.Engine;

/// <summary>The program cannot show itself; the message says why.</summary>
public sealed class NoWindowException(string message) : Exception(message);

/// <summary>The native window: its shape, its picture, and the loop that runs the frames.</summary>
public sealed unsafe class GameWindow : IDisposable
{
    readonly SDL_Window* window;
    SDL_GLContextState* context;
    readonly WindowEvents events;
    readonly List<PosixSignalRegistration> signals = [];
    readonly bool keepsShape;
    bool isFullScreen;
    double asleep;

    [DllImport("libc")]
    static extern int clock_gettime(int clock, long* time);

    /// <summary>Opens a window. Without a size it fits the display, without an aspect it has the display's.</summary>
    /// <exception cref="NoWindowException" />
    public GameWindow(string title, int width = 0, int height = 0, float aspect = 0, bool offscreen = false)
    {
        MainThread.Adopt();
        NativeHeap.Keep();
        SDL_SetAppMetadataProperty(SDL_PROP_APP_METADATA_NAME_STRING, title); // in the system's volume control
        SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_PEN_MOUSE_EVENTS, "0"u8);
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1"u8); // who plays touches often enough; a game left open must not keep the screen lit
        if (offscreen)
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, "offscreen"u8); // a full picture without any display
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
            throw new NoWindowException($"There is no display to open a window on ({SDL_GetError()}).");
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 0);
        SDL_Rect display = new() { w = 1280, h = 960 };
        SDL_Rect free = display;
        SDL_GetDisplayBounds(SDL_GetPrimaryDisplay(), &display);
        SDL_GetDisplayUsableBounds(SDL_GetPrimaryDisplay(), &free);
        var mode = SDL_GetDesktopDisplayMode(SDL_GetPrimaryDisplay());
        DisplayPixelsHigh = mode == null ? display.h : (int)MathF.Round(mode->h * mode->pixel_density);
        Window.Aspect =
            aspect > 0 ? aspect
            : width > 0 ? width / (float)height
            : display.w / (float)Math.Max(1, display.h);
        if (width <= 0)
        {
            height = (int)MathF.Min(free.h * 0.9f, free.w * 0.95f / Shape);
            width = (int)MathF.Round(height * Shape);
        }
        var flags =
            SDL_WindowFlags.SDL_WINDOW_OPENGL | SDL_WindowFlags.SDL_WINDOW_RESIZABLE | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY;
        window = SDL_CreateWindow(title, width, height, flags);
        if (window == null || !OpenGraphics())
        {
            string why = SDL_GetError() ?? "";
            SDL_Quit();
            throw new NoWindowException($"The graphics driver offers no OpenGL 3.3 ({why}).");
        }
        SDL_SetWindowMinimumSize(window, 320, 240);
        keepsShape = aspect > 0;
        float widest = MathF.Max(Shape, Window.Widest); // in whole points 16:9 is a little more
        SDL_SetWindowAspectRatio(window, keepsShape ? Shape : Window.Narrowest, keepsShape ? Shape : widest);
        SDL_StartTextInput(window);
        Measure();
        Window.AspectChanged += Measure;
        events = new WindowEvents(this);
        QuitOnSignals();
    }

    bool OpenGraphics()
    {
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, (int)SDL_GLContextFlag.SDL_GL_CONTEXT_ROBUST_ACCESS_FLAG); // it tells when the driver gave up
        SDL_GL_SetAttribute(
            SDL_GLAttr.SDL_GL_CONTEXT_RESET_NOTIFICATION,
            (int)SDL_GLContextResetNotification.SDL_GL_CONTEXT_RESET_LOSE_CONTEXT
        );
        context = SDL_GL_CreateContext(window);
        if (context == null) // not every driver can
        {
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_FLAGS, 0);
            SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_RESET_NOTIFICATION, 0);
            context = SDL_GL_CreateContext(window);
        }
        if (context == null)
            return false;
        SDL_GL_SetSwapInterval(1);
        Graphics.Device = new OpenGlGraphics(name => SDL_GL_GetProcAddress(name));
        return true;
    }

    /// <summary>A driver that crashed or was replaced has lost all pictures; they reach the new context at their next use.</summary>
    void RenewLostGraphics()
    {
        if (Graphics.Device.IsLost)
            RenewGraphics();
    }

    internal void RenewGraphics()
    {
        Log.Warning("The graphics driver was reset.");
        SDL_GL_DestroyContext(context);
        if (!OpenGraphics())
            throw new NoWindowException($"The graphics driver does not come back ({SDL_GetError()}).");
    }

    /// <summary>The runtime holds the signals: without this the process would die at once and save nothing.</summary>
    void QuitOnSignals()
    {
        foreach (var signal in (PosixSignal[])[PosixSignal.SIGTERM, PosixSignal.SIGINT, PosixSignal.SIGHUP])
            signals.Add(PosixSignalRegistration.Create(signal, c =>
                {
                    c.Cancel = true;
                    SDL_Event e = default;
                    e.type = (uint)SDL_EventType.SDL_EVENT_QUIT;
                    SDL_PushEvent(&e);
                }));
    }

    /// <summary>Real pixels, whatever the desktop scales.</summary>
    public int DisplayPixelsHigh { get; }

    /// <summary>Called before each frame.</summary>
    public Action? FrameStarting { get; set; }

    /// <summary>Called after each picture.</summary>
    public Action? PictureShown { get; set; }

    /// <summary>Runs until the program is asked to quit, `speed` times as fast as in life.</summary>
    public void Run(float speed = 1)
    {
        var pace = new Pace(speed);
        while (!App.IsQuitAsked)
        {
            PollEvents();
            if (App.IsPaused)
            {
                SDL_WaitEventTimeout(null, 500);
                continue;
            }
            NoticeSleep();
            int frames = pace.Due(SDL_GetTicksNS() / 1e9 + asleep, out double wait);
            if (pace.Lost > 0 && speed == 1)
                Time.Lose(pace.Lost);
            if (frames > 0)
                RunFrames(frames);
            else if (wait > 0)
                SDL_DelayPrecise((ulong)(wait * 1e9));
        }
    }

    void RunFrames(int count)
    {
        for (int left = count; left > 0 && !App.IsQuitAsked; left--)
        {
            FrameStarting?.Invoke();
            Window.IsCatchingUp = left > 1;
            FrameLoop.Run(left == 1);
        }
        double begun = Costs.Begin();
        Show();
        Costs.End(begun, nameof(Show));
        PictureShown?.Invoke();
        if (shown++ == 0)
            events.OpenPads(); // looking for them takes a while
        if (shown % 30 == 0)
            RenewLostGraphics();
    }

    int shown;

    /// <summary>The machine was suspended: the clock that counts its sleep has run ahead of the other.</summary>
    void NoticeSleep()
    {
        const int Monotonic = 1;
        const int WithSleep = 7;
        if (!OperatingSystem.IsLinux())
            return;
        long* awake = stackalloc long[2];
        long* all = stackalloc long[2];
        clock_gettime(Monotonic, awake);
        clock_gettime(WithSleep, all);
        double slept = all[0] - awake[0] + (all[1] - awake[1]) / 1e9;
        if (shown > 0 && slept - asleep > 1)
        {
            App.SetPaused(true);
            App.SetPaused(false);
        }
        asleep = slept;
    }

    public void Show() => SDL_GL_SwapWindow(window);

    /// <summary>Brings what happened since the last call to the inputs and the app.</summary>
    public void PollEvents()
    {
        if (Window.IsFullScreen != isFullScreen)
            SDL_SetWindowFullscreen(window, isFullScreen = Window.IsFullScreen);
        if (App.KeepsAwake == SDL_ScreenSaverEnabled())
            KeepAwake(App.KeepsAwake);
        if (isWantedInFront)
        {
            isWantedInFront = false;
            if ((SDL_GetWindowFlags(window) & SDL_WindowFlags.SDL_WINDOW_MINIMIZED) != 0)
                SDL_RestoreWindow(window);
            SDL_RaiseWindow(window);
        }
        events.Poll();
    }

    static void KeepAwake(bool on)
    {
        if (on)
            SDL_DisableScreenSaver();
        else
            SDL_EnableScreenSaver();
    }

    public void SetIcon(Texture picture)
    {
        int row = picture.PixelWidth * 4;
        var topDown = new byte[picture.PixelHeight * row];
        for (int y = 0; y < picture.PixelHeight; y++)
            picture.Pixels.AsSpan(y * row, row).CopyTo(topDown.AsSpan((picture.PixelHeight - 1 - y) * row));
        fixed (byte* p = topDown)
        {
            var surface = SDL_CreateSurfaceFrom(picture.PixelWidth, picture.PixelHeight, SDL_PIXELFORMAT_RGBA32, (nint)p, row);
            SDL_SetWindowIcon(window, surface);
            SDL_DestroySurface(surface);
        }
    }

    volatile bool isWantedInFront;

    /// <summary>Brings the window to the front, soon. Any thread may ask for it.</summary>
    public void ComeToFront() => isWantedInFront = true;

    /// <summary>Shows a text in a box of the system, also without a window. Returns when it was closed.</summary>
    public static void ShowMessage(string title, string text) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_INFORMATION, title, text, null);

    /// <summary>The first of the user's languages as a tag such as en-CA, or nothing.</summary>
    internal static string SystemLanguage()
    {
        int count;
        var languages = SDL_GetPreferredLocales(&count);
        if (languages == null)
            return "";
        string? language = count > 0 ? Marshal.PtrToStringUTF8((nint)languages[0]->language) : null;
        string? country = count > 0 ? Marshal.PtrToStringUTF8((nint)languages[0]->country) : null;
        SDL_free(languages);
        return string.IsNullOrEmpty(country) ? language ?? "" : $"{language}-{country}";
    }

    internal uint Id => (uint)SDL_GetWindowID(window);

    /// <summary>The system changed it, not the game.</summary>
    internal void NoteFullScreen(bool on) => Window.IsFullScreen = isFullScreen = on;

    /// <summary>The picture fills a window that was pulled to another shape, as far as it can.</summary>
    internal void Follow()
    {
        int w;
        int h;
        SDL_GetWindowSizeInPixels(window, &w, &h);
        if (!keepsShape && !HasShape(w, h, Shape) && w > 0 && h > 0)
            Window.Aspect = w / (float)h;
        Measure();
    }

    /// <summary>What the picture leaves free is black.</summary>
    void Measure()
    {
        int w;
        int h;
        SDL_GetWindowSizeInPixels(window, &w, &h);
        if (w > 0 && h > 0)
            Window.Pixels = Fit(w, h, Shape);
    }

    static float Shape => Window.Width / (float)Window.Height;

    /// <summary>As nearly as whole points can: a picture of 16:9 is 1366 wide, a little more than it should be.</summary>
    static bool HasShape(int w, int h, float aspect) => MathF.Abs(w - h * aspect) <= 1 + h / (float)Window.Height;

    internal static AreaInt Fit(int w, int h, float aspect)
    {
        if (HasShape(w, h, aspect))
            return new AreaInt(0, 0, w, h);
        int width = Math.Min(w, (int)MathF.Round(h * aspect));
        int height = Math.Min(h, (int)MathF.Round(width / aspect));
        return new AreaInt((w - width) / 2, (h - height) / 2, width, height);
    }

    /// <summary>Screen points of a place in the window, given in its own units from the upper left.</summary>
    internal Vector2 FromUnits(float x, float y)
    {
        float density = SDL_GetWindowPixelDensity(window);
        int w;
        int h;
        SDL_GetWindowSizeInPixels(window, &w, &h);
        var p = Window.Pixels;
        return new Vector2((x * density - p.X) / Window.PixelScale, (h - y * density - p.Y) / Window.PixelScale);
    }

    /// <summary>The same, given in 0 to 1 of the window.</summary>
    internal Vector2 FromShare(float x, float y)
    {
        int w;
        int h;
        SDL_GetWindowSize(window, &w, &h);
        return FromUnits(x * w, y * h);
    }

    /// <summary>What the window shows now, as PNG.</summary>
    public static void SavePicture(string file)
    {
        var picture = Window.LastPicture(true);
        var copy = picture.Read();
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        File.WriteAllBytes(file, file.EndsWith(".webp") ? copy.ToWebp() : copy.ToPng());
        EngineObject.DestroyNow(copy);
        EngineObject.DestroyNow(picture);
    }

    public void Dispose()
    {
        foreach (var signal in signals)
            signal.Dispose();
        Window.AspectChanged -= Measure;
        Graphics.Device = new NoGraphics();
        SDL_GL_DestroyContext(context);
        SDL_DestroyWindow(window);
        SDL_Quit();
    }
}
