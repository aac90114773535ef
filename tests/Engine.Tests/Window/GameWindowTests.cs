/*
 * Feeds made-up SDL events to an offscreen window and checks what the engine's static Window,
 * Inputs and App report. Push puts an event into SDL's queue, and Frame has the window poll that
 * queue before the host steps, so input is seen in the same frame. Other tests check how the
 * picture is fitted into the window, how the app's life follows window events, and that a running
 * frame allocates next to nothing.
 */
using SDL;
using static SDL.SDL3;

namespace Corvel.Engine.Tests.Windows;

/// <summary>A real window that needs no display; events are pushed into its queue.</summary>
public sealed unsafe class GameWindowTests : IDisposable
{
    readonly TestHost host = new();
    readonly GameWindow window = new("Test", 1366, 768, offscreen: true);

    public void Dispose()
    {
        window.Dispose();
        host.Dispose();
    }

    /// <summary>
    /// Pointers cannot be type arguments, so the filler gets the event's address as nint. SDL_Event
    /// is a union: setting a member overwrites the type set here, which is why each filler repeats
    /// it. SDL copies the event, so a local is enough.
    /// </summary>
    void Push(SDL_EventType type, Action<nint>? fill = null)
    {
        SDL_Event e = default;
        e.type = (uint)type;
        fill?.Invoke((nint)(&e));
        SDL_PushEvent(&e);
    }

    void Frame()
    {
        window.PollEvents();
        host.Frame();
    }

    [PictureFact]
    public void The_picture_has_the_windows_shape()
    {
        Assert.Equal((1366, 768), (Window.Width, Window.Height));
        // Of 968 rows the picture needs 768, and the 200 left over are split into 100 on each
        // side. In the next case 2000 - 1366 = 634 gives 317.
        Assert.Equal(new AreaInt(0, 100, 1366, 768), GameWindow.Fit(1366, 968, 1366 / 768f));
        Assert.Equal(new AreaInt(317, 0, 1366, 768), GameWindow.Fit(2000, 768, 1366 / 768f));
        // The exact height would be about 2159 rows; so small a difference is given no bar.
        Assert.Equal(new AreaInt(0, 0, 3840, 2160), GameWindow.Fit(3840, 2160, 1366 / 768f));
        // Window units count down from the top, picture units up from the bottom, so the upper
        // left corner is (0, 768).
        Assert.Equal(new Vector2(0, 768), window.FromUnits(0, 0));
        Window.Pixels = new AreaInt(0, 384, 683, 384); // as if the picture filled a quarter of the window
        // The point is the lower right corner of that quarter, so it maps to full width and height
        // 0.
        Assert.Equal(new Vector2(1366, 0), window.FromUnits(683, 384));
    }

    /// <summary>As far as the scenes are drawn: from 4:3 to 16:9.</summary>
    [PictureTheory]
    [InlineData(1000, 750, 1024, 0)]
    [InlineData(900, 600, 1152, 0)]
    [InlineData(750, 750, 1024, 94)]
    public void The_picture_fills_a_window_that_is_pulled(int width, int height, int shown, int bar)
    {
        var native = SDL_GetWindowFromID((SDL_WindowID)window.Id);
        SDL_SetWindowAspectRatio(native, 0, 0); // not every desktop heeds it
        SDL_SetWindowSize(native, width, height);
        // Waits until the resize has taken effect, so that the next poll sees it.
        SDL_SyncWindow(native);
        Frame();
        // The height stays 768 and the width follows the window: 900 by 600 gives 768 * 1.5 =
        // 1152. A square is narrower than 4:3, so the width stops at 1024; the picture is then
        // 562.5 pixels high in 750, and half of the remaining 187.5 rounds to 94.
        Assert.Equal((shown, bar), (Window.Width, Window.Pixels.Y));
    }

    [PictureFact]
    public void Events_become_touches_keys_and_text()
    {
        Push(SDL_EventType.SDL_EVENT_FINGER_DOWN, e => ((SDL_Event*)e)->tfinger = new SDL_TouchFingerEvent
            {
                type = SDL_EventType.SDL_EVENT_FINGER_DOWN,
                touchID = (SDL_TouchID)1,
                fingerID = (SDL_FingerID)7,
                x = 0.5f,
                y = 0.25f,
                pressure = 1,
            });
        Push(SDL_EventType.SDL_EVENT_KEY_DOWN, e => ((SDL_Event*)e)->key = new SDL_KeyboardEvent
            {
                type = SDL_EventType.SDL_EVENT_KEY_DOWN,
                key = SDL_Keycode.SDLK_BACKSPACE,
                down = true,
            });
        Frame();
        // Finger places are fractions from the top: 0.5 * 1366 = 683 and (1 - 0.25) * 768 = 576.
        Assert.Equal((FingerPhase.Began, new Vector2(683, 576)), (Inputs.GetFinger(0).Phase, Inputs.GetFinger(0).Position));
        // Backspace counts both as a key and as a typed character.
        Assert.Equal((true, "\b"), (Inputs.Key(Key.Backspace).WentDown, Inputs.Typed));

        Push(SDL_EventType.SDL_EVENT_FINGER_CANCELED, e => ((SDL_Event*)e)->tfinger = new SDL_TouchFingerEvent
            {
                type = SDL_EventType.SDL_EVENT_FINGER_CANCELED,
                touchID = (SDL_TouchID)1,
                fingerID = (SDL_FingerID)7,
            });
        Push(SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN, e => ((SDL_Event*)e)->button = new SDL_MouseButtonEvent
            {
                type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN,
                button = 4,
                down = true,
            });
        Frame();
        // The same finger id ends the touch begun above, and mouse button 4 acts as Escape.
        Assert.Equal((FingerPhase.Canceled, true), (Inputs.GetFinger(0).Phase, Inputs.Key(Key.Escape).WentDown));

        Push(SDL_EventType.SDL_EVENT_PEN_AXIS, e => ((SDL_Event*)e)->paxis = new SDL_PenAxisEvent
            {
                type = SDL_EventType.SDL_EVENT_PEN_AXIS,
                axis = SDL_PenAxis.SDL_PEN_AXIS_PRESSURE,
                value = 0.7f,
                x = 100,
                y = 68,
            });
        Push(SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN, e => ((SDL_Event*)e)->gbutton = new SDL_GamepadButtonEvent
            {
                type = SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN,
                button = (byte)SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH,
                down = true,
            });
        Frame();
        // The pen's y is turned over as well: 768 - 68 = 700.
        Assert.Equal((new Stylus(0.7f, 0, 0, new Vector2(100, 700)), true), (Inputs.TakeStylus(), Inputs.Key(Key.PadSubmit).IsDown));
    }

    [PictureFact]
    public void The_apps_life_follows_the_window()
    {
        List<string> heard = [];
        App.FocusChanged += on => heard.Add(on ? "focus" : "no focus");
        App.PauseChanged += on => heard.Add(on ? "paused" : "resumed");
        foreach (
            var type in (SDL_EventType[])
                [
                    SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED,
                    SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST,
                    SDL_EventType.SDL_EVENT_WINDOW_RESTORED,
                    SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED,
                ]
        )
            Push(type);
        window.PollEvents();
        // Although minimizing was queued first, losing the focus is heard before the pause, and on
        // the way back the focus comes last.
        Assert.Equal(["no focus", "paused", "resumed", "focus"], heard);
        int frames = 0;
        // Run returns only when the window is asked to close, so the third frame asks for it; a
        // few frames more are allowed.
        window.FrameStarting = () =>
        {
            if (++frames == 3)
                Push(SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED);
        };
        window.Run();
        Assert.True(App.IsQuitAsked);
        Assert.InRange(frames, 3, 9);
    }

    [PictureFact]
    public void A_frame_with_texts_and_a_moving_finger_makes_no_garbage()
    {
        Assets.AddRoot(Path.Combine(AppContext.BaseDirectory, "../../../../../content"));
        new SceneObject("Camera").Add<Camera>().Transform.Position = new Vector3(0, 0, -100);
        for (int i = 0; i < 100; i++)
            new SceneObject("Text").Add<SceneText>().Text = $"Cupcake <color=red>{i}</color>";
        Inputs.ReportMouseButton(0, true, new Vector2(10, 10));
        // Warms up first, so that caches and first-time work do not count as garbage.
        for (int i = 0; i < 100; i++)
            FrameLoop.Run();
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 60; i++)
        {
            Inputs.ReportMouse(new Vector2(10 + i, 10));
            window.PollEvents();
            FrameLoop.Run();
        }
        // 60 frames may allocate 960 bytes in all. The smallest object on a 64-bit runtime takes
        // 24 bytes, so even one per frame, 1440 bytes, would fail.
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 60 * 16);
    }
}
