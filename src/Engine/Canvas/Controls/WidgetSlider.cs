/*
 * Keeps a number between `Least` and `Most` and shows it through the anchors of a handle and a
 * fill. Pointer, arrow keys, limits and code all go through the `Value` setter, which rounds,
 * clamps, redraws and then calls `Changed` if the number is new and the control is running. A
 * pointer position is first turned into `Share`, the place of the value between the limits.
 */
namespace Corvel.Engine;

/// <summary>A value between two others, set by a handle on a track: its own rectangle.</summary>
public class WidgetSlider : WidgetControl, IDragged
{
    float least;
    float most = 1;
    float value;

    public bool IsVertical;
    public bool WholeNumbers;

    /// <summary>Handle and fill: their anchors follow the value.</summary>
    public WidgetRect? Handle;
    public WidgetRect? Fill;
    public AuthoredEvent Changed = new();
    public AuthoredEvent DragBegan = new();
    public AuthoredEvent DragEnded = new();

    [Authored]
    public float Least
    {
        get => least;
        set
        {
            least = value;
            // Sends the old value through the setter again to fit the new limit: 0.2 becomes 0.5
            // when `Least` rises to 0.5, and listeners hear of it.
            Value = this.value;
        }
    }

    [Authored]
    public float Most
    {
        get => most;
        set
        {
            most = value;
            Value = this.value;
        }
    }

    [Authored]
    public float Value
    {
        get => value;
        set
        {
            // Clamping comes after rounding, so a fractional limit wins: with `Most` at 2.5, 2.6
            // rounds to 3 and ends as 2.5. The inner maximum keeps the range valid while `Least`
            // lies above `Most`, as it can when the two are set one after the other.
            float next = Numbers.Clamp(WholeNumbers ? MathF.Round(value) : value, least, MathF.Max(least, most));
            bool isNew = next != this.value;
            this.value = next;
            // Needed even for an unchanged number, since a new limit moves the share: 5 sits at
            // 0.5 of 0 to 10, but at 0.25 of 0 to 20.
            Show();
            if (isNew && IsRunning)
                Changed.Invoke(next);
        }
    }

    /// <summary>0 to 1.</summary>
    public float Share
    {
        // An empty or reversed range gives 0 instead of a division by zero.
        get => most > least ? (value - least) / (most - least) : 0;
        set => Value = least + (most - least) * Numbers.Clamp01(value);
    }

    void Show()
    {
        float share = Share;
        if (Handle != null)
        {
            // Both anchors get the share on the sliding axis and keep their other coordinate, so
            // the layout across the track stays.
            Vector2 min = Handle.AnchorMin;
            Vector2 max = Handle.AnchorMax;
            (Handle.AnchorMin, Handle.AnchorMax) = IsVertical
                ? (min with { Y = share }, max with { Y = share })
                : (min with { X = share }, max with { X = share });
        }
        if (Fill != null)
            Fill.AnchorMax = IsVertical ? Fill.AnchorMax with { Y = share } : Fill.AnchorMax with { X = share };
    }

    protected internal override void OnEnabled()
    {
        base.OnEnabled();
        Show();
    }

    void Follow(PointerEvent e)
    {
        if (!IsInteractable)
            return;
        var (at, room) = (e.In(Rect), Rect.Rect);
        float length = IsVertical ? room.Height : room.Width;
        // The offset from the lower or left edge over the length: with the edge at -100, a width
        // of 200 and a touch at 50, the share is 0.75. `Share` clamps touches beyond the track.
        if (length > 0)
            Share = (IsVertical ? at.Y - room.Y : at.X - room.X) / length;
    }

    public override void OnPressed(PointerEvent e)
    {
        base.OnPressed(e);
        Follow(e);
    }

    public virtual void OnDragBegan(PointerEvent e)
    {
        if (IsInteractable)
            DragBegan.Invoke();
    }

    public virtual void OnDragged(PointerEvent e) => Follow(e);

    public virtual void OnDragEnded(PointerEvent e)
    {
        if (IsInteractable)
            DragEnded.Invoke();
    }

    protected internal override void Go(Vector2 way)
    {
        float step = IsVertical ? way.Y : way.X;
        // Only arrows across the track move the selection; those along it change the value, even
        // at its ends.
        if (step == 0)
            base.Go(way);
        else if (IsInteractable)
            Value += step * (WholeNumbers ? 1 : (most - least) / 10);
    }
}
