/*
 * Turns pointer, selection and switch changes into the look of a control, and moves the selection
 * between controls by the arrow keys. The pointer and selection callbacks set a flag and call
 * `Refresh`, which works out `State` anew from the flags and hands it to `OnState` for a colour
 * fade or a sprite swap. A subclass that overrides such a callback must call the base method, or
 * the flag goes stale. `Go` finds a neighbour by the navigation mode and writes its owner to
 * `WidgetEvents.Selected`.
 */
namespace Corvel.Engine;

public enum ControlState
{
    Normal,
    Highlighted,
    Pressed,
    Selected,
    Disabled,
}

public enum ControlTransition
{
    Colours,
    Sprites,
    None,
}

public enum NavigationMode
{
    None,
    Horizontal,
    Vertical,
    Automatic,
    Explicit,
}

/// <summary>Base of everything on a canvas that answers a finger.</summary>
[Needs(typeof(WidgetRect))]
public abstract class WidgetControl : Component, IPointerOver, IPressed, ISelected
{
    bool interactable = true;
    bool isOver;
    bool isPressed;
    bool isSelected;
    Sprite? normal;
    /// <summary>
    /// Tells whether `normal` has been filled; null cannot tell, since an image may rest without a
    /// sprite.
    /// </summary>
    bool hasSwitched;

    /// <summary>The graphic that changes its look; by default the one on the same object.</summary>
    public WidgetGraphic? Target;
    public ControlTransition Transition;
    public ControlColours Colours = new();
    public ControlSprites Sprites = new();
    public Navigation Navigation = new() { Mode = NavigationMode.Automatic };

    public WidgetRect Rect => (WidgetRect)Transform;

    /// <summary>The picture that it shows while nobody touches it.</summary>
    public Sprite? NormalSprite
    {
        set
        {
            normal = value;
            hasSwitched = true;
            // In another state the new sprite only waits in `normal`, so that the look of that
            // state is not overwritten.
            if (Shown is WidgetImage image && State == ControlState.Normal)
                image.Sprite = value;
        }
    }

    protected WidgetGraphic? Shown => Target != null ? Target : Get<WidgetGraphic>();

    /// <summary>Its own switch; `IsInteractable` counts those above it too.</summary>
    [Authored]
    public bool Interactable
    {
        get => interactable;
        set
        {
            if (interactable == value)
                return;
            interactable = value;
            Refresh(false);
        }
    }

    /// <summary>Whether it answers touches: its own switch and those of the groups above it.</summary>
    public bool IsInteractable
    {
        get
        {
            if (!interactable)
                return false;
            // The walk starts at the owner itself, so a group on the same object counts too. A
            // group that is not enabled blocks nothing.
            for (var o = owner; o is not null; o = o.Parent)
                if (o.Get<WidgetGroup>() is { Enabled: true, Interactable: false })
                    return false;
            return true;
        }
    }

    /// <summary>
    /// The order decides when several flags are set. A finger that pressed and then slid off leaves
    /// `isPressed` without `isOver`: that gives Highlighted, or Selected if the control is
    /// selected.
    /// </summary>
    public ControlState State =>
        !IsInteractable ? ControlState.Disabled
        : isPressed && isOver ? ControlState.Pressed
        : isSelected ? ControlState.Selected
        : isOver || isPressed ? ControlState.Highlighted
        : ControlState.Normal;

    protected internal override void OnEnabled() => Refresh(true);

    protected internal override void OnDisabled()
    {
        // The pointer flags are dropped so that the control does not come back pressed or
        // highlighted; `isSelected` stays until `OnDeselected`.
        isOver = false;
        isPressed = false;
    }

    internal void Refresh(bool instant)
    {
        if (IsRunning)
            OnState(State, instant);
    }

    protected virtual void OnState(ControlState state, bool instant)
    {
        if (Shown is not { } graphic)
            return;
        if (Transition == ControlTransition.Colours)
            graphic.FadeColour(Colours.Of(state), instant ? 0 : Colours.Seconds);
        else if (Transition == ControlTransition.Sprites && graphic is WidgetImage image)
        {
            // Saves the resting sprite before the first swap overwrites it. Doing so at a later
            // swap would store the sprite of some state as the normal one.
            if (!hasSwitched)
            {
                normal = image.Sprite;
                hasSwitched = true;
            }
            image.Sprite = Sprites.Of(state) ?? normal;
        }
    }

    public virtual void OnPointerEntered(PointerEvent e)
    {
        isOver = true;
        Refresh(false);
    }

    public virtual void OnPointerLeft(PointerEvent e)
    {
        isOver = false;
        Refresh(false);
    }

    public virtual void OnPressed(PointerEvent e)
    {
        isPressed = true;
        Refresh(false);
    }

    public virtual void OnReleased(PointerEvent e)
    {
        isPressed = false;
        Refresh(false);
    }

    public virtual void OnSelected()
    {
        isSelected = true;
        Refresh(false);
    }

    public virtual void OnDeselected()
    {
        isSelected = false;
        Refresh(false);
    }

    /// <summary>The pressed look, then back: for keys.</summary>
    private protected void Flash()
    {
        OnState(ControlState.Pressed, false);
        // Works out the state anew instead of restoring the earlier one, so a change during the
        // flash is kept.
        After(Colours.Seconds, () => Refresh(false));
    }

    /// <summary>An arrow key was pressed while this is selected.</summary>
    protected internal virtual void Go(Vector2 way)
    {
        var n = Navigation;
        bool isAcross = way.X != 0;
        WidgetControl? next = n.Mode switch
        {
            NavigationMode.Explicit => way.X < 0 ? n.Left
            : way.X > 0 ? n.Right
            : way.Y > 0 ? n.Up
            : n.Down,
            NavigationMode.Automatic => Nearest(way, n.Wraps),
            NavigationMode.Horizontal when isAcross => Nearest(way, n.Wraps),
            NavigationMode.Vertical when !isAcross => Nearest(way, n.Wraps),
            _ => null,
        };
        // An explicit neighbour may be missing, inactive or switched off; then the selection stays
        // where it is.
        if (next != null && next.IsActiveAndEnabled && next.IsInteractable)
            WidgetEvents.Selected = next.Owner;
    }

    /// <summary>
    /// Scores each candidate by its distance along the arrow plus twice its distance aside; the
    /// lowest score wins. For way (1, 0), a control at offset (100, 30) scores 100 + 60 = 160 and
    /// loses to one at (120, 0) with 120.
    /// </summary>
    WidgetControl? Nearest(Vector2 way, bool wraps)
    {
        WidgetControl? best = null;
        WidgetControl? farthest = null;
        float least = float.MaxValue;
        float most = 0;
        var from = Middle;
        foreach (var other in SceneObject.FindAll<WidgetControl>())
        {
            if (ReferenceEquals(other, this) || !other.IsRunning || !other.IsInteractable || other.Navigation.Mode == NavigationMode.None)
                continue;
            var to = other.Middle - from;
            float along = Vector2.Dot(to, way);
            float aside = MathF.Abs(to.X * way.Y - to.Y * way.X);
            // Only what lies ahead counts, and no further aside than twice the distance ahead.
            if (along > 0 && aside <= along * 2 && along + aside * 2 < least)
            {
                best = other;
                least = along + aside * 2;
            }
            // Looks behind for the place to wrap to: far back and little aside. Offset (-300, 50)
            // for way (1, 0) scores 300 - 100 = 200, while (-300, 150) scores 0 and is not taken,
            // because `most` starts at 0.
            if (along < 0 && aside <= -along && -along - aside * 2 > most)
            {
                farthest = other;
                most = -along - aside * 2;
            }
        }
        return best ?? (wraps ? farthest : null);
    }

    Vector2 Middle => (Vector2)Rect.ToWorld(new Vector3(Rect.Rect.Center.X, Rect.Rect.Center.Y));
}
