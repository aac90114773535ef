using System.Globalization;
using Corvel.QZB;
using Corvel.QZB.Hints;

namespace Corvel;

/// <summary>Carries a slice of the roll.</summary>
public class SushiDraggableItem : ManyFingersDraggableItem
{
    Action? _onBackToInitialPosition;
    public event Action OnBackToInitialPositionCompleted { add => _onBackToInitialPosition += value; remove => _onBackToInitialPosition -= value; }
    public FlatBox? LandedCollider => _landedInCollider;
    public void Disable() => DisableTouchComponent();

    protected override void OnBackToInitialPosition()
    {
        base.OnBackToInitialPosition();
        _onBackToInitialPosition?.Invoke();
    }
}

/// <summary>Hangs the slices of a roll on things that can be dragged, and sees each one to its place.</summary>
public class SushiDraggableItemManager : SubjectObserver
{
    static readonly Vector3 s_layerOffset = new(0, 0, -0.5f);
    const float ItemMoveSpeed = 300;
    readonly record struct Home(SushiDraggableItem Item, SceneObject? Parent, Vector3 Place);

    [Authored] List<SushiDraggableItem> _draggableItems = [];
    [Authored] TimedHint? _dragHint;
    [Authored] SoundClip[] _orderedDropSFX = [];
    bool _isInitialized;
    TweenSequence? _sequence;
    Action<int>? _onItemListUpdated;
    int _currentOrderedDropSFX;
    Home[] _homes = [];

    public event Action<int> OnItemListUpdated { add => _onItemListUpdated += value; remove => _onItemListUpdated -= value; }

    void EnableHint(bool enabled)
    {
        if (_dragHint == null) return;
        if (enabled) _dragHint!.Enable();
        else _dragHint!.Disable();
    }
    protected override void OnWake() => EnableHint(true);

    /// <summary>A child who comes back finds all of them here again.</summary>
    void GatherItems()
    {
        if (_homes.Length == 0)
        {
            _homes = [.. _draggableItems.Select(i => new Home(i, i.Owner.Parent, i.Transform.LocalPosition))];
            return;
        }
        foreach (var item in _draggableItems) Forget(item);
        _draggableItems.Clear();
        (_isInitialized, _currentOrderedDropSFX) = (false, 0);
        foreach (var (item, parent, place) in _homes)
        {
            if (item == null) continue;
            Tweens.Kill(item.Transform);
            item.Owner.MoveUnder(parent);
            item.Transform.LocalPosition = place;
            _draggableItems.Add(item);
        }
    }

    public void MovePiecesToManager(SushiPiece[] pieces)
    {
        GatherItems();
        if (_draggableItems.Count < pieces.Length) Log.Warning(string.Create(CultureInfo.InvariantCulture, $"There is not enough anchors {_draggableItems.Count} assigned compared to sushi pieces {pieces.Length}."));
        for (int i = 0; i < Math.Min(_draggableItems.Count, pieces.Length); i++) AssignPieceToAnchor(pieces[i].Transform, _draggableItems[i].Transform);
    }
    public void AssignPieceToAnchor(Transform piece, Transform anchor) => piece.MoveUnder(anchor, keepWorld: false);

    public void Initialize()
    {
        if (_isInitialized) return;
        _isInitialized = true;
        foreach (var item in _draggableItems)
        {
            item.EnableTouchComponent();
            item.ResetInitialPosition();
            item.RegisterObserver(this);
            item.OnBackToInitialPositionCompleted += OnItemMovedBack;
        }
    }
    void OnItemMovedBack() => EnableHint(true);

    public void SetAnchorTarget(FlatBox collider) { foreach (var item in _draggableItems) item.m_TargetZones = [collider]; }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not SushiDraggableItem item || argument is not DraggableItem.eState state) return;
        if (state == DraggableItem.eState.DRAG_START) EnableHint(false);
        if (state != DraggableItem.eState.DRAG_ENDED_INSIDE_ZONE || item.LandedCollider is not { } landed) return;
        item.Owner.MoveUnder(landed.Owner);
        item.Disable();
        MoveToTargetLocation(item, landed.Transform);
        RemoveFromList(item);
        if (_orderedDropSFX.Length > 0) AudioManager.Instance?.PlaySFX(_orderedDropSFX[Math.Min(_currentOrderedDropSFX++, _orderedDropSFX.Length - 1)]);
    }

    void MoveToTargetLocation(SushiDraggableItem item, Transform place)
    {
        var running = _sequence;
        _sequence = null;
        running?.Kill(true); // the one before is there at once
        float seconds = Vector2.Distance(item.Transform.Position, place.Position) / ItemMoveSpeed;
        var flight = _sequence = Tweens.Sequence(item.Transform);
        flight.Append(Tweens.Move(item.Transform, place.Position + s_layerOffset, seconds).Ease(Ease.OutQuad)).Join(Tweens.Turn(item.Transform, place.Rotation, seconds).Ease(Ease.OutQuad)).Done(() =>
        {
            if (ReferenceEquals(_sequence, flight)) _sequence = null;
            _onItemListUpdated?.Invoke(_draggableItems.Count);
        });
    }

    void RemoveFromList(SushiDraggableItem item)
    {
        if (!_draggableItems.Remove(item)) return;
        Forget(item);
        if (_draggableItems.Count > 0) EnableHint(true);
    }
    void Forget(SushiDraggableItem item)
    {
        item.UnregisterObserver(this);
        item.OnBackToInitialPositionCompleted -= OnItemMovedBack;
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        foreach (var item in _draggableItems) if (item != null) Forget(item);
    }
}
