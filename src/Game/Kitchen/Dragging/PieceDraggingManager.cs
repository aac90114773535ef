/*
 * Hangs pieces on draggable carriers and flies each one to its zone when it is dropped there.
 * MovePiecesToManager lays the carriers at their homes and hangs the pieces, the SetAnchorTarget
 * methods give the zones, and Initialize then opens the carriers to touch and listens to them.
 * From there OnNotify takes over: a drop inside a zone ends the flight before it, starts a new one
 * and takes the carrier off the list. The list thus shrinks as pieces are placed, while _homes
 * keeps the full set for the next round.
 */
using System.Globalization;

namespace Corvel;

/// <summary>Hangs the pieces of a dish on things that can be dragged, all at once or one after the other, and sees each one to its place.</summary>
public abstract class PieceDraggingManager<T> : SubjectObserver, IKnowsWay
    where T : PieceCarrier
{
    static readonly Vector3 s_layerOffset = new(0, 0, -0.5f);
    const float ItemMoveSpeed = 300;
    const float LeastGrowTime = 0.16f; // also if it is let go right over its place

    /// <summary>
    /// Where a carrier lay before any piece moved; place and scale are local to the parent.
    /// </summary>
    readonly record struct Home(T Item, SceneObject? Parent, Vector3 Place, Vector3 Scale);

    [Authored]
    protected List<T> _draggableItems = [];

    [Authored]
    SoundClip[] _orderedDropSFX = [];

    bool _isInitialized;
    bool _isSequential;
    /// <summary>
    /// The flight under way, or null; OnNotify ends the old one before it starts another.
    /// </summary>
    TweenSequence? _sequence;
    int _currentOrderedDropSFX;
    /// <summary>
    /// Empty until the first GatherItems, which is how that method tells recording from restoring.
    /// </summary>
    Home[] _homes = [];

    public bool HasItems => _draggableItems.Count > 0;

    /// <summary>
    /// Raised as the flight starts, while the carrier is still on the list.
    /// </summary>
    public event Action<Transform>? OnMoveToTarget;

    /// <summary>Tells where a piece has arrived, and how many are left.</summary>
    public event Action<Transform, int>? OnItemListUpdated;

    /// <summary>What hangs on them, for the log.</summary>
    protected abstract string PieceKind { get; }

    protected virtual void OnArrived(Transform place) { }

    /// <summary>The way of the first one that can be taken.</summary>
    public bool TryFindWay(out Vector3 from, out Vector3 to)
    {
        foreach (var item in _draggableItems)
            if (item.TryFindWay(out from, out to))
                return true;
        from = to = default;
        return false;
    }

    /// <summary>For a child who goes back: all lie here again, and none can be taken yet.</summary>
    public void TakeItemsBack()
    {
        // Must come first, or the flight would report its arrival after the carriers are home
        // again and count them all.
        FinishFlight();
        GatherItems();
        foreach (var item in _draggableItems)
            item.DisableTouchComponent();
    }

    void GatherItems()
    {
        // The first call only records the homes; later calls bring back carriers that were placed
        // or dismissed.
        if (_homes.Length == 0)
        {
            _homes = [.. _draggableItems.Select(i => new Home(i, i.Owner.Parent, i.Transform.LocalPosition, i.Transform.LocalScale))];
            return;
        }
        // Initialize will register again, so those still listed are let go first; placed ones were
        // let go when they left the list.
        foreach (var item in _draggableItems)
            Forget(item);
        _draggableItems.Clear();
        _isInitialized = false;
        _currentOrderedDropSFX = 0;
        foreach (var (item, parent, place, scale) in _homes)
        {
            if (item == null)
                continue;
            // The growing tween is not part of _sequence, so FinishFlight does not end it, and it
            // would write over the scale restored below.
            Tweens.Kill(item.Transform);
            // The parent goes first because the saved place and scale are local to it.
            item.Owner.MoveUnder(parent);
            (item.Transform.LocalPosition, item.Transform.LocalScale) = (place, scale);
            _draggableItems.Add(item);
        }
    }

    public void MovePiecesToManager(IReadOnlyList<Transform> pieces, bool isSequential = false)
    {
        _isSequential = isSequential;
        GatherItems();
        if (_draggableItems.Count < pieces.Count)
            Log.Warning(
                string.Create(
                    CultureInfo.InvariantCulture,
                    $"There is not enough anchors {_draggableItems.Count} assigned compared to {PieceKind} pieces {pieces.Count}."
                )
            );
        // With 5 carriers and 3 pieces, three are hung and the last two dismissed; with 3 carriers
        // and 5 pieces, two pieces stay where they are.
        for (int i = 0; i < Math.Min(_draggableItems.Count, pieces.Count); i++)
        {
            AssignPieceToAnchor(pieces[i], _draggableItems[i].Transform);
            _draggableItems[i].DisableTouchComponent();
        }
        DismissEmptyItems(pieces.Count);
    }

    /// <summary>A carrier without a piece is not seen, and the step would wait for it for ever.</summary>
    void DismissEmptyItems(int pieces)
    {
        // Taken from the end, because the pieces were hung from the front.
        while (_draggableItems.Count > pieces)
        {
            _draggableItems[^1].DisableTouchComponent();
            _draggableItems.RemoveAt(_draggableItems.Count - 1);
        }
    }

    public void AssignPieceToAnchor(Transform piece, Transform anchor) => piece.MoveUnder(anchor, keepWorld: false);

    public void Initialize()
    {
        // Runs once per round; GatherItems clears the flag.
        if (_isInitialized)
            return;
        _isInitialized = true;
        for (int i = 0; i < _draggableItems.Count; i++)
        {
            var item = _draggableItems[i];
            // In a sequence only the first opens here; RemoveFromList opens each next one.
            if (!_isSequential || i == 0)
                item.EnableTouchComponent();
            item.ResetInitialPosition();
            item.RegisterObserver(this);
        }
    }

    public void SetAnchorTarget(FlatBox collider) => SetAnchorTargets([collider]);

    public void SetAnchorTargets(List<FlatBox> colliders)
    {
        // Each carrier gets a list of its own, so a change to one does not reach the others.
        foreach (var item in _draggableItems)
            item.m_TargetZones = [.. colliders];
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not T item || argument is not DraggableItem.eState state)
            return;
        if (state != DraggableItem.eState.DRAG_ENDED_INSIDE_ZONE)
            return;
        // Before LandedCollider is read, so that the choice counts the piece before as arrived.
        FinishFlight();
        if (item.LandedCollider is not { } landed)
        {
            item.MoveBackToStartPosition(); // the one before has just taken the place
            return;
        }
        item.Owner.MoveUnder(landed.Owner);
        item.DisableTouchComponent();
        MoveToTargetLocation(item, landed.Transform);
        RemoveFromList(item);
        // The last clip repeats: with two clips, the drops play 0, 1, 1.
        if (_orderedDropSFX.Length > 0)
            AudioManager.Instance?.PlaySFX(_orderedDropSFX[Math.Min(_currentOrderedDropSFX++, _orderedDropSFX.Length - 1)]);
    }

    /// <summary>The one before is there at once, and the next place open.</summary>
    void FinishFlight()
    {
        // The field is cleared before the kill, so that a callback run by it finds no flight to
        // finish again.
        var running = _sequence;
        _sequence = null;
        running?.Kill(true);
    }

    void MoveToTargetLocation(T item, Transform place)
    {
        // Depth is left out; 150 units take 0.5 seconds.
        float seconds = Vector2.Distance(item.Transform.Position, place.Position) / ItemMoveSpeed;
        var flight = _sequence = Tweens.Sequence(item.Transform);
        flight
            .Append(Tweens.MoveWithin(item.Transform, place.Position + s_layerOffset, seconds).Ease(Ease.OutQuad))
            .Join(Tweens.Turn(item.Transform, place.Rotation, seconds).Ease(Ease.OutQuad))
            .Done(() =>
            {
                // By now the field may be empty or hold a later flight, which must not be wiped.
                if (ReferenceEquals(_sequence, flight))
                    _sequence = null;
                OnArrived(place);
                OnItemListUpdated?.Invoke(place, _draggableItems.Count);
            });
        // Apart from the flight, so arrival does not wait for it: over 30 units the move takes 0.1
        // seconds and the growth 0.16.
        Tweens.Scale(item.Transform, Vector3.One, MathF.Max(seconds, LeastGrowTime)).Ease(Ease.OutQuad);
        OnMoveToTarget?.Invoke(place);
    }

    void RemoveFromList(T item)
    {
        if (!_draggableItems.Remove(item))
            return;
        Forget(item);
        if (_draggableItems.Count == 0)
            return;
        // The next one opens as soon as this one is dropped, not when it lands.
        if (_isSequential)
            _draggableItems[0].EnableTouchComponent();
    }

    void Forget(T item) => item.UnregisterObserver(this);

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        foreach (var item in _draggableItems)
            if (item != null)
                Forget(item);
    }
}
