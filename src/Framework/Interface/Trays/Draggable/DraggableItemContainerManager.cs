/*
 * Splits a container in two when it leaves the tray: Clone makes a copy to stand in the tray and
 * hands it the item's data and settings, while the source object becomes the one that is out.
 * CurrentDraggableItemContainers lists those sources, not the copies. The list decides what
 * DestroyDraggableItemContainer may remove, and it is emptied when the manager is destroyed.
 */
namespace Corvel.UI.Scrollers.Draggable;

/// <summary>Makes the copy that stays in the tray, and knows what is out of it.</summary>
public class DraggableItemContainerManager : Component
{
    public const float DraggableItemContainerZoffset = 0.01f;
    public event Action<SceneObject>? ItemCloned;
    public List<SceneObject> CurrentDraggableItemContainers { get; } = [];
    public ScrollItemController? ScrollController { get; set; }

    protected override void OnDestroyed()
    {
        DestroyDraggableItemContainer(null);
        ScrollController = null;
    }

    public bool IsManaged(SceneObject? item) => item is not null && CurrentDraggableItemContainers.Contains(item);

    /// <summary>
    /// Null destroys everything that is out; an object that is not listed is left alone.
    /// </summary>
    public void DestroyDraggableItemContainer(SceneObject? item)
    {
        if (item is null)
        {
            foreach (var o in CurrentDraggableItemContainers)
                Destroy(o);
            CurrentDraggableItemContainers.Clear();
        }
        else if (CurrentDraggableItemContainers.Remove(item))
            Destroy(item);
    }

    public virtual SceneObject? Clone(SceneObject? objToClone)
    {
        // An object without an ItemContainer cannot be cloned, and the caller gets null.
        if (objToClone == null || objToClone!.Get<ItemContainer>() is not { } old)
            return null;
        var copy = Copy(objToClone, Transform);
        copy.Name = objToClone.Name;
        var made = copy.Get<ItemContainer>()!;
        // A copy has its own picture of the thing; the tray's data shows that one from now on.
        if (old.ScrollDataItem is { } item)
        {
            // The copy has its children in the same order, so a picture at index 2 is found again
            // at index 2. A picture that is not a direct child gives null.
            var shown = old.Item is { } picture && picture.Parent == objToClone ? copy.Children[picture.SiblingIndex] : null;
            item.HandOverTo(shown);
            made.Item = shown;
            (made.IsVertical, made.ScrollController, made.DetectButtons) = (old.IsVertical, old.ScrollController, old.DetectButtons);
            made.FeedbackPositionOffset = old.FeedbackPositionOffset;
            made.FeedbackScaleOffset = old.FeedbackScaleOffset;
            made.MoveThreshold = old.MoveThreshold;
            made.ItemID = old.ItemID;
            made.SfxTouchBegin = old.SfxTouchBegin;
            made.SfxTouchEnded = old.SfxTouchEnded;
            made.SfxTap = old.SfxTap;
            made.ScrollDataItem = item;
            if (ScrollController is DraggableScrollItemController tray)
                (made.HandleMultipleTouch, made.TouchPriority) = (tray.HandleMultipleTouch, tray.TouchPriority);
            // Drag settings are carried over only if both sides are draggable, so the copy can be
            // pulled out in its turn.
            if (made is DraggableItemContainer draggable && old is DraggableItemContainer source)
            {
                draggable.ItemContainersManager = source.ItemContainersManager;
                draggable.DragDeltaTolerance = source.DragDeltaTolerance;
                draggable.AutoDestroy = source.AutoDestroy;
                draggable.HandleTouchesOutOfBounds = source.HandleTouchesOutOfBounds;
            }
        }
        var at = objToClone.Transform;
        (copy.Transform.LocalPosition, copy.Transform.LocalScale) = (at.LocalPosition, at.LocalScale);
        // Done after the copy took its position: from Z 0, the copy stays at 0 and the source goes
        // to -0.01, which keeps the two from lying at the same depth.
        at.LocalPosition -= new Vector3(0, 0, DraggableItemContainerZoffset);
        // Overrides get both containers after the settings are carried over, but before the tray
        // is told of the copy.
        OnClone(old, made);
        ScrollController.Live?.UpdateItemContainersList(copy, objToClone);
        // A source cloned twice is still listed once.
        if (!CurrentDraggableItemContainers.Contains(objToClone))
            CurrentDraggableItemContainers.Add(objToClone);
        OnItemCloned(copy);
        return copy;
    }

    protected virtual void OnClone(ItemContainer oldItemContainer, ItemContainer newItemContainer) { }

    protected virtual void OnItemCloned(SceneObject item) => ItemCloned?.Invoke(item);
}
