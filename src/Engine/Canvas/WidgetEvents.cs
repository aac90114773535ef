namespace Corvel.Engine;

/// <summary>Switches touches and keys for widgets. Without such a component they are on; of several the first enabled one counts.</summary>
public class WidgetEvents : Component
{
    const int UsualThreshold = 10;

    static readonly List<WidgetEvents> all = [];
    static SceneObject? selected;

    /// <summary>What the first arrow key selects.</summary>
    public SceneObject? FirstSelected;

    /// <summary>How far a finger moves before it drags, in screen points.</summary>
    public int DragThreshold = UsualThreshold;

    /// <summary>When off, widgets get neither touches nor keys.</summary>
    public bool IsListening { get; set; } = true;

    static WidgetEvents() =>
        Statics.OnReset(() =>
        {
            all.Clear();
            selected = null;
        });

    public static WidgetEvents? Current
    {
        get
        {
            foreach (var events in all)
                if (events.IsRunning)
                    return events;
            return null;
        }
    }
    public static bool IsDelivering => all.Count == 0 || Current is { IsListening: true };

    /// <summary>Lets go of all that is pressed, without a click.</summary>
    public static void CancelPresses() => CanvasInput.CancelAll();

    internal static int Threshold => Current?.DragThreshold ?? UsualThreshold;

    /// <summary>The selected object. Selecting tells the old one, then the new one; a press does not select.</summary>
    public static SceneObject? Selected
    {
        get => selected is { IsDestroyed: false } ? selected : null;
        set
        {
            var before = Selected;
            if (ReferenceEquals(before, value))
                return;
            selected = value;
            Tell(before, false);
            if (ReferenceEquals(selected, value))
                Tell(value, true);
        }
    }

    static void Tell(SceneObject? o, bool isSelected)
    {
        if (o is null)
            return;
        using var lease = Pooled<ISelected>.Borrow(out var told);
        o.GetAll(told);
        foreach (var handler in told)
            Guarded.Call(isSelected ? handler.OnSelected : handler.OnDeselected, handler);
    }

    protected internal override void OnWake() => all.Add(this);

    protected internal override void OnDestroyed() => all.Remove(this);

    /// <summary>The handler on an object, or on the nearest one above.</summary>
    public static T? Find<T>(SceneObject? o)
        where T : class
    {
        for (; o is not null; o = o.Parent)
            foreach (var c in o.components)
                if (c is T handler && c.IsRunning)
                    return handler;
        return null;
    }

    internal static void EndEditingOutside(SceneObject? pressed)
    {
        if (Selected?.Get<WidgetInput>() is { } input && pressed?.transform.IsUnder(input.Transform) != true)
            Selected = null;
    }

    internal static void AdvanceKeys()
    {
        var now = Selected;
        if (now is { ActiveInScene: false })
        {
            Selected = null;
            return;
        }
        if (now?.Get<WidgetInput>() is { IsRunning: true } input)
        {
            input.Type(Inputs.Typed);
            return;
        }
        var way =
            Pressed(Key.Left, Key.PadLeft) ? new Vector2(-1, 0)
            : Pressed(Key.Right, Key.PadRight) ? new Vector2(1, 0)
            : Pressed(Key.Up, Key.PadUp) ? new Vector2(0, 1)
            : Pressed(Key.Down, Key.PadDown) ? new Vector2(0, -1)
            : default;
        if (way.X != 0 || way.Y != 0)
        {
            if (now is null)
                Selected = Current?.FirstSelected;
            else
                now.Get<WidgetControl>()?.Go(way);
        }
        else if (now is not null && Pressed(Key.Enter, Key.PadSubmit) && Find<ISubmitted>(now) is { } submitted)
            Guarded.Call(submitted.OnSubmitted, submitted);
    }

    static bool Pressed(Key key, Key pad) => Inputs.Key(key).WentDown || Inputs.Key(pad).WentDown;
}
