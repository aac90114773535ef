/*
 * Fills its owner with the object that belongs to an item ID. LoadDropItem gets the object from
 * the ScrollItemAssetManager, and InitializeLoadedItem gives the owner a matching collider, puts
 * the object under it and sets up a TransformableController with the sounds and touch priority
 * held here.
 */
using Corvel.TouchInput;

namespace Corvel.UI.Scrollers.Draggable;

/// <summary>What became of a thing after it left its tray: it can be moved, turned and sized.</summary>
public class DroppedItem : Component
{
    public TouchPriority TouchPriority = TouchPriority.High;
    public SoundClip? SfxTouchBegin;
    public SoundClip? SfxTouchEnd;
    public string? ItemId { get; protected set; }

    public virtual Dictionary<string, string>? GetParameters() => null;

    public virtual void LoadParameters(Dictionary<string, string>? parameters) { }

    public void LoadDropItem(string itemId, Dictionary<string, string>? parameters)
    {
        // Parameters are applied only when the object was loaded and set up.
        if (LoadDropItem(itemId))
            LoadParameters(parameters);
    }

    public bool LoadDropItem(string itemId)
    {
        ItemId = itemId;
        if (ScrollItemAssetManager.Present is { } assets)
            return InitializeLoadedItem(assets.LoadDropItem(itemId), itemId);
        // Without an asset manager the owner stays, empty; it is destroyed only when the load
        // itself yields nothing.
        Log.Error("The scene needs a ScrollItemAssetManager for things that are dropped.", this);
        return false;
    }

    public virtual bool InitializeLoadedItem(SceneObject? loadedItem, string? itemId)
    {
        // A null ID keeps the one set before.
        ItemId = itemId ?? ItemId;
        if (loadedItem == null)
        {
            Destroy(Owner);
            return false;
        }
        // The collider is taken while the object still stands outside the owner, before its
        // position is reset.
        InitCollider(loadedItem);
        loadedItem.MoveUnder(Owner, keepWorld: false);
        loadedItem.Transform.LocalPosition = default;
        // A controller already among the children is reused; the owner gets a new one only if
        // there is none.
        var controller = GetInChildren<TransformableController>() ?? Owner.Add<TransformableController>();
        controller.SfxTouchBegin = SfxTouchBegin;
        controller.SfxTouchEnd = SfxTouchEnd;
        controller.TouchPriority = TouchPriority;
        // Called last, once the values above are set.
        controller.UpdateTouchHandlerProperties();
        return true;
    }

    public void InitCollider(SceneObject item)
    {
        // Goes from the closest fit to the roughest: a polygon keeps its outline, other flat
        // shapes become a flat box, and solid ones a BoxShape. With no collider the error is
        // logged and loading goes on.
        if (item.GetInChildren<FlatPolygon>() is { } polygon)
            InitPolygonCollider(polygon);
        else if (item.GetInChildren<FlatCollider>() is { } flat)
            InitCollider2D(flat, item.Transform.LocalScale);
        else if (item.GetInChildren<Collider>() is { } solid)
            InitCollider3D(solid, item.Transform.LocalScale);
        else
            Log.Error("DroppedItem has no Collider !", this);
    }

    public void InitPolygonCollider(FlatPolygon polygon)
    {
        var own = Owner.Add<FlatPolygon>();
        own.Offset = polygon.Offset;
        // Shapes with several paths, such as one with a hole, are copied path by path.
        for (int i = 0; i < polygon.PathCount; i++)
            own.SetPath(i, [.. polygon.GetPath(i)]);
    }

    public void InitCollider2D(FlatCollider collider, Vector3 scale)
    {
        var own = Owner.Add<FlatBox>();
        // A box is scaled by hand: 2 by 3 at scale (2, 1) becomes 4 by 3. Other shapes are
        // replaced by a box as large as their bounds, without scaling.
        own.Size = collider is FlatBox box
            ? new Vector2(box.Size.X * scale.X, box.Size.Y * scale.Y)
            : new Vector2(collider.Bounds.Size.X, collider.Bounds.Size.Y);
        own.Offset = collider.Offset;
    }

    public void InitCollider3D(Collider collider, Vector3 scale)
    {
        var own = Owner.Add<BoxShape>();
        if (collider is BoxShape box)
        {
            // Size is multiplied axis by axis, so an uneven scale keeps its proportions.
            own.Size = new Vector3(box.Size.X * scale.X, box.Size.Y * scale.Y, box.Size.Z * scale.Z);
            own.Center = box.Center;
        }
        else
            own.Size = collider.Bounds.Size;
    }
}
