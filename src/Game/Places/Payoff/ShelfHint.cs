namespace Corvel.QZB;

/// <summary>A hand taps on the new lunchbox and on each kept one in turn.</summary>
public class ShelfHint : Help
{
    const float HopTime = 0.25f;
    static readonly Vector3 s_hop = new(0, 12);

    [Authored]
    LunchboxGalleryController? _shelf;

    [Authored]
    Transform? _newBox;

    [Authored]
    Transform? _hand;

    int _next;

    protected override float FirstWait => 4;
    protected override float ShownTime => 2.7f; // three taps
    protected override float TimeBetween => 0.8f;

    protected override void OnWake() => Disappear();

    protected override void Appear()
    {
        if (_shelf == null || _newBox == null || _hand == null)
            return;
        int choice = _next++ % (_shelf.Slots.Count + 1);
        var box = choice == 0 ? _newBox : _shelf.Slots[choice - 1].Transform;
        _hand.Position = box.Position.WithZ(_hand.Position.Z);
        _hand.Owner.Active = true;
        var place = box.LocalPosition;
        Tweens
            .MoveLocally(box, place + s_hop, HopTime)
            .Ease(Ease.OutQuad)
            .With(this)
            .Done(() => Tweens.MoveLocally(box, place, HopTime).Ease(Ease.InQuad).With(this));
    }

    protected override void Disappear() => _hand.Live?.Owner.Active = false;
}
