using Trays = Corvel.UI.Scrollers.Draggable;

namespace Corvel.QZB;

/// <summary>
/// A place in a kitchen tray. Only one thing at a time may be pulled out, whichever tray it is in, and only what the child owns.
/// </summary>
public class DraggableItemContainer : Trays.DraggableItemContainer
{
    const float HomeTime = 0.3f;
    const float GrowTime = 0.2f;
    const float LeaveTrayTime = 0.1f;
    const float BeforeTray = 10;
    const float TurnTime = 0.15f;
    const float TurnedOver = 140;

    static readonly string[] s_shadows = ["Ground", "Shadow"];

    // The place itself and no flag: nothing else could tell that it was destroyed on its way.
    static DraggableItemContainer? s_out;

    /// <summary>While something is out. Whoever takes it over sets this to false.</summary>
    public static bool m_ThreadableActive
    {
        get => s_out != null;
        set
        {
            if (!value)
                s_out = null;
        }
    }

    public bool CanDrag { get; set; } = true;

    /// <summary>By which it has grown in the hand.</summary>
    float _growth = 1;
    public bool HasTakenOnLook { get; private set; }
    public bool HasTakenOnSize { get; private set; }

    /// <summary>It works already in the hand.</summary>
    public bool IsInUse { get; set; }

    SceneObject? _look;
    Vector3? _upright;
    bool _givesWay;

    protected override bool IsDraggable => CanDrag && base.IsDraggable;
    protected override bool MayLeave => !m_ThreadableActive;

    protected override void Clone(SceneObject source)
    {
        s_out = this;
        base.Clone(source);
    }

    protected override void OnContainerCloned(SceneObject clone)
    {
        foreach (var card in Owner.GetAllInChildren<TrayCard>())
            card.Owner.Active = false;
        Transform.Position -= new Vector3(0, 0, BeforeTray);
        base.OnContainerCloned(clone);
    }

    /// <summary>In the hand the thing itself grows out of its small picture.</summary>
    public void TakeOnLook(SceneObject thing)
    {
        HasTakenOnLook = true;
        Transform.LocalScale = Vector3.One; // as large as it will be once it has recovered from the press
        foreach (string shadow in s_shadows)
            thing.Child(shadow)?.Active = false;
        if (
            Item is not { IsDestroyed: false } picture
            || DishPlace.SeenBounds(picture) is not { Size.X: > 0 } small
            || DishPlace.SeenBounds(thing) is not { } seen
        )
        {
            Destroy(thing);
            return;
        }
        foreach (var drawing in picture.GetAllInChildren<Renderer>())
            drawing.Enabled = false;
        foreach (var part in thing.GetAllInChildren<Component>())
            if (part is not (Renderer or CorvelSprite))
                part.Enabled = false; // only to be looked at
        var middle = _look = new SceneObject("InHand", picture);
        middle.Transform.Position = seen.Center;
        thing.MoveUnder(middle);
        thing.SetLayer(picture.Layer, true);
        middle.Transform.Position = small.Center.WithZ(picture.Transform.Position.Z);
        _growth = seen.Size.X / small.Size.X;
        middle.Transform.LocalScale = new Vector3(1 / _growth, 1 / _growth, 1);
        Tweens.Scale(middle.Transform, Vector3.One, GrowTime).Ease(Ease.OutQuad);
    }

    /// <summary>In the hand its picture becomes as large as it will be where it belongs; the size is a scale in the world.</summary>
    public void TakeOnSize(float size)
    {
        HasTakenOnSize = true;
        if (TrayPair is not { IsDestroyed: false, Parent: { } row } home || home.GetInChildren<CorvelSprite>() is not { } picture)
            return;
        float growth = size / (row.Transform.WorldScale.X * picture.Transform.LocalScale.X);
        Tweens.Kill(Transform); // it recovers from the press no more
        Transform.LocalScale = Vector3.One;
        Tweens.Scale(Transform, new Vector3(growth, growth, 1), LeaveTrayTime).Ease(Ease.OutQuad);
    }

    /// <summary>The hand holds something else from now on. First all who watch the tray hear that this was pulled.</summary>
    public void GiveWay()
    {
        Destroy(Item); // else it would fly home
        _givesWay = true;
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        if (_givesWay)
            TouchManager.Instance.CancelTouches(Owner); // the tray can be pushed again
    }

    /// <summary>Something falls out of it now, where the finger is.</summary>
    public void TurnOver()
    {
        if (_look is not { IsDestroyed: false, Transform: var at } || DishPlace.SeenBounds(_look) is not { } seen)
            return;
        _upright = at.LocalPosition;
        var (sin, cos) = MathF.SinCos(TurnedOver * Numbers.ToRadians);
        var above = new Vector3(sin, -cos, 0) * (seen.Size.Y / at.LocalScale.Y / 2); // it may still grow
        Tweens.MoveWithin(at, (CurrentTouchedPosition + above).WithZ(at.Position.Z), TurnTime).Ease(Ease.OutQuad);
        Tweens.TurnLocally(at, new Vector3(0, 0, TurnedOver), TurnTime).Ease(Ease.OutQuad);
    }

    /// <summary>Lets a thing slide back to the tray that was let go where it has no place.</summary>
    public static void GlideHome(ItemContainer container)
    {
        if (container is not DraggableItemContainer { TrayPair: { IsDestroyed: false } home, Item: { IsDestroyed: false } thing } pulled)
            return;
        if (pulled is { _upright: { } upright, _look: { IsDestroyed: false, Transform: var turned } })
        {
            Tweens.MoveLocally(turned, upright, HomeTime).Ease(Ease.InOutQuad);
            Tweens.TurnLocally(turned, Vector3.Zero, HomeTime).Ease(Ease.InOutQuad);
        }
        var end = home.Transform.Position + thing.Transform.Position - container.Transform.Position;
        GlideTo(home, thing, end, 1 / pulled._growth); // whatever size its place got in the hand
    }

    /// <summary>The same for what has become a thing of its own, and still has its picture in this place.</summary>
    public static void GlideHome(SceneObject thing, ItemContainer home)
    {
        if (home.Item is not { } picture || DishPlace.SeenBounds(picture) is not { } small || DishPlace.SeenBounds(thing) is not { } seen)
        {
            Destroy(thing);
            return;
        }
        foreach (var shape in thing.GetAllInChildren<Collider>())
            shape.Enabled = false;
        thing.SetLayer(picture.Layer, true);
        thing.MoveUnder(home.Owner.Parent);
        GlideTo(home.Owner, thing, small.Center.WithZ(thing.Transform.Position.Z), small.Size.X / seen.Size.X);
    }

    static void GlideTo(SceneObject home, SceneObject thing, Vector3 end, float growth)
    {
        var size = thing.Transform.LocalScale * growth;
        thing.MoveUnder(home.Parent);
        Tweens.Move(thing.Transform, end, HomeTime).Ease(Ease.InOutQuad).Done(() => Destroy(thing));
        Tweens.Scale(thing.Transform, size, HomeTime).Ease(Ease.InOutQuad);
    }

    public override void OnTouchEnded(TouchEvent evt)
    {
        if (evt.Phase == FingerPhase.Canceled && HasBeenCloned)
            GlideHome(this); // the hand has lost it
        base.OnTouchEnded(evt);
        if (ReferenceEquals(s_out, this))
            s_out = null;
    }
}
