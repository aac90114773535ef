/*
 * Carries one item out of its tray under the finger. OnTouchMoved waits until the pull across the
 * tray is wide enough, then lets the manager make a copy that stays behind, while this object
 * follows the finger. OnTouchEnded releases it and, with AutoDestroy, has it destroyed.
 * HasBeenCloned separates a container still in the tray from one that is out, and _inHand holds
 * the place OnLateFrame keeps restoring during the drag.
 */
using Corvel.Audio;
using Corvel.TouchInput;

namespace Corvel.UI.Scrollers.Draggable;

/// <summary>A place whose thing leaves the tray with the finger; a copy takes its place, so that the tray never has a hole.</summary>
public class DraggableItemContainer : ItemContainer
{
    public event Action<SceneObject>? ContainerCloned;
    Action<DraggableItemContainer>? _onItemDraggedOut;
    public Vector2 DragDeltaTolerance = new(30, 30);
    public bool AutoDestroy = true;
    public bool HandleTouchesOutOfBounds = true;
    protected SceneObject? OriginalContainer;
    Vector3? _lastValidTransform;
    Vector3? _inHand;

    public event Action<DraggableItemContainer> OnItemDraggedOut
    {
        add => Once.Add(ref _onItemDraggedOut, value);
        remove => _onItemDraggedOut -= value;
    }
    public DraggableItemContainerManager? ItemContainersManager { get; set; }
    public bool HasBeenCloned { get; protected set; }
    public bool IsReadyForDestruction { get; protected set; }
    public SceneObject? TrayPair
    {
        get => OriginalContainer;
        set
        {
            OriginalContainer = value;
            // Kept in step with the pair: with a copy set, a move follows the finger at once; with
            // null, the container must first be pulled out again.
            HasBeenCloned = value != null;
        }
    }

    protected virtual bool IsDraggable => ScrollDataItem is DraggableScrollDataItem { IsDraggable: true };

    /// <summary>Whether the thing may leave the tray; asked when a finger has pulled far enough.</summary>
    protected virtual bool MayLeave => true;

    public bool IsDragging() => TouchState == ItemContainerTouchStates.TouchMove && TouchSubState == ItemContainerTouchSubStates.TouchDrag;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ItemContainersManager = null;
    }

    public void CancelDragging()
    {
        TouchHandler?.CancelAllTouches();
        // A container still in the tray only loses its touches; one that is out is destroyed too.
        if (HasBeenCloned && ItemContainersManager != null)
            DestroyDraggableContainer();
    }

    public virtual void DestroyDraggableContainer()
    {
        if (IsDestroyed)
            return;
        // A managed object goes through the manager, so that its list does not keep a destroyed
        // entry.
        if (ItemContainersManager != null && ItemContainersManager.IsManaged(Owner))
            ItemContainersManager.DestroyDraggableItemContainer(Owner);
        else
            Destroy(Owner);
    }

    public override bool OnTouchBegan(TouchEvent evt)
    {
        if (!HandleTouchesOutOfBounds && ScrollController is { BeginClippingPoint: { } begin, EndClippingPoint: { } end })
        {
            var p = PointOf(evt);
            // Begin is the upper or left edge, end the lower or right one. With begin at Y 5 and
            // end at Y -5, a touch at Y 6 is refused. If either point is missing, no check is
            // made.
            if (IsVertical ? p.Y > begin.Position.Y || p.Y < end.Position.Y : p.X < begin.Position.X || p.X > end.Position.X)
                return false;
        }
        return base.OnTouchBegan(evt);
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        if (!IsDraggable)
        {
            base.OnTouchMoved(evt);
            return;
        }
        // A moving tray blocks only a container that has not been cloned; once out, it follows the
        // finger whatever the tray does.
        if (
            IsAnimating
            || !HasBeenCloned && ScrollController is { } tray && (tray.IsItemControllerMoved || tray.IsScrollingMomentum)
            || TouchSubState == ItemContainerTouchSubStates.TouchTap
        )
            return;
        RemoveTappedFeedback();
        CurrentTouchedPosition = PointOf(evt);
        if (HasBeenCloned)
        {
            Follow(evt);
            return;
        }
        if (HasLeftFinger)
            return;
        var way = CurrentTouchedPosition - LastTouchedPosition;
        // Only the pull across the tray counts. In a vertical tray with a tolerance of 30, a way
        // of (10, 200) stays in the tray, as does an X of exactly 30, while (31, 0) goes on.
        if (IsVertical ? MathF.Abs(way.X) <= DragDeltaTolerance.X : MathF.Abs(way.Y) <= DragDeltaTolerance.Y)
            return;
        if (!MayLeave)
            return;
        _onItemDraggedOut?.Invoke(this);
        // Set before Clone, because OnContainerCloned notifies the observers, who should already
        // find a drag in progress.
        TouchState = ItemContainerTouchStates.TouchMove;
        TouchSubState = ItemContainerTouchSubStates.TouchDrag;
        Clone(Owner);
        // Clone leaves this false when there is no manager or it returns no copy, and then the
        // container stays where it is.
        if (HasBeenCloned)
            Follow(evt); // a quick finger lets go before it moves again
    }

    void Follow(TouchEvent evt)
    {
        // The finger steers X and Y only; Z stays as it was, so the depth given by the manager's
        // Clone survives the drag.
        _inHand = Transform.Position = (PointOf(evt, ScreenPoint.Z) + OffSet) with { Z = Transform.Position.Z };
        NotifyObservers(null);
    }

    protected virtual void Clone(SceneObject source)
    {
        if (ItemContainersManager == null || ItemContainersManager.Clone(source) is not { } copy)
            return;
        OriginalContainer = copy;
        OnContainerCloned(copy);
    }

    protected virtual void OnContainerCloned(SceneObject clone)
    {
        HasBeenCloned = true;
        AudioManager.Instance?.PlaySFX(SfxTouchBegin);
        NotifyObservers(null);
        ContainerCloned?.Invoke(clone);
    }

    public override void OnTouchEnded(TouchEvent evt)
    {
        if (!IsDraggable)
        {
            base.OnTouchEnded(evt);
            return;
        }
        RemoveTappedFeedback();
        if (IsAnimating)
            return;
        CurrentTouchedPosition = PointOf(evt);
        if (ScrollController is { IsItemControllerMoved: false })
            CheckEndTapAction(evt);
        // Asked before the states change below, since IsDragging reads them.
        if (IsDragging())
            AudioManager.Instance?.PlaySFX(SfxTouchEnded);
        // From here OnLateFrame no longer holds the object in place.
        _inHand = null;
        // Comes before the notification, so observers can already read IsReadyForDestruction.
        if (HasBeenCloned)
            Release();
        TouchState = ItemContainerTouchStates.TouchEnd;
        if (evt.Phase == FingerPhase.Canceled)
            TouchSubState = ItemContainerTouchSubStates.TouchFail;
        NotifyObservers(null);
        ResetTouchStates();
    }

    void Release()
    {
        IsReadyForDestruction = true;
        if (AutoDestroy && ItemContainersManager != null)
            DestroyDraggableContainer();
    }

    protected override void OnAppPaused(bool isPaused)
    {
        // Acts only on the return from a pause, and only for a container that is out and not yet
        // released.
        if (isPaused || !HasBeenCloned || IsAnimating || !IsDraggable || IsReadyForDestruction)
            return;
        // Fetched before Release, since the destruction it may start clears ItemContainersManager
        // in OnDestroyed.
        var tray = ItemContainersManager.Live?.ScrollController;
        Release();
        if (AutoDestroy)
            tray?.ResetScrollController();
    }

    /// <summary>The tray may slide away under it.</summary>
    protected override void OnLateFrame()
    {
        if (_inHand is { } place && place != Transform.Position)
            Transform.Position = place;
    }

    /// <summary>A place that is no number would take the thing out of the world for good.</summary>
    protected override void OnFrame()
    {
        var at = Transform.Position;
        if (!float.IsNaN(at.X))
            _lastValidTransform = at;
        else if (_lastValidTransform is { } last)
            Transform.Position = last;
    }
}
