/*
 * Turns the state of fingers and mouse into calls on widget handlers, once per `Advance`. `Begin`
 * finds the handlers under a new finger and keeps them in its `Press`, `Move` reports crossings
 * and drags to them, and `End` closes the press with or without a click. The mouse hovers only
 * while no press is down. Calls go through `Send`, which skips handlers that are gone. Presses and
 * hover are static, so they last from frame to frame until `Statics` resets them.
 */
namespace Corvel.Engine;

/// <summary>Brings fingers and keys to the widgets, before the game's own frame. The game sees them too.</summary>
static class CanvasInput
{
    /// <summary>
    /// One per finger id, used again for that finger's later presses. The handlers found at the
    /// start stay until the end, so a release reaches the widget that was pressed even when the
    /// finger has left it.
    /// </summary>
    sealed class Press
    {
        public readonly PointerEvent Event = new();
        public bool IsDown;
        public WidgetGraphic? Graphic;
        public IPointerOver? Over;
        public IPressed? Pressed;
        public IClicked? Clicked;
        public IDragged? Dragged;
        public bool IsOver;
        public bool IsClickLost;
    }

    static readonly List<Press> presses = [];

    static readonly PointerEvent mouse = new() { Finger = -1 };
    static IPointerOver? hovered;
    static Vector2 mouseWas;

    static CanvasInput() =>
        Statics.OnReset(static () =>
        {
            presses.Clear();
            Forget();
        });

    static void Forget()
    {
        hovered = null;
        mouseWas = default;
        mouse.Position = default;
        mouse.Movement = default;
        mouse.Camera = null;
    }

    public static void Advance()
    {
        // While nothing may be delivered, open presses end without a click and the hover is taken
        // back, so no widget stays pressed.
        if (!WidgetEvents.IsDelivering)
        {
            for (int i = 0; i < presses.Count; i++)
                if (presses[i].IsDown)
                    End(presses[i], false);
            Hover(null);
            return;
        }
        for (int i = 0; i < Inputs.FingerCount; i++)
        {
            var finger = Inputs.GetFinger(i);
            var press = Of(finger.Id);
            if (finger.Phase == FingerPhase.Began)
                Begin(press, in finger);
            else if (!press.IsDown)
                continue;
            else if (finger.Phase == FingerPhase.Canceled)
                End(press, false);
            else
            {
                // Before the end, so that a last movement in the same frame still counts for where
                // the finger lets go.
                if (finger.Movement.X != 0 || finger.Movement.Y != 0)
                    Move(press, in finger);
                if (finger.Phase == FingerPhase.Ended)
                    End(press, true);
            }
        }
        AdvanceMouse();
        WidgetEvents.AdvanceKeys();
    }

    /// <summary>Tells widgets that the mouse is over them, though no button is down.</summary>
    static void AdvanceMouse()
    {
        foreach (var press in presses)
            if (press.IsDown)
                return;
        var at = Inputs.MousePosition;
        // Nothing is hovered and the position is still zero, so the search for a hit is spared.
        if (hovered is null && at.Equals(default))
            return;
        mouse.Movement = at - mouseWas;
        mouse.Position = at;
        mouseWas = at;
        var hit = WidgetCanvas.Hit(at, out var camera);
        mouse.Camera = camera;
        Hover(hit is null ? null : WidgetEvents.Find<IPointerOver>(hit.Owner));
    }

    static void Hover(IPointerOver? over)
    {
        // A widget that was destroyed or stopped is forgotten without a call.
        if (!IsThere(hovered))
            hovered = null;
        if (ReferenceEquals(over, hovered))
            return;
        // The field changes before the calls, so a handler that leads back here finds the new
        // target.
        var left = hovered;
        hovered = over;
        Send(left, mouse, static (h, e) => h.OnPointerLeft(e));
        Send(over, mouse, static (h, e) => h.OnPointerEntered(e));
    }

    static Press Of(int finger)
    {
        foreach (var press in presses)
            if (press.Event.Finger == finger)
                return press;
        var made = new Press();
        made.Event.Finger = finger;
        presses.Add(made);
        return made;
    }

    /// <summary>
    /// Also false for null, so callers may pass a handler that was not found.
    /// </summary>
    static bool IsThere(object? handler) => handler is Component { IsDestroyed: false, IsRunning: true };

    static void Send<T>(T? handler, PointerEvent e, Action<T, PointerEvent> call)
        where T : class
    {
        if (!IsThere(handler))
            return;
        // A fault in one widget is logged and does not keep the rest of the input from being
        // handled.
        try
        {
            call(handler!, e);
        }
        catch (Exception fault)
        {
            Log.Exception(fault, handler as EngineObject);
        }
    }

    static void Begin(Press p, in Finger finger)
    {
        // The finger began again without an end, so the old press is canceled first.
        if (p.IsDown)
            End(p, false);
        Hover(null);
        var e = p.Event;
        p.Graphic = WidgetCanvas.Hit(finger.Position, out var camera);
        e.Position = finger.Position;
        e.PressPosition = finger.Position;
        e.Movement = default;
        e.Camera = camera;
        e.IsDragging = false;
        e.Dragged = null;
        var hit = p.Graphic?.Owner;
        // Comes before the return, so that a touch beside all widgets is reported too, with null.
        WidgetEvents.EndEditingOutside(hit);
        if (hit is null)
            return;
        p.IsDown = true;
        p.IsOver = true;
        p.IsClickLost = false;
        p.Over = WidgetEvents.Find<IPointerOver>(hit);
        p.Pressed = WidgetEvents.Find<IPressed>(hit);
        p.Clicked = WidgetEvents.Find<IClicked>(hit);
        p.Dragged = WidgetEvents.Find<IDragged>(hit);
        Send(p.Over, e, static (h, e) => h.OnPointerEntered(e));
        Send(p.Pressed, e, static (h, e) => h.OnPressed(e));
    }

    static void Move(Press p, in Finger finger)
    {
        var e = p.Event;
        e.Position = finger.Position;
        e.Movement = finger.Movement;
        bool isOver = IsOver(p);
        if (isOver != p.IsOver)
        {
            p.IsOver = isOver;
            if (isOver)
                Send(p.Over, e, static (h, e) => h.OnPointerEntered(e));
            else
                Send(p.Over, e, static (h, e) => h.OnPointerLeft(e));
        }
        if (!IsThere(p.Dragged))
            return;
        if (!e.IsDragging)
        {
            // Measured from where the press began, not per frame: with a threshold of 10, three
            // moves of 4 in one direction start the drag at the third, at 12.
            if ((e.Position - e.PressPosition).Length < WidgetEvents.Threshold)
                return;
            (e.IsDragging, e.Dragged) = (true, ((Component)p.Dragged!).Owner);
            p.IsClickLost = p.Clicked is Component clicked && !ReferenceEquals(clicked.owner, e.Dragged); // a scroll area around it took the finger
            if (p.IsClickLost && p.Pressed is Component pressed && !ReferenceEquals(pressed.owner, e.Dragged))
            {
                Send(p.Pressed, e, static (h, e) => h.OnReleased(e));
                // Forgotten, so that `End` does not release it a second time.
                p.Pressed = null;
            }
            Send(p.Dragged, e, static (h, e) => h.OnDragBegan(e));
        }
        Send(p.Dragged, e, static (h, e) => h.OnDragged(e));
    }

    public static void CancelAll()
    {
        foreach (var press in presses)
            if (press.IsDown)
                End(press, false);
    }

    /// <summary>
    /// Compares the handlers, not the graphics: going from one graphic to another keeps the finger
    /// over the widget as long as both lead to the same handlers.
    /// </summary>
    static bool IsOver(Press p) =>
        WidgetCanvas.Hit(p.Event.Position, out _) is { } hit
        && ReferenceEquals(WidgetEvents.Find<IPointerOver>(hit.Owner), p.Over)
        && ReferenceEquals(WidgetEvents.Find<IClicked>(hit.Owner), p.Clicked);

    static void End(Press p, bool mayClick)
    {
        var e = p.Event;
        // Cleared before any call, so that a handler that calls `CancelAll` does not end this
        // press twice.
        p.IsDown = false;
        if (e.IsDragging)
            Send(p.Dragged, e, static (h, e) => h.OnDragEnded(e));
        if (!mayClick && p.IsOver) // a press that is taken away has left before it lets go
        {
            p.IsOver = false;
            Send(p.Over, e, static (h, e) => h.OnPointerLeft(e));
        }
        Send(p.Pressed, e, static (h, e) => h.OnReleased(e));
        // Looks again at what lies under the finger, since the widgets may have moved or changed
        // since the last move.
        if (mayClick && !p.IsClickLost && IsOver(p))
            Send(p.Clicked, e, static (h, e) => h.OnClicked(e));
        // After an ordinary release, leaving comes last, after the click; a canceled press has had
        // it above and does not get here.
        if (p.IsOver)
            Send(p.Over, e, static (h, e) => h.OnPointerLeft(e));
        // The press stays in the list, so its references are dropped, lest they keep widgets
        // alive.
        p.Graphic = null;
        p.Over = null;
        p.Pressed = null;
        p.Clicked = null;
        p.Dragged = null;
        e.IsDragging = false;
        e.Dragged = null;
    }
}
