/*
 * Builds a tray whose containers can be pulled out. Initialize makes this tray known to the
 * manager, and CreateItemContainer passes that manager and the drag settings to each draggable
 * container it makes.
 */
namespace Corvel.UI.Scrollers.Draggable;

/// <summary>A tray that lets things out.</summary>
public class DraggableScrollItemController : ScrollItemController
{
    public Vector2 ItemDragDeltaTolerance = new(30, 30);
    public DraggableItemContainerManager? ItemContainersManager;
    public bool ItemContainerIsDraggable = true;
    public bool AutoDestroyDraggableItemContainer = true;
    public bool HandleTouchesOutOfBounds = true;

    public bool HandleMultipleTouches => HandleMultipleTouch;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        ItemContainersManager = null;
    }

    public override void Initialize(bool force)
    {
        // Done before the base call, so the manager already knows its tray while the rest is set
        // up.
        if ((force || !IsInitialized) && ItemContainersManager != null)
            ItemContainersManager.ScrollController = this;
        base.Initialize(force);
    }

    protected override void CreateItemContainer(string itemContainerName)
    {
        if (!ItemContainerIsDraggable)
        {
            base.CreateItemContainer(itemContainerName);
            return;
        }
        var container = AddContainer(new SceneObject(itemContainerName));
        container.DragDeltaTolerance = ItemDragDeltaTolerance;
        container.ItemContainersManager = ItemContainersManager;
        container.AutoDestroy = AutoDestroyDraggableItemContainer;
        container.HandleTouchesOutOfBounds = HandleTouchesOutOfBounds;
        // The manager's Clone uses its own Transform and carries over local positions, so its
        // owner is used here when there is one.
        Place(container, ItemContainersManager == null ? Owner : ItemContainersManager.Owner);
        // Set after Place, so that 0 is the value that remains.
        container.MoveThreshold = 0;
    }

    protected virtual DraggableItemContainer AddContainer(SceneObject place) => place.Add<DraggableItemContainer>();
}
