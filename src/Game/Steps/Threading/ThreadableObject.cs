/*
 * Turns a finger's touches into a piece that moves, turns and fades, and tells observers Dragging
 * on each move and Idle on release. OnTouchBegan notes where the finger came down; OnTouchMoved
 * starts the drag once it has gone far enough from there. An observer may answer by setting
 * ClosestThreadingLace, which the next move uses to turn the piece. A cancelled drag is merely
 * noted in OnTouchEnded and let go in OnFrame.
 */
namespace Corvel.Gameplay.Beading;

public enum ThreadableObjectState
{
    Idle,
    Dragging,
}

/// <summary>Something to thread. It follows the finger and tells of it; on a thread, the thread says where it is.</summary>
public class ThreadableObject : Subject, ITouchable
{
    public const float DragZDepth = -20;
    public const float DragDistanceThreshold = 20;
    public const float DefaultOpacity = 1;
    public const float OpacityOnMove = 0.5f;
    public const string StateKey = "State";
    /// <summary>
    /// A direction shorter than this is too short to give an angle.
    /// </summary>
    const float NoWay = 1e-5f;

    // A finger tells one in every frame.
    static readonly Dictionary<string, object> s_idle = new() { [StateKey] = ThreadableObjectState.Idle };
    /// <summary>
    /// One dictionary serves all pieces, so observers may read it but must not change it.
    /// </summary>
    static readonly Dictionary<string, object> s_dragging = new() { [StateKey] = ThreadableObjectState.Dragging };

    public string ItemId = "";
    public TouchPriority TouchPriority = TouchPriority.Interface6;
    public SoundClip? OnTouchBeganSFX;
    public SoundClip? OnTouchEndedSFX;
    public float Speed = 0.5f;

    [Authored]
    float _onDragScaleMultiplier = 1;

    readonly List<Renderer> Sprites = [];
    TouchableComponent? TouchComponent;
    Vector3 InitialTouchPosition;
    bool _isEnabled;
    bool _wasCancelled;

    public ThreadableObjectState State { get; private set; }
    public ThreadingLace? ClosestThreadingLace { get; set; }
    /// <summary>
    /// True once the finger has passed the threshold. State turns to Dragging a little later, when
    /// the piece has been placed.
    /// </summary>
    public bool IsDragged { get; private set; }

    /// <summary>Nobody has threaded it yet.</summary>
    public bool IsNewThreadableObject { get; set; } = true;
    public bool IsSliding { get; set; }
    public bool SlideInitiated { get; set; }
    public float CurrentRatioOnThreadingLace { get; set; } = -1;
    public float GoalRatioOnThreadingLace { get; set; } = -1;
    /// <summary>
    /// Without a BoxShape the bounds are empty and Width is 0.
    /// </summary>
    public Box Bounds => Get<BoxShape>()?.Bounds ?? default;
    public float Width => Bounds.Extents.X * 2;

    public bool IsEnabled
    {
        get => _isEnabled;
        set
        {
            // Kept in a field as well, because the touch component exists only from OnStart until
            // it is disposed of; OnStart hands it the value set before.
            _isEnabled = value;
            TouchComponent?.TouchHandler.SwallowsTouches = value;
        }
    }

    protected override void OnWake() => RefreshSprites();

    protected override void OnStart()
    {
        TouchComponent = new TouchableComponent(this, _isEnabled);
        TouchComponent.RegisterTouchComponent(TouchPriority);
        TouchComponent.TouchHandler.HandleMultipleTouch = true;
        TouchComponent.TouchHandler.KeepsFirstTouch = true;
        SetOpacity(DefaultOpacity);
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Sprites.Clear();
    }

    /// <summary>A drag that was taken from the child ends where it was, a moment later.</summary>
    protected override void OnFrame()
    {
        if (!_wasCancelled)
            return;
        _wasCancelled = false;
        Drop();
    }

    public void RefreshSprites()
    {
        Sprites.Clear();
        Owner.GetAllInChildren(Sprites, true);
    }

    public virtual void Clone(ref ThreadableObject newObject) => newObject.IsEnabled = _isEnabled;

    public virtual void SetThreadableObjectColor(Color color) => Get<Renderer>()?.OwnMaterial?.Color = color;

    public virtual void DisableTouchableComponent()
    {
        TouchComponent?.Dispose();
        TouchComponent = null;
    }

    // ---- the finger ----

    void Sound(SoundClip? clip)
    {
        // A piece stays silent until it has been threaded for the first time, which is when
        // IsNewThreadableObject is cleared.
        if (!IsNewThreadableObject && clip != null)
            AudioManager.Instance?.PlaySFX(clip);
    }

    public virtual bool OnTouchBegan(TouchEvent evt)
    {
        if (!_isEnabled)
        {
            RefreshSprites();
            return true;
        }
        (IsDragged, InitialTouchPosition) = (false, QZB.TouchPoints.Of(evt));
        Sound(OnTouchBeganSFX);
        if (GetInChildren<CorvelSprite>() is { } picture)
            QZB.Moves.Squash(picture.Transform, OnTouchBeganSFX == null);
        return true;
    }

    public virtual void OnTouchMoved(TouchEvent evt)
    {
        if (!_isEnabled)
            return;
        if (!IsDragged)
            OnItemFirstDrag(evt);
        // Asked anew, since the call above may just have begun the drag, and then this same move
        // already places the piece.
        if (IsDragged)
            OnItemDragged(evt);
    }

    protected virtual void OnItemFirstDrag(TouchEvent evt)
    {
        var picture = GetInChildren<CorvelSprite>()?.Owner;
        // Measured before the scale changes, so that the picture can grow from the size it was
        // seen at.
        var seen = picture is null ? null : QZB.DishPlace.SeenBounds(picture);
        Transform.LocalScale = new Vector3(_onDragScaleMultiplier, _onDragScaleMultiplier, _onDragScaleMultiplier);
        if (picture is not null)
            QZB.Moves.GrowFrom(picture, seen);
        // Exactly 20 from the first touch is not yet a drag. The scale above is set even before
        // that.
        if (Vector3.Distance(QZB.TouchPoints.Of(evt), InitialTouchPosition) <= DragDistanceThreshold)
            return;
        // Hung under the view, the piece no longer moves with the tray or thread it came from.
        if (FlowManager.Instance.CurrentView is { } view)
            Owner.MoveUnder(view.Owner);
        IsDragged = true;
    }

    protected virtual void OnItemDragged(TouchEvent evt)
    {
        // The list has to be fresh for SetOpacity below, as the renderers beneath the piece may
        // have changed.
        RefreshSprites();
        SetPosition(evt);
        SetRotation(evt);
        SetOpacity(OpacityOnMove);
        State = ThreadableObjectState.Dragging;
        NotifyObservers(s_dragging);
    }

    public virtual void OnTouchEnded(TouchEvent evt)
    {
        // If the touch is cancelled before a drag has begun, nothing is left to drop.
        if (evt.Phase == FingerPhase.Canceled)
            _wasCancelled = State == ThreadableObjectState.Dragging;
        else
            Drop();
    }

    void Drop()
    {
        IsDragged = false;
        Sound(OnTouchEndedSFX);
        // Has to come before the notice: an observer may disable the piece in answer, and
        // SetOpacity does nothing on a disabled one, which would stay half faded.
        SetOpacity(DefaultOpacity);
        State = ThreadableObjectState.Idle;
        NotifyObservers(s_idle);
    }

    // ---- how it lies ----

    public virtual void SetPerpendicularToTangent(Vector3 tangent) => TurnUpTo(new Vector2(-tangent.Y, tangent.X));

    protected virtual void SetPosition(TouchEvent evt) => Transform.Position = QZB.TouchPoints.Of(evt).WithZ(DragZDepth);

    protected virtual void SetRotation(TouchEvent evt)
    {
        // No lace is known until an observer has answered a first move; until then the piece keeps
        // its turn.
        if (ClosestThreadingLace?.ThreadPath?.Bezier is not { } curve)
            return;
        Vector2 finger = QZB.TouchPoints.Of(evt);
        // Points the top of the piece from the finger to the nearest place on the curve.
        TurnUpTo(curve.ClosestPointOnBezier(finger) - finger);
    }

    void TurnUpTo(Vector2 up)
    {
        // Up (0,1) gives 0 degrees and up (1,0) gives -90. Too short a direction, as with the
        // finger right on the curve, leaves the turn as it was.
        if (up.Length > NoWay)
            Transform.Euler = new Vector3(0, 0, MathF.Atan2(-up.X, up.Y) * Numbers.ToDegrees);
    }

    protected virtual void SetOpacity(float opacity)
    {
        if (!_isEnabled)
            return;
        foreach (var sprite in Sprites)
            if (sprite != null && sprite.OwnMaterial is { } material && material.Has(Shaders.Color))
                material.Color = material.Color.WithAlpha(opacity);
    }
}
