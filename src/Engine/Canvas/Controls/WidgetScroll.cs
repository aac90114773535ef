namespace Corvel.Engine;

/// <summary>Moves its content under a finger, and lets it run out after.</summary>
[Needs(typeof(WidgetRect))]
public class WidgetScroll : Component, IDragged
{
    const float Friction = 0.06f;
    const float Slowest = 5;
    const float WheelSpeed = 420;

    readonly Vector2[] corners = new Vector2[2];
    Vector2 speed;
    Vector2 last;
    int? finger; // of several it follows one, or they would pull it to and fro

    public WidgetRect? Content;

    /// <summary>The rectangle that shows the content; by default its own.</summary>
    public WidgetRect? Viewport;
    public bool Horizontal;
    public bool Vertical = true;

    /// <summary>Shows and sets the vertical place.</summary>
    public WidgetSlider? Bar;
    public AuthoredEvent Moved = new();

    WidgetRect View => Viewport != null ? Viewport : (WidgetRect)Transform;

    /// <summary>The content's lower left and upper right corners in the view's space.</summary>
    bool Measure()
    {
        if (Content == null)
            return false;
        var (view, room) = (View, Content.Rect);
        corners[0] = (Vector2)view.ToLocal(Content.ToWorld(new Vector3(room.X, room.Y)));
        corners[1] = (Vector2)view.ToLocal(Content.ToWorld(new Vector3(room.MaxX, room.MaxY)));
        return true;
    }

    float Spare(int axis) => axis == 0 ? corners[1].X - corners[0].X - View.Size.X : corners[1].Y - corners[0].Y - View.Size.Y;

    /// <summary>0 at the bottom, 1 at the top.</summary>
    public float VerticalPosition
    {
        get => !Measure() || Spare(1) <= 0 ? 1 : Numbers.Clamp01((View.Rect.Y - corners[0].Y) / Spare(1));
        set
        {
            if (Measure())
                Shift(new Vector2(0, View.Rect.Y - MathF.Max(0, Spare(1)) * Numbers.Clamp01(value) - corners[0].Y));
        }
    }

    /// <summary>The nearest vertical place at which a part of the content is in sight; of a long part its beginning is.</summary>
    public float VerticalPositionFor(WidgetRect part)
    {
        if (!Measure() || Spare(1) <= 0)
            return 1;
        var (view, room) = (View, part.Rect);
        float low = view.ToLocal(part.ToWorld(new Vector3(room.X, room.Y))).Y;
        float high = view.ToLocal(part.ToWorld(new Vector3(room.X, room.MaxY))).Y;
        float by = MathF.Min(MathF.Max(0, view.Rect.Y - low), view.Rect.MaxY - high);
        return Numbers.Clamp01((view.Rect.Y - corners[0].Y - by) / Spare(1));
    }

    /// <summary>Moves the content, but never past its ends; short content stays at the upper left.</summary>
    void Shift(Vector2 by)
    {
        if (!Measure())
            return;
        var room = View.Rect;
        by.X =
            !Horizontal ? 0
            : Spare(0) <= 0 ? room.X - corners[0].X
            : Numbers.Clamp(by.X, room.MaxX - corners[1].X, room.X - corners[0].X);
        by.Y =
            !Vertical ? 0
            : Spare(1) <= 0 ? room.MaxY - corners[1].Y
            : Numbers.Clamp(by.Y, room.MaxY - corners[1].Y, room.Y - corners[0].Y);
        bool isMoved = MathF.Abs(by.X) >= 0.001f || MathF.Abs(by.Y) >= 0.001f;
        if (isMoved)
            Content!.Position += View.VectorToWorld(new Vector3(by.X, by.Y));
        if (Bar != null && IsBarElsewhere) // also when only the content's length has changed
            Bar.Share = VerticalPosition;
        if (isMoved)
            Moved.Invoke();
    }

    bool IsBarElsewhere => MathF.Abs(Bar!.Share - VerticalPosition) > 0.0005f;

    protected internal override void OnStart()
    {
        if (Bar == null)
            return;
        Bar.Share = VerticalPosition;
        Bar.Changed.Add(OnBar);
    }

    protected internal override void OnDestroyed() => Bar.Live?.Changed.Remove(OnBar);

    void OnBar()
    {
        if (IsBarElsewhere)
            VerticalPosition = Bar!.Share;
    }

    void Follow(PointerEvent e) => (finger, speed, last) = (e.Finger, default, e.In(View));

    public virtual void OnDragBegan(PointerEvent e) => Follow(e);

    public virtual void OnDragged(PointerEvent e)
    {
        if (finger is null)
            Follow(e);
        if (finger != e.Finger)
            return;
        var at = e.In(View);
        var by = at - last;
        last = at;
        speed = Vector2.Lerp(speed, by * 60, 0.5f);
        Shift(by);
    }

    public virtual void OnDragEnded(PointerEvent e)
    {
        if (finger == e.Finger)
            finger = null;
    }

    protected internal override void OnFrame()
    {
        if (Inputs.Wheel != 0 && IsUnderMouse)
            speed += (Vertical ? new Vector2(0, -1) : new Vector2(1, 0)) * (Inputs.Wheel * WheelSpeed);
        if (finger is not null)
        {
            speed *= 0.8f;
            return;
        } // a finger that rests before it lets go throws nothing
        if (MathF.Abs(speed.X) + MathF.Abs(speed.Y) < Slowest)
            speed = default; // the content may have become shorter all the same
        Shift(speed / 60);
        speed *= 1 - Friction;
    }

    bool IsUnderMouse =>
        WidgetCanvas.Hit(Inputs.MousePosition, out _) is { } hit && ReferenceEquals(WidgetEvents.Find<WidgetScroll>(hit.Owner), this);

    protected internal override void OnDisabled()
    {
        finger = null;
        speed = default;
    }
}
