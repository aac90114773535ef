/*
 * Runs a dip as a chain of states, from waiting through the carry, the way into the bowl and out
 * again, to the place of rest. Carrying turns touches into calls such as OnValidTouchBegan and
 * OnDraggedInsideZone; from there each glide calls a completion method, which calls
 * UpdateToNextState, and OnStateChanged starts the next leg. Observers hear of the stages through
 * eDippingEvent. Init must be called with the bowl before a part can be dipped, and OnStepChange
 * lets a dip already in the bowl run to its end.
 */
using Corvel.Animations.Interpolation;
using static Corvel.QZB.DippingController.eDippingState;

namespace Corvel.QZB;

/// <summary>Dragged over the bowl, the thing dips in by itself, comes out again and goes back to its place.</summary>
public class DippingController : SubjectObserver, ICarriable
{
    public enum eDippingState
    {
        NONE,
        IDLE,
        DRAGGED,
        MOVE_TO_DROP_ANCHOR,
        MOVE_TO_CONTAINER_ANCHOR,
        DIP_IN,
        DIP_OUT,
        EXIT,
    }

    public enum eDippingEvent
    {
        DRAG_BEGAN,
        DRAG_RELEASE_OUTSIDE_TARGET_ZONE,
        DRAG_SUCCESSFUL,
        BACK_TO_IDLE,
        SEQUENCE_FINISHED,
        DIP_COMPLETED,
        DIP_SEQUENCE_COMPLETED,
        READY_TO_FINISH,
    }

    public const float TargetRadius = DropZones.Radius;

    public BakingTouchableObject? m_TouchableObject;
    public bool m_CenterAssetInBowl;
    public bool m_IsMultiComponent;
    public Vector3 m_DippingAngle;
    public SoundClip? m_DippedSFX;
    public SoundClip? m_SequenceEndedSFX;
    public HintAnimation? m_Hint;
    /// <summary>
    /// Time allowed per m_AnimationSpeed units of distance, which keeps the pace even: with 0.3 and
    /// 300, a way of 600 units takes 0.6. The speed must not be zero, as TimeTo divides by it.
    /// </summary>
    public float m_AnimationTime = 0.3f;
    public float m_AnimationSpeed = 300;

    [Authored]
    float _depthOffset = -20;

    protected eDippingState? m_CurrentState = NONE;
    protected Transform? m_BowlAnchor;
    protected Transform? m_ObjectTransform;
    /// <summary>
    /// First the goal over the bowl, then the end of the latest Glide, so OnValidTouchBegan works
    /// it out anew for each carry.
    /// </summary>
    protected Vector3 m_TargetPosition;
    protected Bowl? m_Bowl;
    /// <summary>
    /// Place and turn relative to the parent, for Reset. Carrying.Home holds the world position
    /// that the ways home lead to.
    /// </summary>
    Vector3 _home;
    Quaternion _homeRotation;

    public Carrying Carrying => field ??= new Carrying(this) { HasFixedHome = true };
    public Transform Part => m_ObjectTransform ?? Transform;
    public BakingTouchableObject? TouchableObject => m_TouchableObject;
    public eDippingState? CurrentState => m_CurrentState;

    /// <summary>The thing keeps the depth it has.</summary>
    public Vector3 InitialPosition
    {
        set => Carrying.Home = value.WithZ(Part.Position.Z);
    }
    public bool IsActive
    {
        get => m_TouchableObject is { IsDestroyed: false, IsActive: true };
        set { m_TouchableObject.Live?.IsActive = value; }
    }

    protected override void OnWake()
    {
        if (m_TouchableObject == null)
            m_TouchableObject = GetInChildren<BakingTouchableObject>(true);
        m_TouchableObject.Live?.RegisterObserver(this);
        m_Hint.Live?.ShowWhile(() => AwaitsTap);
        m_ObjectTransform = m_TouchableObject == null ? Transform : m_TouchableObject.Transform;
        (Carrying.Home, Carrying.HomeAngles) = (m_ObjectTransform.Position, m_ObjectTransform.Euler);
        (_home, _homeRotation) = (m_ObjectTransform.LocalPosition, m_ObjectTransform.LocalRotation);
    }

    protected override void OnDestroyed()
    {
        Carrying.Stop();
        base.OnDestroyed();
        m_Bowl = null;
        m_BowlAnchor = null;
        m_ObjectTransform = null;
        m_TouchableObject = null;
    }

    public virtual void Init(Bowl? bowl)
    {
        m_Bowl = bowl;
        m_BowlAnchor = bowl.Live?.m_AddIngredientAnchor;
        // Set back first, because OnStateChanged runs only on a change: a part already IDLE would
        // otherwise move on to DRAGGED instead of being made active.
        m_CurrentState = NONE;
        UpdateToNextState();
    }

    /// <summary>A dip that has begun is left to finish; the step waits for it.</summary>
    public virtual void OnStepChange()
    {
        IsActive = false;
        // From DIP_IN on, the glides carry on and end in OnMovedToDropAnchor; only a carry or the
        // way to the bowl is broken off.
        if (m_CurrentState is not (DRAGGED or MOVE_TO_CONTAINER_ANCHOR))
            return;
        m_CurrentState = NONE;
        Carrying.Leave();
    }

    /// <summary>Into the bowl, while it waits for a hand.</summary>
    public virtual bool TryFindWay(out Vector3 from, out Vector3 to)
    {
        (from, to) = (Part.Position, DropZones.GoalOf(m_Bowl));
        // Both places are filled in even when the answer is false, so callers must look at the
        // result first.
        return m_BowlAnchor != null && m_CurrentState == IDLE;
    }

    public bool AwaitsTap => TryFindWay(out _, out _);

    /// <summary>From wherever it waits.</summary>
    public void Tap()
    {
        // Brings the state to DRAGGED, from which the next step leads to the bowl, before the part
        // is sent in.
        OnValidTouchBegan();
        Carrying.GoIn();
    }

    public virtual bool IsReadyToExit() => m_CurrentState is NONE or IDLE;

    /// <summary>Back on its plate, wherever it was let go.</summary>
    public virtual void Reset()
    {
        Carrying.Stop();
        m_ObjectTransform.Live?.PlaceLocally(_home, _homeRotation);
    }

    // ---- states ----

    protected virtual void UpdateToNextState(eDippingState? nextState = null)
    {
        var previous = m_CurrentState;
        // Without an argument the state moves one step along the chain; with one it jumps. It is
        // stored before OnStateChanged runs, so a handler may call this method again and start
        // from the new state.
        m_CurrentState = nextState
            ?? previous switch
            {
                NONE => IDLE,
                IDLE => DRAGGED,
                DRAGGED => MOVE_TO_CONTAINER_ANCHOR,
                MOVE_TO_CONTAINER_ANCHOR => DIP_IN,
                DIP_IN => DIP_OUT,
                DIP_OUT => MOVE_TO_DROP_ANCHOR,
                MOVE_TO_DROP_ANCHOR => Carrying.IsLeaving ? NONE : IDLE,
                _ => previous,
            };
        if (m_CurrentState != previous)
            OnStateChanged(previous);
    }

    protected virtual void OnStateChanged(eDippingState? previousState)
    {
        // DRAGGED has no case, since Carrying moves the part during that state.
        switch (m_CurrentState)
        {
            case IDLE:
                IsActive = true;
                break;
            case NONE:
                IsActive = false;
                break;
            case MOVE_TO_DROP_ANCHOR:
                MoveToDropAnchor();
                break;
            case MOVE_TO_CONTAINER_ANCHOR:
                MoveToContainerAnchor();
                break;
            case DIP_IN:
                DipIn();
                break;
            case DIP_OUT:
                DipOut();
                break;
            case EXIT:
                OnAnimationSequenceCompleted();
                break;
        }
    }

    // ---- the finger ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (Enabled && subject is BakingTouchableObject part && ReferenceEquals(part, m_TouchableObject))
            Carrying.Hear(argument);
    }

    public virtual void OnValidTouchBegan()
    {
        Carrying.Take(_depthOffset);
        // The depth is read after Take, so that a change of depth made there is in the goal.
        // Without a bowl anchor the old goal stays.
        if (m_BowlAnchor != null)
            m_TargetPosition = DropZones.PlaceOver(m_Bowl, m_BowlAnchor, m_CenterAssetInBowl).WithZ(Part.Position.Z);
        NotifyObservers(eDippingEvent.DRAG_BEGAN);
        UpdateToNextState(DRAGGED);
    }

    public virtual float DistanceToGoal(Vector3 at) => DropZones.Distance(m_Bowl, m_TargetPosition, at);

    public virtual void OnDraggedInsideZone()
    {
        // Sent before the glide starts, so that DipAndRevealTool already refuses touches when the
        // part begins to move by itself.
        NotifyObservers(eDippingEvent.DRAG_SUCCESSFUL);
        UpdateToNextState();
    }

    public virtual void OnDraggedOutsideZone()
    {
        NotifyObservers(eDippingEvent.DRAG_RELEASE_OUTSIDE_TARGET_ZONE);
        // Named outright, because the step after DRAGGED in the chain would be the bowl.
        UpdateToNextState(MOVE_TO_DROP_ANCHOR);
    }

    // ---- on its own ----

    float TimeTo(Vector3 place) => Vector3.Distance(Part.Position, place) * m_AnimationTime / m_AnimationSpeed;

    protected void Glide(Vector3 to, InterpolationCompleteDelegate arrived)
    {
        m_TargetPosition = to;
        Carrying.Glide(to, m_DippingAngle, TimeTo(to), arrived);
    }

    protected virtual void MoveToContainerAnchor() => Glide(m_TargetPosition, OnMovedToContainerAnchor);

    protected virtual void OnMovedToContainerAnchor(SceneObject moved) => UpdateToNextState();

    protected virtual void DipIn()
    {
        // Set before the glide, as TimeTo measures from where the part stands.
        TakeAnchorDepth();
        Glide(BottomOfBowl, OnDipInCompleted);
    }

    /// <summary>A bowl whose contents have no walls is as deep as the zone in it.</summary>
    Vector3 BottomOfBowl
    {
        get
        {
            // Without a content controller the place over the bowl serves as the bottom. A result
            // of exactly (0, 0, 0) counts as no answer and gives way to the centre of the dragging
            // zone, if there is one.
            var bottom = m_Bowl?.BowlContentController?.GetBottomPosition() ?? m_TargetPosition;
            return bottom == default && m_Bowl?.m_DraggingZone is { IsDestroyed: false } zone
                ? zone.Bounds.Center.WithZ(m_BowlAnchor == null ? 0 : m_BowlAnchor.Position.Z)
                : bottom;
        }
    }

    protected void TakeAnchorDepth()
    {
        if (m_BowlAnchor != null)
            Carrying.SetDepth(m_BowlAnchor.Position.Z);
    }

    protected virtual void OnDipInCompleted(SceneObject moved)
    {
        // Sent while the part is still at the bottom: DippingStepView puts the coating on in
        // answer, so it is there before the rise begins.
        NotifyObservers(eDippingEvent.DIP_COMPLETED);
        UpdateToNextState();
        AudioManager.Instance?.PlaySFX(m_DippedSFX);
    }

    /// <summary>
    /// Straight up to the height of home, still over the bowl: from X 90, with home at (-200, 120),
    /// the part rises to (90, 120) and crosses over afterwards.
    /// </summary>
    protected virtual void DipOut() =>
        Glide(Part.Position.WithY(Carrying.Home.Y).WithZ((m_BowlAnchor ?? Part).Position.Z), OnDipOutCompleted);

    protected virtual void OnDipOutCompleted(SceneObject moved)
    {
        Carrying.SetDepth(Carrying.Home.Z);
        UpdateToNextState();
    }

    protected virtual void MoveToDropAnchor() => Carrying.GoHome(OnMovedToDropAnchor, TimeTo(Carrying.Home));

    protected virtual void OnMovedToDropAnchor(SceneObject moved)
    {
        // A finished dip and a missed carry both arrive here, and the coating tells them apart. A
        // part with no IDippable beside it goes to Rest.
        if (!Carrying.IsLeaving && Get<IDippable>() is { IsDipped: true })
            OnDippingSequenceCompleted();
        else
            Rest();
    }

    protected void Rest()
    {
        // When leaving, no event is sent, and UpdateToNextState then ends in NONE instead of IDLE.
        if (!Carrying.IsLeaving)
            NotifyObservers(eDippingEvent.BACK_TO_IDLE);
        UpdateToNextState();
    }

    /// <summary>
    /// NONE makes the part inactive, so it is dipped once per Init; a subclass can pass IDLE to
    /// allow another dip.
    /// </summary>
    protected virtual void OnDippingSequenceCompleted() => EndSequence(NONE);

    protected void EndSequence(eDippingState next)
    {
        // The state changes before the event, so an observer that ends the step in answer finds
        // IsReadyToExit true.
        UpdateToNextState(next);
        NotifyObservers(eDippingEvent.DIP_SEQUENCE_COMPLETED);
        AudioManager.Instance?.PlaySFX(m_SequenceEndedSFX);
    }

    /// <summary>For things that play a clip of their own in the bowl.</summary>
    [Callable]
    public virtual void OnAnimationSequenceFinished()
    {
        // A single part goes through EXIT straight to NONE; a multi-component one first travels
        // home, in m_AnimationTime whatever the distance.
        if (!m_IsMultiComponent)
        {
            UpdateToNextState(EXIT);
            return;
        }
        Carrying.SetDepth(Carrying.Home.Z);
        Carrying.GoHome(OnTransitionEnded, m_AnimationTime);
    }

    /// <summary>
    /// Null means the next state in the chain, not an empty state.
    /// </summary>
    protected virtual void OnTransitionEnded(SceneObject moved) => UpdateToNextState(Carrying.IsLeaving ? NONE : null);

    protected virtual void OnAnimationSequenceCompleted() => m_CurrentState = NONE;
}
