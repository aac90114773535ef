namespace Corvel.QZB;

/// <summary>A place of a dish for one thing.</summary>
public class RecipeItemAnchor : Component
{
    public string m_AnchorType = "";

    /// <summary>The dish already stands there, so nothing can fall onto this place.</summary>
    public bool m_IsUnderDish;

    /// <summary>What falls there comes to this place, too, unless it falls onto another one.</summary>
    [Authored]
    BoxShape? _catches;

    /// <summary>Shows where the first thing will stand.</summary>
    [Authored]
    SceneObject? _mark;
    object? m_Item;

    public string AnchorType => m_AnchorType;
    public bool IsAvailable { get; private set; } = true;

    /// <summary>Is known also when the thing has gone.</summary>
    public string ItemId { get; private set; } = "";
    public object? Item => m_Item;

    public bool Catches(Vector3 drop) => _catches.Live is { } area && DropZones.IsIn(area.Bounds, drop);

    public SceneObject? Placed => ObjectOf(m_Item);

    public virtual void SetItem(string itemId, object item)
    {
        RemoveItem();
        IsAvailable = false;
        m_Item = item;
        ItemId = itemId;
        PlaceItem(ObjectOf(item));
        if (_mark is not { IsDestroyed: false, Active: true } mark)
            return;
        Moves.LeaveLook(mark, mark.Get<CorvelSprite>());
        mark.Active = false;
    }

    /// <summary>As if nothing had ever been chosen for it: what lies there goes at once, for a child who is on the way back.</summary>
    public void Clear()
    {
        var undone = Placed;
        undone.Live?.Active = false;
        RemoveItem();
        Destroy(undone);
    }

    /// <summary>The step that fills it begins.</summary>
    public void AwaitItem()
    {
        if (IsAvailable)
            _mark.Live?.Active = true;
    }

    public virtual void RemoveItem()
    {
        if (m_Item is null)
            return;
        TakeAway(m_Item);
        IsAvailable = true;
        m_Item = null;
        if (CustomHardwareManager.Instance.IsLowEndDevice())
            Assets.ReleaseUnused();
    }

    protected virtual void TakeAway(object item)
    {
        if (ObjectOf(item) is { IsDestroyed: false } thing)
            Moves.Leave(thing);
    }

    /// <summary>For a thing that the child itself has dropped there.</summary>
    public virtual void Land(SceneObject carried)
    {
        if (Placed is not { } thing)
            return;
        if (Get<AssembleController>()?.TryBringHome(carried.Transform.Position) == true && Tweens.IsTweening(thing.Transform))
            Tweens.Kill(Transform, true); // it comes from the hand, not from above
        Moves.Land(thing, carried);
    }

    static SceneObject? ObjectOf(object? item) => item is Component component ? component.Owner : item as SceneObject;

    /// <summary>A thing as it would look there.</summary>
    public SceneObject? Show(object? item)
    {
        if (ObjectOf(item) is not { } thing)
            return null;
        Hold(thing);
        return thing;
    }

    protected virtual void Hold(SceneObject item)
    {
        item.MoveUnder(Owner, keepWorld: false);
        item.Transform.PlaceLocally(default, Quaternion.Identity);
        item.Transform.LocalScale = Vector3.One;
        item.Active = true;
    }

    protected virtual void PlaceItem(SceneObject? item)
    {
        if (item is null)
            return;
        Hold(item);
        Bring(item);
    }

    protected virtual void Bring(SceneObject item)
    {
        if (m_IsUnderDish)
            Moves.SlideUnder(item);
        else
            Moves.Arrive(item);
    }
}
