/*
 * Brings a part of a dish from its separated place to its assembled one. Touches arrive through
 * OnNotify: a swipe is judged when the finger lifts and starts a glide of the top layer, while a
 * drag moves this object along with the finger until it is near enough to snap home. Both go
 * through StartAssembling and end in OnAssemblingCompleted, which tells the observers. Reset makes
 * the part ready to be put on again.
 */
namespace Corvel.QZB;

/// <summary>The upper part of a dish waits apart; a swipe or a drag puts it on.</summary>
public class AssembleController : SubjectObserver
{
    public enum eAssemblingEvent
    {
        ASSEMBLING,
        ASSEMBLED,
    }

    public enum eMoveDirection
    {
        UP,
        DOWN,
    }

    public enum eMoveType
    {
        DRAG,
        SWIPE,
    }

    /// <summary>
    /// Serves twice: a swipe must be longer than the part's smallest half extent by this much, and
    /// a finger that moved the part less than this counts as a tap.
    /// </summary>
    public const float MoveDistanceThreshold = 10;
    public const float MovementSpeed = 200;

    public SceneObject? m_TopLayer;
    public SceneObject? m_TopLayerSeparatedAnchor;
    public SceneObject? m_TopLayerAssembledAnchor;
    public BakingTouchableObject? m_TouchableObject;
    public eMoveDirection m_MoveDirection = eMoveDirection.DOWN;
    public eMoveType m_MoveType = eMoveType.SWIPE;
    public HintAnimation? m_HintAnimation;

    /// <summary>The one of a step, for parts that have none of their own.</summary>
    public HintAnimation? SharedHint { private get; set; }
    public SoundClip? m_AssemblingCompleteSFX;
    /// <summary>
    /// How far before the assembled height a dragged part already counts as home.
    /// </summary>
    public float m_DragSnapThreshold;

    [Authored]
    float _topLayerDisplayDuration = 0.5f;

    [Authored]
    Ease _topLayerDisplayEase = Ease.InOutQuad;

    [Authored]
    string m_AssemblingType = "";

    public bool m_StartHintOnEnable = true;
    /// <summary>
    /// Where the touch began, not where the finger was last; a swipe is measured from here.
    /// </summary>
    protected Vector3 _lastTouchedPosition;
    Vector3 _takenAt;
    /// <summary>
    /// Set by the first drag movement or an accepted swipe. It stays set after completion until
    /// Reset, so that the same part is not started twice.
    /// </summary>
    protected bool m_IsAssembling;
    /// <summary>
    /// The smallest half extent of the collider, read once at the start; 0 without a collider.
    /// </summary>
    protected float m_MinDessertPartExtents;
    Tween? _topLayerToSeparatedAnchorTweener;

    public SceneObject? AssembledAnchor => m_TopLayerAssembledAnchor;
    public string AssemblingType => m_AssemblingType;
    public bool IsAssembled { get; set; }

    protected override void OnStart()
    {
        base.OnStart();
        if (Get<Collider>()?.Bounds.Extents is { } half)
            m_MinDessertPartExtents = MathF.Min(half.X, MathF.Min(half.Y, half.Z));
        // The assigned handle comes first, then one on this object, and only then is a new one
        // added.
        m_TouchableObject = m_TouchableObject ?? Get<BakingTouchableObject>() ?? Owner.Add<BakingTouchableObject>();
        m_TouchableObject.IsDraggable = false; // it is moved here, on its own way
        m_TouchableObject.RegisterObserver(this);
        if (m_StartHintOnEnable)
            StartHintAnimation();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _topLayerToSeparatedAnchorTweener?.Kill();
    }

    /// <summary>From now on it shows whenever there is something to put on.</summary>
    public virtual void StartHintAnimation() => m_HintAnimation.Live?.ShowWhile(() => IsHandAwaited);

    public virtual void StopHintAnimation() => m_HintAnimation.Live?.StopAnimation();

    public void MoveTopLayerToSeparatedAnchor(Action? callback)
    {
        if (m_TopLayer == null || m_TopLayerSeparatedAnchor == null)
        {
            // With nothing to move the callback still comes, at once, so whoever waits for it can
            // go on.
            callback?.Invoke();
            return;
        }
        _topLayerToSeparatedAnchorTweener?.Kill();
        _topLayerToSeparatedAnchorTweener = Tweens
            .Move(m_TopLayer.Transform, m_TopLayerSeparatedAnchor.Transform.Position, _topLayerDisplayDuration)
            .Ease(_topLayerDisplayEase)
            .With(m_TopLayer)
            .Done(() => callback?.Invoke());
    }

    public virtual void Reset()
    {
        if (m_TopLayer != null)
        {
            // Both tweens of the top layer are bound to it, so this stops the glide and the way to
            // the separated anchor before the position is set. A tween still running would move it
            // away again.
            Tweens.Kill(m_TopLayer);
            if (m_TopLayerSeparatedAnchor != null)
                m_TopLayer.Transform.Position = m_TopLayerSeparatedAnchor.Transform.Position;
        }
        IsAssembled = m_IsAssembling = false;
        SetTopLayerActive(true);
    }

    // ---- the finger ----

    /// <summary>A place that still waits for what the child puts there is nothing to push.</summary>
    bool IsEmpty => Get<RecipeItemAnchor>() is { IsAvailable: true };

    public bool IsInHand { get; private set; }

    /// <summary>
    /// A drag that has begun still needs the hand, so it counts as awaited until it is assembled. A
    /// swipe does not: once accepted, the glide does the rest.
    /// </summary>
    public bool IsHandAwaited => IsActiveAndEnabled && !IsAssembled && !IsEmpty && !(m_IsAssembling && m_MoveType == eMoveType.SWIPE);

    public override void OnNotify(ISubject subject, object? argument)
    {
        if (argument is TouchableComponentState.TouchEnded)
            IsInHand = false; // also when the step is over, and nobody moves it any more
        // While this is disabled or its place is empty, touches move nothing, but the base still
        // hears of them below.
        if (Enabled && !IsEmpty && subject is BakingTouchableObject handle && argument is TouchableComponentState touch)
        {
            IsInHand = touch != TouchableComponentState.TouchEnded;
            if (touch == TouchableComponentState.TouchBegan)
                OnTouchBegan(handle.LastTouchWorldPosition);
            else if (touch == TouchableComponentState.TouchMoved)
                OnTouchMoved(handle.LastTouchWorldPosition);
            else if (touch == TouchableComponentState.TouchEnded)
                OnTouchEnded(handle.LastTouchWorldPosition);
        }
        base.OnNotify(subject, argument);
    }

    protected virtual void OnTouchBegan(Vector3 position)
    {
        _takenAt = Transform.Position;
        // A new touch during the glide must not shift the start of the swipe.
        if (!m_IsAssembling)
            _lastTouchedPosition = position;
    }

    protected virtual void OnTouchEnded(Vector3 position)
    {
        if (m_MoveType == eMoveType.SWIPE && !m_IsAssembling && IsSwiped(position - _lastTouchedPosition))
        {
            m_IsAssembling = true;
            StartAssembling();
        }
        else if (IsHandAwaited && Vector2.Distance(Transform.Position, _takenAt) < MoveDistanceThreshold)
            (m_HintAnimation.Live ?? SharedHint.Live)?.ComeAtOnce(); // a tap does not move it: this is how it is done
    }

    /// <summary>
    /// The way must be long enough, more vertical than sideways, and in the set direction. With a
    /// half extent of 20 it must exceed 30: for DOWN, (5, -40) passes, while (5, 40) goes the wrong
    /// way and (50, -40) is too much sideways.
    /// </summary>
    bool IsSwiped(Vector2 way) =>
        way.Length > m_MinDessertPartExtents + MoveDistanceThreshold
        && MathF.Abs(way.Y) > MathF.Abs(way.X)
        && way.Y > 0 == (m_MoveDirection == eMoveDirection.UP);

    protected virtual void OnTouchMoved(Vector3 position)
    {
        // Both anchors are needed, since they bound the way of the drag.
        if (m_MoveType != eMoveType.DRAG || IsAssembled || m_TopLayerAssembledAnchor == null || m_TopLayerSeparatedAnchor == null)
            return;
        if (!m_IsAssembling)
        {
            m_IsAssembling = true;
            StartAssembling();
        }
        bool up = m_MoveDirection == eMoveDirection.UP;
        float to = HeightFor(position);
        float start = m_TopLayerSeparatedAnchor.Transform.Position.Y;
        if (IsHomeAt(to))
        {
            // The part is put at its final height before completion is told, so observers find it
            // there; ComeFrom gets the place it had until now.
            var from = Transform.Position;
            SetPositionY(m_TopLayerAssembledAnchor.Transform.Position.Y);
            Moves.ComeFrom(Owner, from);
            OnAssemblingCompleted();
            return;
        }
        // It cannot be pulled back beyond its start. For DOWN with the start at 100, the end at 40
        // and a snap of 5, a finger at 60 takes it along, at 110 it stays where it is, and at 44
        // it has already snapped home above.
        if (up ? to >= start : to <= start)
            SetPositionY(to);
        OnAssemblingUpdate();
    }

    /// <summary>
    /// Without a living assembled anchor there is no home, and the answer is false.
    /// </summary>
    bool IsHomeAt(float height) =>
        m_TopLayerAssembledAnchor is { IsDestroyed: false, Transform.Position.Y: var end }
        && (m_MoveDirection == eMoveDirection.UP ? height >= end - m_DragSnapThreshold : height <= end + m_DragSnapThreshold);

    /// <summary>What a hand has carried all the way home and lets go there need not be pushed. Of several each waits for its push.</summary>
    public bool TryBringHome(Vector3 hand)
    {
        if (!IsActiveAndEnabled || m_MoveType != eMoveType.DRAG || !IsHomeAt(hand.Y))
            return false;
        if (AssembleParts.Of(GetInParents<Dessert>(), m_AssemblingType).Count > 1)
            return false;
        // Plays a whole drag in two calls, so the usual notices and sounds follow. The result is
        // asked of IsAssembled, because OnTouchMoved may still turn it down, for instance when an
        // anchor is missing.
        OnTouchBegan(Transform.Position);
        OnTouchMoved(hand);
        return IsAssembled;
    }

    /// <summary>Where a finger takes it.</summary>
    protected virtual float HeightFor(Vector3 finger) => finger.Y;

    protected virtual void SetPositionY(float y) => Transform.Position = Transform.Position.WithY(y);

    // ---- putting it on ----

    protected virtual void StartAssembling()
    {
        // Told before anything moves; without a top layer or its anchor, completion follows within
        // the same call.
        NotifyObservers(eAssemblingEvent.ASSEMBLING);
        if (m_TopLayer == null || m_TopLayerAssembledAnchor == null)
            OnAssemblingCompleted();
        else
            Tweens
                .Move(m_TopLayer.Transform, m_TopLayerAssembledAnchor.Transform.Position, MovementSpeed)
                .BySpeed(MovementSpeed)
                .Ease(Ease.InOutQuad)
                .With(m_TopLayer)
                .OnUpdate(OnAssemblingUpdate)
                .Done(OnAssemblingCompleted);
    }

    /// <summary>
    /// Runs on each update of the glide and on each drag movement that has not yet arrived.
    /// </summary>
    protected virtual void OnAssemblingUpdate() { }

    /// <summary>Told once, though a drag may arrive before the glide does.</summary>
    protected virtual void OnAssemblingCompleted()
    {
        if (IsAssembled)
            return;
        // Set before the observers are told, so that one who asks IsAssembled in answer gets true.
        IsAssembled = true;
        SetTopLayerActive(false);
        NotifyObservers(eAssemblingEvent.ASSEMBLED);
        AudioManager.Instance?.PlaySFXUnlessHeard(m_AssemblingCompleteSFX);
    }

    protected virtual void SetTopLayerActive(bool isActive)
    {
        if (m_TopLayer == null)
            return;
        m_TopLayer.Get<BakingTouchableObject>()?.Enabled = isActive;
        // Only the handle follows isActive; the boxes are switched on in either case. Whoever
        // wants them off must do that afterwards, as Burger does once it has reset its parts.
        foreach (var box in m_TopLayer.GetAllInChildren<BoxShape>())
            box.Enabled = true;
    }
}
