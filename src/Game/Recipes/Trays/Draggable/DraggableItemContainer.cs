using Trays = Corvel.UI.Scrollers.Draggable;

namespace Corvel.QZB;

/// <summary>
/// A place in a kitchen tray. Only one thing at a time may be pulled out, whichever tray it is in, and only what the child owns.
/// </summary>
public class DraggableItemContainer : Trays.DraggableItemContainer
{
    const float HomeTime = 0.3f;

    // The place itself and no flag: nothing else could tell that it was destroyed on its way.
    static DraggableItemContainer? s_out;

    static DraggableItemContainer() => Statics.OnReset(() => s_out = null);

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

    protected override bool IsDraggable => CanDrag && base.IsDraggable;
    protected override bool MayLeave => !m_ThreadableActive;

    protected override void Clone(SceneObject source)
    {
        s_out = this;
        base.Clone(source);
        foreach (var card in source.GetAllInChildren<TrayCard>())
            card.Owner.Active = false;
    }

    /// <summary>Lets a thing slide back to the tray that was let go where it has no place.</summary>
    public static void GlideHome(ItemContainer container)
    {
        if (container is not DraggableItemContainer { TrayPair: { IsDestroyed: false } home, Item: { IsDestroyed: false } thing })
            return;
        var end = home.Transform.Position + thing.Transform.Position - container.Transform.Position;
        thing.MoveUnder(home.Parent);
        Tweens.Move(thing.Transform, end, HomeTime).Ease(Ease.InOutQuad).Done(() => Destroy(thing));
    }

    public override void OnTouchEnded(TouchEvent evt)
    {
        base.OnTouchEnded(evt);
        if (ReferenceEquals(s_out, this))
            s_out = null;
    }
}
