/*
 * Finds the things on the screen that a finger could take now, and remembers each with the place
 * where it was seen. FindAll goes through the owners known to the TouchManager and keeps those
 * that pass MayBeTaken and have a usable place. The record does not change afterwards; LooksFree,
 * IsHeld and MayBeTakenNow ask the scene anew, so a caller can tell whether the thing is still as
 * it was found.
 */
using Corvel.Engine;
using Corvel.Gameplay.Beading;
using Corvel.QZB;
using Corvel.TouchInput;
using Corvel.UI.Scrollers;

/// <summary>Something that looks as if a finger could take it.</summary>
sealed record FreeThing(SceneObject Owner, Vector2 At)
{
    /// <summary>
    /// Distance from the border of the window: at a width of 1024 only an X between 20 and 1004
    /// counts.
    /// </summary>
    const float Edge = 20;
    const float SamePlace = 8;

    /// <summary>
    /// Worked out once, so it can still be read when the owner is destroyed. A "Handle" below
    /// "Knife(Clone)" is called "Knife".
    /// </summary>
    public string Name { get; } = NameOf(Owner);

    /// <summary>By which it is told from others; what lies in a tray is one like the other.</summary>
    public static string NameOf(SceneObject o) =>
        IsTrayPlace(o) ? "thing in the tray"
        : o.Name == "Handle" && o.Parent is { } whole ? NameOf(whole)
        : o.Name.Replace("(Clone)", "");

    public bool IsInTray { get; } = IsTrayPlace(Owner);

    static bool IsTrayPlace(SceneObject o) => o.Get<ItemContainer>() is not null;

    /// <summary>What a finger could take now.</summary>
    public static List<FreeThing> FindAll()
    {
        List<FreeThing> found = [];
        foreach (var (owner, handler) in TouchManager.Instance.Owners)
            if (MayBeTaken(owner, handler) && PlaceOf(owner) is { } at)
                found.Add(new FreeThing(owner, at));
        return found;
    }

    /// <summary>It stands where it stood when it could be taken.</summary>
    public bool LooksFree =>
        Owner is { IsDestroyed: false, ActiveInScene: true } && PlaceOf(Owner) is { } now && (now - At).Length < SamePlace;

    /// <summary>
    /// True for any finger, not for a certain one.
    /// </summary>
    public bool IsHeld => TouchManager.Instance.Owners.TryGetValue(Owner, out var handler) && handler.ClaimedTouches.Count > 0;

    /// <summary>
    /// Stricter than FindAll in one point: touches must be handled at all at this moment. Where the
    /// thing is does not matter here.
    /// </summary>
    public bool MayBeTakenNow =>
        TouchManager.Instance is { IsHandlingTouches: true } touches
        && Owner is { IsDestroyed: false, ActiveInScene: true }
        && touches.Owners.TryGetValue(Owner, out var handler)
        && MayBeTaken(Owner, handler);

    static bool MayBeTaken(SceneObject owner, TouchHandler handler)
    {
        if (
            owner is not { IsDestroyed: false, ActiveInScene: true }
            || !handler.IsEnabled
            || owner.Get<Collider>() is not { Enabled: true }
        )
            return false;
        // Each kind has its own sign of being ready, and an owner without one of these kinds is
        // never free. A tray place must also hold an item, stand still and not be blocked by the
        // shared threading flag.
        return owner.Get<ITouchable>() switch
        {
            ItemContainer place => place is { IsAnimating: false, ScrollDataItem: not null } && !DraggableItemContainer.m_ThreadableActive,
            BakingTouchableObject part => part is { IsActive: true, IsDraggable: true },
            DraggableItem item => item.m_AllowDragging,
            ThreadableObject piece => piece.IsEnabled,
            _ => false,
        };
    }

    static Vector2? PlaceOf(SceneObject o) =>
        TouchScript.PlaceOf(o) is { } at
        && at.X > Edge
        && at.Y > Edge
        && at.X < Window.Width - Edge
        && at.Y < Window.Height - Edge
        && !Picture.Of(o).IsEmpty
            ? at
            : null;
}
