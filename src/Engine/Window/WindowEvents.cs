/*
 * Drains SDL's event queue and passes each event on as a call to Inputs, App or the window. Poll
 * empties the queue and Take picks the branch by event type, turning positions into picture
 * coordinates on the way. A pen goes through the same reports as a finger, under an id of its own,
 * and has its pressure and tilt reported besides. Those values and the four stick directions are
 * kept between events, because one SDL event tells only what has just changed. Pads send nothing
 * until OpenPads has started the subsystem and their "added" event has opened them.
 */
using SDL;
using static SDL.SDL3;

namespace Corvel.Engine;

/// <summary>Turns the window's events into inputs and into the life of the app.</summary>
sealed unsafe class WindowEvents(GameWindow window)
{
    /// <summary>
    /// IdOf gives ids from 0 up to long.MaxValue, so this one lies at the far end of the same
    /// range.
    /// </summary>
    const long Pen = long.MaxValue - 1; // a finger like others
    /// <summary>
    /// About half of the 32767 that an axis can reach. Exactly 16000 does not count as tipped yet.
    /// </summary>
    const short StickReach = 16000;

    /// <summary>
    /// An axis event carries one value only, so the last pressure and tilts are kept to make a full
    /// report each time.
    /// </summary>
    float pressure;
    float tiltX;
    float tiltY;
    /// <summary>
    /// Indexed by the distance from Key.PadUp, so the order here must be that of the four pad keys
    /// in Key.
    /// </summary>
    readonly bool[] tipped = new bool[4]; // the stick: up, down, left, right

    /// <summary>
    /// Runs until the queue is empty, so whatever has gathered since the last call is handled in
    /// this one, in order of arrival.
    /// </summary>
    public void Poll()
    {
        SDL_Event e;
        while (SDL_PollEvent(&e))
            Take(in e);
    }

    /// <summary>
    /// An event without a branch is dropped, and so is a finger that fails its "when", since no
    /// later branch takes it.
    /// </summary>
    void Take(in SDL_Event e)
    {
        switch ((SDL_EventType)e.type)
        {
            case SDL_EventType.SDL_EVENT_QUIT or SDL_EventType.SDL_EVENT_WINDOW_CLOSE_REQUESTED:
                App.Quit();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_PIXEL_SIZE_CHANGED:
                window.Follow();
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_ENTER_FULLSCREEN:
                window.NoteFullScreen(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_LEAVE_FULLSCREEN:
                window.NoteFullScreen(false);
                break;
            // This takes the focus away as well as pausing, while the branch below ends only the
            // pause. The focus comes back with its own event.
            case SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED or SDL_EventType.SDL_EVENT_WINDOW_HIDDEN:
                App.SetFocus(false);
                App.SetPaused(true);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_RESTORED or SDL_EventType.SDL_EVENT_WINDOW_SHOWN:
                App.SetPaused(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST:
                App.SetFocus(false);
                break;
            case SDL_EventType.SDL_EVENT_WINDOW_FOCUS_GAINED:
                App.SetFocus(true);
                break;

            case SDL_EventType.SDL_EVENT_MOUSE_MOTION:
                Inputs.ReportMouse(window.FromUnits(e.motion.x, e.motion.y));
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN or SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP:
                OnButton(in e.button);
                break;
            case SDL_EventType.SDL_EVENT_MOUSE_WHEEL:
                // The upright turn wins: y = 0 and x = 1 reports 1, but y = 2 and x = 1 reports 2
                // and drops the x.
                Inputs.ReportWheel(e.wheel.y != 0 ? e.wheel.y : e.wheel.x);
                break; // with Shift some systems turn it sideways

            // SDL gives touches as shares of the window from 0 to 1, hence FromShare. Mouse and
            // pen come in window units and need FromUnits.
            case SDL_EventType.SDL_EVENT_FINGER_DOWN when IsOnScreen(in e.tfinger):
                Inputs.ReportDown(IdOf(in e.tfinger), window.FromShare(e.tfinger.x, e.tfinger.y));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_MOTION when IsOnScreen(in e.tfinger):
                Inputs.ReportMove(IdOf(in e.tfinger), window.FromShare(e.tfinger.x, e.tfinger.y));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_UP when IsOnScreen(in e.tfinger):
                LiftFinger(IdOf(in e.tfinger), window.FromShare(e.tfinger.x, e.tfinger.y));
                break;
            case SDL_EventType.SDL_EVENT_FINGER_CANCELED:
                Inputs.ReportCancel(IdOf(in e.tfinger));
                break;

            case SDL_EventType.SDL_EVENT_PEN_DOWN:
                Inputs.ReportDown(Pen, window.FromUnits(e.ptouch.x, e.ptouch.y));
                break;
            case SDL_EventType.SDL_EVENT_PEN_UP:
                LiftFinger(Pen, window.FromUnits(e.ptouch.x, e.ptouch.y));
                break;
            // One motion feeds two reports: the pen as a finger, and the stylus with the pressure
            // and tilts last heard of.
            case SDL_EventType.SDL_EVENT_PEN_MOTION:
                Inputs.ReportMove(Pen, window.FromUnits(e.pmotion.x, e.pmotion.y));
                ReportStylus(e.pmotion.x, e.pmotion.y);
                break;
            case SDL_EventType.SDL_EVENT_PEN_AXIS:
                OnPenAxis(in e.paxis);
                break;
            // The pen has left the range of the screen. Its touch is cancelled and the kept values
            // are cleared, else the next approach would begin with the old pressure and tilt.
            case SDL_EventType.SDL_EVENT_PEN_PROXIMITY_OUT:
                Inputs.ReportCancel(Pen);
                pressure = tiltX = tiltY = 0;
                break;

            case SDL_EventType.SDL_EVENT_TEXT_INPUT:
                Inputs.ReportText(e.text.GetText() ?? "");
                break;
            case SDL_EventType.SDL_EVENT_KEY_DOWN or SDL_EventType.SDL_EVENT_KEY_UP:
                OnKey(in e.key);
                break;

            // SDL sends button and stick events only for pads that have been opened.
            case SDL_EventType.SDL_EVENT_GAMEPAD_ADDED:
                SDL_OpenGamepad(e.gdevice.which);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_DOWN or SDL_EventType.SDL_EVENT_GAMEPAD_BUTTON_UP:
                OnPad(e.gbutton.Button, e.gbutton.down);
                break;
            case SDL_EventType.SDL_EVENT_GAMEPAD_AXIS_MOTION:
                OnStick(e.gaxis.Axis, e.gaxis.value);
                break;
        }
    }

    // --- mouse and touches

    void OnButton(in SDL_MouseButtonEvent e)
    {
        // SDL counts left 1, middle 2, right 3, while Inputs gets left 0, right 1, middle 2, so
        // the last two change places.
        switch (e.button)
        {
            case 1:
                Inputs.ReportMouseButton(0, e.down, window.FromUnits(e.x, e.y));
                break;
            case 2:
                Inputs.ReportMouseButton(2, e.down, window.FromUnits(e.x, e.y));
                break;
            case 3:
                Inputs.ReportMouseButton(1, e.down, window.FromUnits(e.x, e.y));
                break;
            case 4:
                Inputs.ReportKey(Key.Escape, e.down);
                break; // "back"
        }
    }

    /// <summary>A quick finger has come further since its last move, and what it holds follows moves only.</summary>
    static void LiftFinger(long device, Vector2 at)
    {
        Inputs.ReportMove(device, at);
        Inputs.ReportUp(device, at);
    }

    /// <summary>The pad of a laptop reports fingers too, but they do not lie on the picture.</summary>
    static bool IsOnScreen(in SDL_TouchFingerEvent e) =>
        SDL_GetTouchDeviceType(e.touchID)
            is not (SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_ABSOLUTE or SDL_TouchDeviceType.SDL_TOUCH_DEVICE_INDIRECT_RELATIVE);

    /// <summary>
    /// Clears the top bit, so that the unsigned id never turns negative: 5 stays 5.
    /// </summary>
    static long IdOf(in SDL_TouchFingerEvent e) => (long)e.fingerID & long.MaxValue;

    // --- pen

    void OnPenAxis(in SDL_PenAxisEvent e)
    {
        // The value must be stored before the report below, which reads all three fields.
        switch (e.axis)
        {
            case SDL_PenAxis.SDL_PEN_AXIS_PRESSURE:
                pressure = e.value;
                break;
            case SDL_PenAxis.SDL_PEN_AXIS_XTILT:
                tiltX = e.value;
                break;
            case SDL_PenAxis.SDL_PEN_AXIS_YTILT:
                tiltY = e.value;
                break;
            // Other axes, such as distance or rotation, change nothing that is reported.
            default:
                return;
        }
        ReportStylus(e.x, e.y);
    }

    void ReportStylus(float x, float y) => Inputs.ReportStylus(StylusOf(pressure, tiltX, tiltY, window.FromUnits(x, y)));

    /// <summary>The leans to the right and towards the user, in degrees, become one angle and the direction of the tip.</summary>
    internal static Stylus StylusOf(float pressure, float leanX, float leanY, Vector2 at)
    {
        // The tangents are how far the pen leans sideways for one unit of height. Their joint
        // length gives the angle from upright: 45 and 0 degrees make 1 and 0, so 45 degrees, and
        // 45 twice makes a length of 1.41, so about 54.7. Results are in radians.
        float x = MathF.Tan(leanX * Numbers.ToRadians);
        float y = MathF.Tan(leanY * Numbers.ToRadians);
        // An upright pen has no direction and gets a plain 0, since Atan2 of two zeros depends on
        // their signs. A lean of 45 degrees to the right alone gives minus a quarter turn.
        return new Stylus(pressure, MathF.Atan(MathF.Sqrt(x * x + y * y)), x == 0 && y == 0 ? 0 : MathF.Atan2(-x, y), at);
    }

    // --- keys

    static void OnKey(in SDL_KeyboardEvent e)
    {
        // Text is made from presses only, but from repeats too, so a held Backspace goes on
        // deleting. Key reports further down skip the repeats.
        if (e.down)
        {
            bool isEnter = e.key is SDL_Keycode.SDLK_RETURN or SDL_Keycode.SDLK_KP_ENTER;
            // F11 or Alt with Enter switches full screen. The return keeps this press from
            // becoming a line break or a key.
            if (e.key == SDL_Keycode.SDLK_F11 || isEnter && (e.mod & SDL_Keymod.SDL_KMOD_ALT) != 0)
            {
                // Without this test a held key would switch back and forth.
                if (!e.repeat)
                    Window.IsFullScreen = !Window.IsFullScreen;
                return;
            }
            // SDL's text events carry no control characters, so these two are added to the text
            // here.
            if (isEnter)
                Inputs.ReportText("\n");
            else if (e.key == SDL_Keycode.SDLK_BACKSPACE)
                Inputs.ReportText("\b");
        }
        // The release passes here as well, with down as false. Keys that KeyOf does not know are
        // dropped.
        if (!e.repeat && KeyOf(e.key) is var key and not Key.None)
            Inputs.ReportKey(key, e.down);
    }

    /// <summary>
    /// Goes by the key's meaning in the layout, not its place. The ranges count from their first
    /// key, so A to Z, the digits and F1 to F12 must lie in a row in Key: C is 2 after A and gives
    /// Key.A + 2. Keypad 0 stands alone because SDL puts it after keypad 9.
    /// </summary>
    static Key KeyOf(SDL_Keycode code) =>
        code switch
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
            >= SDL_Keycode.SDLK_A and <= SDL_Keycode.SDLK_Z => Key.A + (int)(code - SDL_Keycode.SDLK_A),
            >= SDL_Keycode.SDLK_0 and <= SDL_Keycode.SDLK_9 => Key.Digit0 + (int)(code - SDL_Keycode.SDLK_0),
            SDL_Keycode.SDLK_KP_0 => Key.Digit0,
            >= SDL_Keycode.SDLK_KP_1 and <= SDL_Keycode.SDLK_KP_9 => Key.Digit1 + (int)(code - SDL_Keycode.SDLK_KP_1),
            >= SDL_Keycode.SDLK_F1 and <= SDL_Keycode.SDLK_F12 => Key.F1 + (int)(code - SDL_Keycode.SDLK_F1),
            _ => Key.None,
        };

    // --- pads

    public void OpenPads() => SDL_InitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD); // without the right to read them there are none

    /// <summary>
    /// South and east are places on the pad, whatever letters are printed there. Buttons not listed
    /// are ignored.
    /// </summary>
    static void OnPad(SDL_GamepadButton button, bool down)
    {
        var key = button switch
        {
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_UP => Key.PadUp,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_DOWN => Key.PadDown,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_LEFT => Key.PadLeft,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_DPAD_RIGHT => Key.PadRight,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH => Key.PadSubmit,
            SDL_GamepadButton.SDL_GAMEPAD_BUTTON_EAST => Key.PadCancel,
            _ => Key.None,
        };
        if (key != Key.None)
            Inputs.ReportKey(key, down);
    }

    /// <summary>
    /// Both ways of an axis are checked on each event, so a jump from far left to far right
    /// releases one key and presses the other. SDL's y grows downwards, so a negative value is up.
    /// The right stick and the triggers are ignored.
    /// </summary>
    void OnStick(SDL_GamepadAxis axis, short value)
    {
        if (axis == SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX)
        {
            Tip(Key.PadLeft, value < -StickReach);
            Tip(Key.PadRight, value > StickReach);
        }
        else if (axis == SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY)
        {
            Tip(Key.PadUp, value < -StickReach);
            Tip(Key.PadDown, value > StickReach);
        }
    }

    /// <summary>
    /// Turns a stream of positions into single presses and releases: 17000, 20000, 9000 to the
    /// right report one press and then one release.
    /// </summary>
    void Tip(Key way, bool on)
    {
        // A reference into the array, so the assignment below stores the new state while it is
        // being reported. Only the four direction keys are valid here.
        ref bool was = ref tipped[way - Key.PadUp];
        if (was != on)
            Inputs.ReportKey(way, was = on);
    }
}
