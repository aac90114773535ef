/*
 * Runs the spoon as a state machine: it fills the spoon, waits in IDLE, follows the finger, flies
 * to a free cup, pours and goes home to fill again. UpdateToNextState picks the state,
 * OnStateChanged starts its work, and the callbacks of flights and clips lead on to the next.
 * Touches on the spoon are handed to Carrying, which also moves it, while m_Receiver tells which
 * cups are free. Init must come before Begin. When the spoon is home and no cup is left to fill,
 * EXIT sends SEQUENCE_FINISHED.
 */
using static Corvel.QZB.BowlAndSpoon.eObjectState;

namespace Corvel.QZB;

/// <summary>A bowl whose spoon fills itself. The child carries each spoonful to a cup that is still empty.</summary>
public class BowlAndSpoon : Bowl, ICarriable
{
    public enum eObjectState
    {
        NONE,
        SCOOP_INGREDIENTS,
        IDLE,
        DRAGGED,
        MOVE_BACK_TO_START_ANCHOR,
        MOVE_TO_CONTAINER_ANCHOR,
        ADD_INGREDIENTS,
        EXIT,
    }

    public enum eObjectEvent
    {
        SCOOP_INGREDIENTS_START,
        DRAG_BEGAN,
        DRAG_RELEASE_OUTSIDE_TARGET_ZONE,
        DRAG_SUCCESSFUL,
        BACK_TO_IDLE,
        SEQUENCE_FINISHED,
        ADD_INGREDIENTS_START,
    }

    public delegate void OnAnimationSequenceOver();
    public const float INGREDIENT_POSITIONER_DEPTH_OFFSET = -20;
    public const float MOVE_TO_START_VELOCITY = Carrying.HomeSpeed;
    public const float ANIMATION_TIME = 0.3f;
    public const float ANIMATION_DISTANCE = 400;

    public SpoonBowl? m_SpoonBowl;
    public BakingTouchableObject? m_Spoon;
    public SpoonTransferAnimation? m_SpoonTransferAnimation;
    public Vector3 m_AnchorRotation;
    public float m_AnimationTime = ANIMATION_TIME;
    public HintAnimation? m_HintAnimation;
    public OnAnimationSequenceOver? m_OnAnimationOver;
    /// <summary>
    /// Null when the other bowl takes no spoonfuls; the sequence then ends after the first scoop.
    /// </summary>
    protected ISpoonTransferReceiver? m_Receiver;
    protected eObjectState? m_CurrentState = NONE;

    public Transform Part => m_Spoon == null ? Transform : m_Spoon.Transform;
    public Carrying Carrying => field ??= new Carrying(this);

    public bool IsActive
    {
        get => m_Spoon is { IsDestroyed: false, IsActive: true };
        set { m_Spoon.Live?.IsActive = value; }
    }

    protected override void OnWake()
    {
        base.OnWake();
        // The hint shows while the spoon waits in IDLE and a cup is free.
        m_HintAnimation.Live?.ShowWhile(() => TryFindWay(out _, out _));
    }

    protected override void OnDestroyed()
    {
        // Stopped while Part is still the spoon; once m_Spoon is null, Part would be the bowl.
        Carrying.Stop();
        base.OnDestroyed();
        m_SpoonBowl = null;
        m_Spoon = null;
        m_SpoonTransferAnimation = null;
        m_HintAnimation = null;
        m_OnAnimationOver = null;
        m_Receiver = null;
    }

    // ---- the step ----

    public virtual void Init(ISpoonTransferReceiver? receiver)
    {
        m_Receiver = receiver;
        m_Spoon.Live?.RegisterObserver(this);
        m_SpoonTransferAnimation.Live?.RegisterObserver(this);
    }

    public virtual void Begin()
    {
        // Home is where the spoon lies at this moment, so the bowl must have reached its place
        // before Begin is called.
        if (m_Spoon == null)
            return;
        (Carrying.Home, Carrying.HomeAngles) = (Part.Position, Part.Euler);
        m_CurrentState = NONE; // a child who went back and comes again had left it waiting
        UpdateToNextState();
    }

    /// <summary>What flies or pours is left to finish.</summary>
    public override bool IsReadyToExit() => base.IsReadyToExit() && m_CurrentState is null or NONE or IDLE;

    public override void OnStepChange()
    {
        base.OnStepChange();
        IsActive = false;
        // A scoop, a pour or a flight is not cut short here: it runs on, and IsReadyToExit stays
        // false until it is over.
        if (m_CurrentState != DRAGGED)
            return;
        m_CurrentState = NONE;
        Carrying.Leave();
    }

    /// <summary>The spoon lies in its bowl again, empty.</summary>
    public override void Reset()
    {
        base.Reset();
        Carrying.Stop();
        m_CurrentState = NONE;
        m_SpoonBowl.Live?.Reset();
        // An inactive asset marks the spoon as empty. Were it still active, StartScoopAnimation
        // would skip the clip and end the sequence at once.
        m_SpoonTransferAnimation?.m_Asset?.Active = false;
    }

    // ---- states ----

    protected virtual void UpdateToNextState(eObjectState? nextState = null)
    {
        var previous = m_CurrentState;
        // A state passed in wins over the table. In the table the IsLeaving arm stands below the
        // first four, so a spoon on its way to a cup still pours, while one that scoops, pours or
        // flies home ends at NONE.
        m_CurrentState = nextState
            ?? previous switch
            {
                NONE => SCOOP_INGREDIENTS,
                IDLE => DRAGGED,
                DRAGGED => MOVE_TO_CONTAINER_ANCHOR,
                MOVE_TO_CONTAINER_ANCHOR => ADD_INGREDIENTS,
                _ when Carrying.IsLeaving => NONE,
                SCOOP_INGREDIENTS => IDLE,
                ADD_INGREDIENTS => MOVE_BACK_TO_START_ANCHOR,
                MOVE_BACK_TO_START_ANCHOR => SCOOP_INGREDIENTS,
                _ => previous,
            };
        // Asking for the present state does nothing, so its work is not started twice.
        if (m_CurrentState != previous)
            OnStateChanged();
    }

    protected virtual void OnStateChanged()
    {
        switch (m_CurrentState)
        {
            case NONE:
                IsActive = false;
                break;
            case SCOOP_INGREDIENTS:
                IsActive = false;
                ScoopIngredients();
                break;
            case IDLE:
                IsActive = true;
                NotifyObservers(eObjectEvent.BACK_TO_IDLE);
                break;
            case MOVE_BACK_TO_START_ANCHOR:
                MoveBackToStartAnchor();
                break;
            case MOVE_TO_CONTAINER_ANCHOR:
                MoveToContainerAnchor();
                break;
            case ADD_INGREDIENTS:
                AddIngredients();
                break;
            case EXIT:
                OnAnimationSequenceCompleted();
                break;
        }
    }

    // ---- scooping ----

    protected virtual void ScoopIngredients()
    {
        NotifyObservers(eObjectEvent.SCOOP_INGREDIENTS_START);
        if (m_SpoonTransferAnimation == null)
            return;
        // Set before the start, because a spoon that still holds something ends the sequence at
        // once.
        m_SpoonTransferAnimation.m_OnAnimationSequenceEnded = OnAnimationSequenceFinished;
        m_SpoonTransferAnimation.StartScoopAnimation();
    }

    /// <summary>Scooped or poured: the spoon goes home.</summary>
    protected virtual void OnAnimationSequenceFinished()
    {
        m_SpoonTransferAnimation.Live?.Forget();
        if (m_Spoon == null)
            return;
        Carrying.SetDepth(Carrying.Home.Z);
        Carrying.GoHome(OnSpoonBackToStartAnchor, m_AnimationTime);
    }

    protected virtual void OnSpoonBackToStartAnchor(SceneObject transitionObject)
    {
        // A cup counts as filled from the drop on, so after the last pour the count is 0 and the
        // state becomes EXIT, unless the spoon is leaving. A missing receiver compares as false
        // and leads there too.
        bool isNeeded = m_Receiver?.GetNumberOfRecipientsUnfilled() > 0;
        UpdateToNextState(isNeeded || Carrying.IsLeaving ? null : EXIT);
    }

    // ---- the finger ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is SpoonTransferAnimation.SpoonTransferAnimationEvents.SCOOP)
            m_SpoonBowl.Live?.OnScoopAnimation();
        else if (subject is BakingTouchableObject)
            Carrying.Hear(argument);
    }

    public virtual void OnValidTouchBegan()
    {
        Carrying.Take(INGREDIENT_POSITIONER_DEPTH_OFFSET);
        NotifyObservers(eObjectEvent.DRAG_BEGAN);
        // Named outright, since the table leads to DRAGGED from IDLE alone.
        UpdateToNextState(DRAGGED);
    }

    /// <summary>
    /// IsEmpty is true only with a zone that exists, which is why m_DraggingZone needs no check
    /// after it. A receiver other than a SpoonBowlReceiver offers no cups here.
    /// </summary>
    SpoonTransferAnchor? FindFreeCup(Vector3? drop) =>
        FreePlaces.Choose((m_Receiver as SpoonBowlReceiver)?.m_Anchors ?? [], drop, static cup =>
            cup is { IsDestroyed: false, IsEmpty: true } ? cup.m_DraggingZone!.Bounds.Center : null
        );

    public float DistanceToGoal(Vector3 at) =>
        FindFreeCup(at) is { } cup ? DropZones.Distance(cup.m_DraggingZone!.Bounds, at) : float.PositiveInfinity;

    public virtual void OnDraggedInsideZone()
    {
        // The zone's centre is passed instead of the spoon's position, so the receiver also finds
        // the cup when the spoon was let go beside it.
        if (FindFreeCup(Part.Position) is { } cup)
            m_Receiver!.IsToolInDraggingZone(cup.m_DraggingZone!.Bounds.Center);
        // Marks the cup as filled before the pour. This must follow the search above, which skips
        // filled cups.
        m_Receiver!.GetCurrentAnchor()?.OnDraggingZoneReached();
        UpdateToNextState();
    }

    public virtual void OnDraggedOutsideZone()
    {
        NotifyObservers(eObjectEvent.DRAG_RELEASE_OUTSIDE_TARGET_ZONE);
        // Without the argument DRAGGED would lead to a cup. Back home the spoon still holds its
        // spoonful, so the scoop clip is skipped and the spoon goes on to IDLE.
        UpdateToNextState(MOVE_BACK_TO_START_ANCHOR);
    }

    public virtual bool TryFindWay(out Vector3 from, out Vector3 to)
    {
        from = Part.Position;
        to = default;
        if (m_CurrentState != IDLE || FindFreeCup(null) is not { } free)
            return false;
        to = free.m_DraggingZone!.Bounds.Center;
        return true;
    }

    // ---- flights ----

    protected virtual void MoveBackToStartAnchor() => Carrying.GoHome(_ => OnMovedBackToStartAnchor());

    protected virtual void OnMovedBackToStartAnchor() => UpdateToNextState();

    protected virtual void MoveToContainerAnchor()
    {
        var target = m_Receiver?.GetCurrentAnchor()?.m_TransferAnchor?.Position ?? Part.Position;
        // Near and far cups are reached at the same speed: 200 units take 200 * 0.3 / 400 = 0.15
        // s. Without an anchor the target is the spoon's own place and the time is 0.
        float seconds = Vector3.Distance(Part.Position, target) * m_AnimationTime / ANIMATION_DISTANCE;
        Carrying.Glide(target, m_AnchorRotation, seconds, OnMovedToContainerAnchor);
    }

    protected virtual void OnMovedToContainerAnchor(SceneObject ingredientObject)
    {
        if (m_Receiver?.GetCurrentAnchor()?.m_TransferAnchor is { } place)
            Carrying.SetDepth(place.Position.Z);
        UpdateToNextState();
    }

    // ---- pouring ----

    protected virtual void AddIngredients()
    {
        NotifyObservers(eObjectEvent.ADD_INGREDIENTS_START);
        if (m_SpoonTransferAnimation is not { IsDestroyed: false } pouring)
            return;
        pouring.TargetPosition = m_Receiver?.GetCurrentAnchor()?.m_BottomAnchor?.Position ?? default;
        pouring.m_OnAnimationSequenceEnded = OnAnimationSequenceFinished;
        pouring.m_OnAddAnimationStarted = OnAddIngredientsAnimationStarted;
        pouring.m_OnAddAnimationEnded = OnAddIngredientsAnimationEnded;
        pouring.StartAnimation();
    }

    protected virtual void OnAddIngredientsAnimationStarted() => m_Receiver?.OnTransferStarted();

    protected virtual void OnAddIngredientsAnimationEnded()
    {
        m_Receiver?.OnTransferCompleted();
        OnIngredientsAdded();
    }

    protected virtual void OnIngredientsAdded()
    {
        if (m_SpoonTransferAnimation == null)
            return;
        m_SpoonTransferAnimation.IsAddingCompleted = true;
        m_SpoonTransferAnimation.StartNextAnimation();
    }

    protected virtual void OnAnimationSequenceCompleted()
    {
        m_OnAnimationOver?.Invoke();
        NotifyObservers(eObjectEvent.SEQUENCE_FINISHED);
        // Set directly, so OnStateChanged does not run for NONE and the spoon has to be switched
        // off here as well.
        m_CurrentState = NONE;
        m_Spoon.Live?.IsActive = false;
    }
}
