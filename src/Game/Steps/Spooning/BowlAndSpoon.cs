using Corvel.Animations.Interpolation;

namespace Corvel.QZB;

/// <summary>A bowl whose spoon fills itself. The child carries each spoonful to a cup that is still empty.</summary>
public class BowlAndSpoon : Bowl, ICarried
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
    public const float MOVE_TO_START_VELOCITY = 700;
    public const float ANIMATION_TIME = 0.3f;
    public const float ANIMATION_DISTANCE = 400;

    public SpoonBowl? m_SpoonBowl;
    public BakingTouchableObject? m_Spoon;
    public SpoonTransferAnimation? m_SpoonTransferAnimation;
    public Vector3 m_AnchorRotation;
    public float m_AnimationTime = ANIMATION_TIME;
    public HintAnimation? m_HintAnimation;
    public OnAnimationSequenceOver? m_OnAnimationOver;
    protected ISpoonTransferReceiver? m_Receiver;
    protected eObjectState? m_CurrentState = eObjectState.NONE;
    protected Vector3 m_InitialSpoonPosition;
    protected Vector3 m_InitialSpoonAngles;
    protected InterpolationAnimation? m_CurrentAnimation;

    public bool IsActive
    {
        get => m_Spoon is { IsDestroyed: false, IsActive: true };
        set
        {
            m_Spoon.Live?.IsActive = value;
            if (m_HintAnimation == null)
                return;
            if (value)
                m_HintAnimation.StartAnimation();
            else
                m_HintAnimation.StopAnimation();
        }
    }

    protected override void OnWake()
    {
        base.OnWake();
        m_HintAnimation.Live?.StopAnimation();
    }

    protected override void OnDestroyed()
    {
        StopFlight();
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
        if (m_Spoon == null)
            return;
        (m_InitialSpoonPosition, m_InitialSpoonAngles) = (m_Spoon.Transform.Position, m_Spoon.Transform.Euler);
        m_CurrentState = eObjectState.NONE; // a child who went back and comes again had left it waiting
        UpdateToNextState();
    }

    /// <summary>What flies or pours is left to finish.</summary>
    public override bool IsReadyToExit() => base.IsReadyToExit() && m_CurrentState is null or eObjectState.NONE or eObjectState.IDLE;

    public override void OnStepChange()
    {
        base.OnStepChange();
        if (m_CurrentState == eObjectState.DRAGGED)
        {
            m_CurrentState = eObjectState.NONE;
            TouchManager.Instance.CancelAllTouches();
        }
        else if (m_CurrentState is eObjectState.NONE or eObjectState.IDLE)
            IsActive = false;
    }

    /// <summary>The spoon lies in its bowl again, empty.</summary>
    public override void Reset()
    {
        base.Reset();
        StopFlight();
        m_CurrentState = eObjectState.NONE;
        m_SpoonBowl.Live?.Reset();
        if (m_SpoonTransferAnimation?.m_Asset is { } load)
            load.Active = false;
    }

    // ---- states ----

    protected virtual void UpdateToNextState(eObjectState? nextState = null)
    {
        var previous = m_CurrentState;
        m_CurrentState = nextState
            ?? previous switch
            {
                eObjectState.NONE or eObjectState.MOVE_BACK_TO_START_ANCHOR => eObjectState.SCOOP_INGREDIENTS,
                eObjectState.SCOOP_INGREDIENTS => eObjectState.IDLE,
                eObjectState.IDLE => eObjectState.DRAGGED,
                eObjectState.DRAGGED => eObjectState.MOVE_TO_CONTAINER_ANCHOR,
                eObjectState.MOVE_TO_CONTAINER_ANCHOR => eObjectState.ADD_INGREDIENTS,
                eObjectState.ADD_INGREDIENTS => eObjectState.MOVE_BACK_TO_START_ANCHOR,
                _ => previous,
            };
        if (m_CurrentState != previous)
            OnStateChanged();
    }

    protected virtual void OnStateChanged()
    {
        switch (m_CurrentState)
        {
            case eObjectState.NONE or eObjectState.DRAGGED:
                IsActive = false;
                break;
            case eObjectState.SCOOP_INGREDIENTS:
                IsActive = false;
                ScoopIngredients();
                break;
            case eObjectState.IDLE:
                IsActive = true;
                InactivityManager.Instance.StartInactivityObject();
                NotifyObservers(eObjectEvent.BACK_TO_IDLE);
                break;
            case eObjectState.MOVE_BACK_TO_START_ANCHOR:
                MoveBackToStartAnchor();
                break;
            case eObjectState.MOVE_TO_CONTAINER_ANCHOR:
                MoveToContainerAnchor();
                break;
            case eObjectState.ADD_INGREDIENTS:
                AddIngredients();
                break;
            case eObjectState.EXIT:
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
        DisableInactivityAnimation();
        m_SpoonTransferAnimation.m_OnAnimationSequenceEnded = OnAnimationSequenceFinished;
        m_SpoonTransferAnimation.StartScoopAnimation();
    }

    /// <summary>Scooped or poured: the spoon goes home.</summary>
    protected virtual void OnAnimationSequenceFinished()
    {
        m_SpoonTransferAnimation.Live?.Forget();
        if (m_Spoon == null)
            return;
        SetSpoonDepth(m_InitialSpoonPosition.Z);
        Fly(m_InitialSpoonPosition, m_InitialSpoonAngles, m_AnimationTime, OnSpoonBackToStartAnchor);
    }

    protected virtual void OnSpoonBackToStartAnchor(SceneObject transitionObject)
    {
        if (m_Receiver is { } receiver && receiver.GetNumberOfRecipientsUnfilled() > 0)
            UpdateToNextState();
        else
            UpdateToNextState(MarkedAsHiding ? eObjectState.NONE : eObjectState.EXIT);
    }

    // ---- the finger ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is SpoonTransferAnimation.SpoonTransferAnimationEvents.SCOOP)
            m_SpoonBowl.Live?.OnScoopAnimation();
        else if (!ReferenceEquals(subject, m_Spoon) || argument is not TouchableComponentState touch)
            return;
        else if (touch == TouchableComponentState.TouchBegan)
            OnValidTouchBegan();
        else if (touch == TouchableComponentState.TouchMoved)
            OnTouchMoved();
        else if (touch == TouchableComponentState.TouchEnded)
            OnTouchEnd();
    }

    protected virtual void OnValidTouchBegan()
    {
        InactivityManager.Instance.StopAllInactivityObjects();
        SetSpoonDepth(m_Spoon!.Transform.Position.Z + INGREDIENT_POSITIONER_DEPTH_OFFSET);
        NotifyObservers(eObjectEvent.DRAG_BEGAN);
        m_HintAnimation.Live?.StopAnimation();
        UpdateToNextState();
    }

    protected virtual void OnTouchMoved()
    {
        if (m_CurrentState == eObjectState.DRAGGED && IsInDraggingZone())
            OnDraggedInsideZone();
    }

    void OnDraggedInsideZone()
    {
        m_Receiver!.GetCurrentAnchor()?.OnDraggingZoneReached();
        DisableInactivityAnimation();
        UpdateToNextState();
        TouchManager.Instance.CancelAllTouches();
    }

    protected virtual void OnTouchEnd()
    {
        if (m_CurrentState != eObjectState.DRAGGED)
            return;
        if (IsInDraggingZone() || IsMeantForCup)
            OnDraggedInsideZone(); // a quick finger lifts before anybody saw it there
        else
            OnDraggedOutsideZone();
    }

    protected virtual bool IsInDraggingZone() =>
        m_Spoon != null && m_Receiver?.IsToolInDraggingZone(m_Spoon.Transform.Position) is not null;

    SpoonTransferAnchor? FreeCup =>
        (m_Receiver as SpoonBowlReceiver)?.m_Anchors.Find(static cup => cup is { IsDestroyed: false, IsEmpty: true });

    /// <summary>One that is only tapped goes to the next empty cup.</summary>
    bool IsMeantForCup =>
        m_Spoon is { IsTapped: true }
        && FreeCup is { m_DraggingZone: { } cup }
        && m_Receiver!.IsToolInDraggingZone(cup.Bounds.Center) is not null;

    protected virtual void OnDraggedOutsideZone()
    {
        NotifyObservers(eObjectEvent.DRAG_RELEASE_OUTSIDE_TARGET_ZONE);
        UpdateToNextState(eObjectState.MOVE_BACK_TO_START_ANCHOR);
    }

    public virtual bool TryFindWay(out Vector3 from, out Vector3 to)
    {
        from = m_Spoon == null ? default : m_Spoon.Transform.Position;
        to = default;
        if (m_CurrentState != eObjectState.IDLE || FreeCup is not { } free)
            return false;
        to = free.m_DraggingZone!.Bounds.Center;
        return true;
    }

    // ---- flights ----

    void SetSpoonDepth(float z) => m_Spoon!.Transform.Position = m_Spoon.Transform.Position.WithZ(z);

    void StopFlight()
    {
        if (m_Spoon != null)
            Tweens.Kill(m_Spoon.Transform);
        if (m_CurrentAnimation == null)
            return;
        m_CurrentAnimation.InterpolationCompleted = null;
        m_CurrentAnimation.StopAnimation(false);
        m_CurrentAnimation = null;
    }

    void Fly(Vector3 to, Vector3 angles, float seconds, InterpolationCompleteDelegate done)
    {
        m_CurrentAnimation = Moves.Glide(m_Spoon!.Owner, to, angles, m_Spoon.Transform.LocalScale, seconds, done);
    }

    protected virtual void MoveBackToStartAnchor()
    {
        var spoon = m_Spoon!.Transform;
        float seconds = Vector3.Distance(spoon.Position, m_InitialSpoonPosition) / MOVE_TO_START_VELOCITY;
        Tweens.Move(spoon, m_InitialSpoonPosition, seconds).Ease(Ease.InOutQuad).With(spoon).Done(OnMovedBackToStartAnchor);
    }

    protected virtual void OnMovedBackToStartAnchor() => UpdateToNextState(MarkedAsHiding ? eObjectState.NONE : null);

    protected virtual void MoveToContainerAnchor()
    {
        var target = m_Receiver?.GetCurrentAnchor()?.m_TransferAnchor?.Position ?? m_Spoon!.Transform.Position;
        float way = Vector3.Distance(m_Spoon!.Transform.Position, target);
        Fly(target, m_AnchorRotation, way * m_AnimationTime / ANIMATION_DISTANCE, OnMovedToContainerAnchor);
    }

    protected virtual void OnMovedToContainerAnchor(SceneObject ingredientObject)
    {
        if (m_Receiver?.GetCurrentAnchor()?.m_TransferAnchor is { } place)
            SetSpoonDepth(place.Position.Z);
        UpdateToNextState();
    }

    // ---- pouring ----

    protected virtual void AddIngredients()
    {
        NotifyObservers(eObjectEvent.ADD_INGREDIENTS_START);
        if (m_SpoonTransferAnimation is not { IsDestroyed: false } pouring)
            return;
        DisableInactivityAnimation();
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
        m_CurrentState = eObjectState.NONE;
        m_Spoon.Live?.IsActive = false;
    }
}
