using System.Globalization;
using Corvel.QZB;
using Corvel.QZB.Hints;

namespace Corvel;

/// <summary>Carries a piece of a dish.</summary>
public class RecipeDraggableItem : ManyFingersDraggableItem
{
    Action? BackToInitialPosition;
    public event Action BackToInitialPositionCompleted { add => BackToInitialPosition += value; remove => BackToInitialPosition -= value; }
    public FlatBox? LandedCollider => _landedInCollider;

    protected override void OnBackToInitialPosition()
    {
        base.OnBackToInitialPosition();
        BackToInitialPosition?.Invoke();
    }
}

/// <summary>Hangs the pieces of a dish on things that can be dragged, and sees each one home.</summary>
public class RecipeDraggableItemManager : SubjectObserver
{
    static readonly Vector3 LayerOffset = new(0, 0, -0.5f);
    const float ItemMoveSpeed = 300;

    [Authored] List<RecipeDraggableItem> _draggableItems = [];
    [Authored] TimedHint? _dragHint;
    [Authored] SoundClip[] _orderedDropSFX = [];
    bool _isInitialized, _isSequential;
    int _currentOrderedDropSFX;
    TweenSequence? _sequence;
    Action<Transform>? MoveToTargetStart;
    Action<Transform, int>? ItemListUpdated;
    Transform? _currentLocationTransform;

    public event Action<Transform> OnMoveToTarget { add => MoveToTargetStart += value; remove => MoveToTargetStart -= value; }
    public event Action<Transform, int> OnItemListUpdated { add => ItemListUpdated += value; remove => ItemListUpdated -= value; }

    void EnableHint(bool enabled)
    {
        if (_dragHint == null) return;
        if (enabled) _dragHint!.Enable();
        else _dragHint!.Disable();
    }
    protected override void OnWake() => EnableHint(true);

    public void MovePiecesToManager(bool isSequential, List<Transform> pieces)
    {
        if (_draggableItems.Count < pieces.Count) Log.Warning(string.Create(CultureInfo.InvariantCulture, $"There is not enough anchors {_draggableItems.Count} assigned compared to draggable pieces {pieces.Count}."));
        _isSequential = isSequential;
        for (int i = 0; i < Math.Min(_draggableItems.Count, pieces.Count); i++)
        {
            AssignPieceToAnchor(pieces[i], _draggableItems[i].Transform);
            if (isSequential) _draggableItems[i].DisableTouchComponent();
        }
    }
    public void AssignPieceToAnchor(Transform piece, Transform anchor) => piece.MoveUnder(anchor, keepWorld: false);

    public void Initialize()
    {
        if (_isInitialized) return;
        _isInitialized = true;
        for (int i = 0; i < _draggableItems.Count; i++)
        {
            var item = _draggableItems[i];
            if (!_isSequential || i == 0) item.EnableTouchComponent();
            item.ResetInitialPosition();
            item.RegisterObserver(this);
            item.BackToInitialPositionCompleted += OnItemMovedBack;
        }
    }
    void OnItemMovedBack() => EnableHint(true);

    public void SetAnchorTarget(FlatBox collider) => SetAnchorTargets([collider]);
    public void SetAnchorTargets(List<FlatBox> colliders) { foreach (var item in _draggableItems) item.m_TargetZones = [.. colliders]; }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not RecipeDraggableItem item || argument is not DraggableItem.eState state) return;
        if (state == DraggableItem.eState.DRAG_START) EnableHint(false);
        if (state != DraggableItem.eState.DRAG_ENDED_INSIDE_ZONE || item.LandedCollider is not { } landed) return;
        item.Owner.MoveUnder(landed.Owner);
        item.DisableTouchComponent();
        MoveToTargetLocation(item);
        Remove(item);
        PlaySFX();
    }

    void MoveToTargetLocation(RecipeDraggableItem? item)
    {
        if (item == null) return;
        var running = _sequence;
        _sequence = null;
        running?.Kill(true); // the one before is there at once
        var place = item!.LandedCollider!.Transform;
        _currentLocationTransform = place;
        float seconds = Vector2.Distance(item.Transform.Position, place.Position) / ItemMoveSpeed;
        _sequence = Tweens.Sequence(item.Transform);
        _sequence.Append(Tweens.Move(item.Transform, place.Position + LayerOffset, seconds).Ease(Ease.OutQuad)).Join(Tweens.Turn(item.Transform, place.Rotation, seconds).Ease(Ease.OutQuad)).Done(() => OnItemMovedToTarget(place));
        MoveToTargetStart?.Invoke(place);
    }
    void OnItemMovedToTarget(Transform place)
    {
        if (ReferenceEquals(_currentLocationTransform, place)) (_sequence, _currentLocationTransform) = (null, null);
        ItemListUpdated?.Invoke(place, _draggableItems.Count);
    }

    void Remove(RecipeDraggableItem item)
    {
        if (!_draggableItems.Remove(item)) return;
        Forget(item);
        if (_draggableItems.Count == 0) return;
        EnableHint(true);
        if (_isSequential) _draggableItems[0].EnableTouchComponent();
    }
    void Forget(RecipeDraggableItem item)
    {
        item.UnregisterObserver(this);
        item.BackToInitialPositionCompleted -= OnItemMovedBack;
    }

    void PlaySFX() { if (_orderedDropSFX.Length > 0) AudioManager.Instance?.PlaySFX(_orderedDropSFX[Math.Min(_currentOrderedDropSFX++, _orderedDropSFX.Length - 1)]); }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        foreach (var item in _draggableItems) if (item != null) Forget(item);
    }
}
