using static Corvel.QZB.IngredientObject.eIngredientObjectState;

namespace Corvel.QZB;

/// <summary>
/// An ingredient that the child drags over the bowl. From there it goes on by itself: it glides to its place, tips,
/// pours what it holds, and leaves.
/// </summary>
public class IngredientObject : RecipeItem, ICarriable
{
    public enum eIngredientObjectState
    {
        NONE,
        IDLE,
        DRAGGED,
        MOVE_BACK_TO_START_ANCHOR,
        MOVE_TO_CONTAINER_ANCHOR,
        ADD_INGREDIENTS,
        EXIT,
    }

    public enum eIngredientObjectEvent
    {
        DRAG_BEGAN,
        DRAG_RELEASE_OUTSIDE_TARGET_ZONE,
        DRAG_SUCCESSFUL,
        BACK_TO_IDLE,
        SEQUENCE_FINISHED,
        ADD_INGREDIENTS_START,
        POUR_INGREDIENT_START,
        POUR_INGREDIENT_PAUSED,
        TAPPED,
    }

    public delegate void OnAnimationSequenceOver(IngredientObject ingredient);
    public const float INGREDIENT_POSITIONER_DEPTH_OFFSET = -20;
    public const float MOVE_TO_START_VELOCITY = Carrying.HomeSpeed;
    public const float ADD_INGREDIENTS_ANIM_TIME = 0.9f;
    public const float ANIMATION_TIME = 0.3f;
    public const float ANIMATION_DISTANCE = 400;
    public const float TargetRadius = DropZones.Radius;
    public const float SquaredTargetRadius = TargetRadius * TargetRadius;

    public OnAnimationSequenceOver? m_OnAnimationOver;
    public BakingTouchableObject? m_TouchableObject;
    public bool m_CenterAssetInBowl;
    public bool m_IsMultiComponent;
    public Vector3 m_AnchorRotation;
    public Vector3 m_AnchorPositionOffset;
    public float m_AnimationTime = ANIMATION_TIME;
    public HintAnimation? m_HintAnimation;

    /// <summary>What is seen through or over its rim is gone when all is added.</summary>
    [Authored]
    CorvelSprite? _container;

    [Authored]
    string _emptied = "";

    /// <summary>It comes off when the child takes the thing.</summary>
    public SceneObject? _lid;
    protected eIngredientObjectState m_CurrentState;
    protected Transform? m_BowlAnchor;
    protected Vector3 m_TargetPosition;
    protected AddIngredientsRecipeStep? m_RecipeStep;
    protected Bowl? m_Bowl;
    protected string m_IngredientType = "";
    protected RecipeIngredient? m_RecipeIngredient;
    protected float m_CurrentAddIngredientDuration = ADD_INGREDIENTS_ANIM_TIME;
    protected bool m_IsAddingIngredients;
    protected bool m_IsDynamicIngredient;
    protected IngredientAnimation? m_IngredientAnimation;
    bool _isListed;

    public string IngredientType => m_IngredientType;
    public RecipeIngredient? RecipeIngredient
    {
        get => m_RecipeIngredient;
        set => m_RecipeIngredient = value;
    }
    public BakingTouchableObject? TouchableObject =>
        m_TouchableObject == null && !IsDestroyed ? m_TouchableObject = GetInChildren<BakingTouchableObject>(true) : m_TouchableObject;
    public eIngredientObjectState CurrentState => m_CurrentState;

    /// <summary>In a hand or over the bowl.</summary>
    public bool IsUnderWay => m_CurrentState is not (NONE or IDLE or MOVE_BACK_TO_START_ANCHOR);
    public Transform Part => TouchableObject?.Transform ?? Transform;
    public Carrying Carrying => field ??= new Carrying(this);

    /// <summary>A tub stays where it is when its spoon is carried.</summary>
    Shadow? ICarriable.Shadow => Owner.Child("Tool") is null && Owner.Child("Plate") is null ? m_Shadow : null;

    /// <summary>Chosen from the tray, it goes on from the finger.</summary>
    public void ComeFrom(SceneObject carried)
    {
        var picture = (TouchableObject ?? (Component)this).Owner;
        Transform.Position += (DishPlace.MiddleOf(carried) - DishPlace.MiddleOf(picture)).WithZ(0);
    }

    /// <summary>Whether who lets it go there means its bowl.</summary>
    public bool IsNearBowl => DropZones.Distance(m_Bowl, DropZones.GoalOf(m_Bowl), Part.Position) <= DropZones.Reach;

    /// <summary>As if a hand had brought it over its bowl.</summary>
    public void GoIn()
    {
        IsActive = true;
        OnValidTouchBegan();
        Carrying.GoIn();
    }

    public bool IsActive
    {
        get => TouchableObject is { IsActive: true };
        set
        {
            TouchableObject?.IsActive = value;
            if (value && m_CurrentState == NONE)
                UpdateToNextState();
        }
    }

    protected override void OnWake()
    {
        m_IngredientAnimation = GetInChildren<IngredientAnimation>(true);
        InitSpecialIngredient(m_Bowl);
    }

    protected override void OnStart()
    {
        base.OnStart();
        TouchableObject?.RegisterObserver(this);
        m_HintAnimation.Live?.ShowWhile(() => TryFindWay(out _, out _));
    }

    protected override void OnDestroyed()
    {
        Carrying.Stop();
        base.OnDestroyed();
        m_OnAnimationOver = null;
        m_TouchableObject = null;
        m_BowlAnchor = null;
        m_RecipeStep = null;
        m_Bowl = null;
        m_RecipeIngredient = null;
        m_IngredientAnimation = null;
    }

    // ---- the step ----

    public virtual void InitIngredient(RecipeIngredient recipeIngredient)
    {
        m_RecipeIngredient = recipeIngredient;
        m_IngredientType = recipeIngredient.IngredientType;
    }

    public virtual void SetIngredientParameters(Bowl? bowl, AddIngredientsRecipeStep? step, bool isDynamic)
    {
        m_Bowl = bowl;
        m_RecipeStep = step;
        m_IsDynamicIngredient = isDynamic;
        m_BowlAnchor = bowl.Live?.m_AddIngredientAnchor;
        if (m_IngredientAnimation != null)
            InitSpecialIngredient(bowl);
    }

    protected virtual void InitSpecialIngredient(Bowl? bowl) => m_IngredientAnimation.Live?.InitAnimatedIngredient(bowl);

    public override bool IsReadyToExit() => m_CurrentState is NONE or IDLE;

    public override void OnStepChange()
    {
        base.OnStepChange();
        TouchableObject?.IsActive = false;
        if (m_CurrentState is not (DRAGGED or MOVE_TO_CONTAINER_ANCHOR))
            return;
        m_CurrentState = NONE;
        Carrying.Leave();
    }

    public virtual void StopAnimation()
    {
        if (m_CurrentState != IDLE && m_IngredientAnimation != null)
            m_IngredientAnimation.StopAnimation();
    }

    // ---- states ----

    protected void UpdateToNextState(eIngredientObjectState? nextState = null)
    {
        var previous = m_CurrentState;
        m_CurrentState = nextState
            ?? previous switch
            {
                IDLE => DRAGGED,
                DRAGGED => MOVE_TO_CONTAINER_ANCHOR,
                MOVE_TO_CONTAINER_ANCHOR => ADD_INGREDIENTS,
                ADD_INGREDIENTS or EXIT => EXIT,
                MOVE_BACK_TO_START_ANCHOR when Carrying.IsLeaving => NONE,
                _ => IDLE,
            };
        if (m_CurrentState == EXIT && (previous == NONE || Carrying.IsLeaving))
            m_CurrentState = NONE;
        if (m_CurrentState != previous)
            OnStateChanged();
    }

    void ShowLid(bool isOn)
    {
        if (_lid == null || _lid.Active == isOn)
            return;
        if (!isOn)
            Moves.LeaveLook(_lid, _lid.Get<CorvelSprite>());
        _lid.Active = isOn;
    }

    protected virtual void OnStateChanged()
    {
        ShowLid(m_CurrentState is NONE or IDLE);
        if (m_Shadow != null && m_CurrentState is IDLE or MOVE_TO_CONTAINER_ANCHOR)
            m_Shadow.Owner.Active = m_CurrentState == IDLE;
        switch (m_CurrentState)
        {
            case IDLE:
                IsActive = true;
                break;
            case NONE:
                IsActive = false;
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
                OnEnterExitState();
                break;
        }
    }

    protected void OnEnterExitState()
    {
        m_OnAnimationOver?.Invoke(this);
        NotifyObservers(eIngredientObjectEvent.SEQUENCE_FINISHED);
        m_CurrentState = NONE;
        if (TouchableObject is not { } part)
            return;
        part.IsActive = false;
        if (!m_IsMultiComponent) // a spoon is back in its tub
            Carrying.SetDepth(Carrying.Home.Z + INGREDIENT_POSITIONER_DEPTH_OFFSET);
    }

    // ---- the finger ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is BakingTouchableObject)
            Carrying.Hear(argument);
    }

    public virtual void OnValidTouchBegan()
    {
        if (m_CurrentState is not (IDLE or MOVE_BACK_TO_START_ANCHOR))
            return;
        Tweens.Kill(Owner, true); // it may still answer to a touch
        Carrying.Take(INGREDIENT_POSITIONER_DEPTH_OFFSET);
        AimAt(m_BowlAnchor);
        NotifyObservers(eIngredientObjectEvent.DRAG_BEGAN);
        UpdateToNextState(DRAGGED);
    }

    /// <summary>It hangs over the bowl, and goes in tap by tap.</summary>
    public bool AwaitsTap => TouchableObject is { CanBeTouched: true, IsDraggable: false };

    public virtual bool TryFindWay(out Vector3 from, out Vector3 to)
    {
        (from, to) = (Part.Position, DropZones.GoalOf(m_Bowl));
        return m_BowlAnchor != null && m_CurrentState == IDLE && TouchableObject is { IsActive: true, IsDraggable: true };
    }

    /// <summary>Whether a finger there touches it while it stands or flies free.</summary>
    public bool IsWaitingAt(Vector3 finger) =>
        m_CurrentState is IDLE or MOVE_BACK_TO_START_ANCHOR
        && TouchableObject?.Get<BoxShape>() is { } area
        && DropZones.IsIn(area.Bounds, finger);

    void AimAt(Transform? anchor)
    {
        if (anchor != null)
            m_TargetPosition = DropZones.PlaceOver(m_Bowl, anchor, m_CenterAssetInBowl).WithZ(Part.Position.Z);
    }

    public virtual void OnTouchEnd() => Carrying.LetGo();

    public float DistanceToGoal(Vector3 at) => DropZones.Distance(m_Bowl, m_TargetPosition, at);

    public virtual void OnDraggedInsideZone()
    {
        NotifyObservers(eIngredientObjectEvent.DRAG_SUCCESSFUL);
        UpdateToNextState();
    }

    public virtual void OnDraggedOutsideZone()
    {
        NotifyObservers(eIngredientObjectEvent.DRAG_RELEASE_OUTSIDE_TARGET_ZONE);
        UpdateToNextState(MOVE_BACK_TO_START_ANCHOR);
    }

    // ---- gliding ----

    /// <summary>The step itself brings it over the bowl.</summary>
    public virtual void MoveToAnchorPosition(Transform? anchor)
    {
        AimAt(anchor);
        IsActive = false;
        UpdateToNextState(MOVE_TO_CONTAINER_ANCHOR);
    }

    protected virtual void MoveToContainerAnchor()
    {
        var target = m_TargetPosition + m_AnchorPositionOffset;
        float seconds = Vector3.Distance(Part.Position, target) * m_AnimationTime / ANIMATION_DISTANCE;
        Carrying.Glide(target, m_AnchorRotation, seconds, _ => OnMovedToContainerAnchor());
    }

    protected virtual void OnMovedToContainerAnchor()
    {
        TakeAnchorDepth();
        UpdateToNextState();
    }

    protected void TakeAnchorDepth()
    {
        if (m_BowlAnchor != null)
            Carrying.SetDepth(m_BowlAnchor.Position.Z);
    }

    protected virtual void MoveBackToStartAnchor() => Carrying.GoHome(_ => OnMovedBackToStartAnchor());

    protected virtual void OnMovedBackToStartAnchor()
    {
        bool isFree = IsActive;
        if (!Carrying.IsLeaving)
            NotifyObservers(eIngredientObjectEvent.BACK_TO_IDLE);
        UpdateToNextState();
        if (!isFree)
            IsActive = false; // the child has taken another thing meanwhile
    }

    // ---- into the bowl ----

    protected void ListenToAnimation(IngredientAnimation animation, IngredientAnimation.OnAnimationDelegate addStarted)
    {
        if (_isListed)
            return;
        _isListed = true;
        animation.m_OnAnimationSequenceEnded += OnAnimationSequenceFinished;
        animation.m_OnAddAnimationStarted += addStarted;
        animation.m_OnAddAnimationEnded += OnAddIngredientsAnimationEnded;
    }

    protected virtual void AddIngredients()
    {
        NotifyObservers(eIngredientObjectEvent.ADD_INGREDIENTS_START);
        if (m_IngredientAnimation == null)
        {
            AddIngredientToContainer(false, true); // nothing shows how it goes in: it is in
            UpdateToNextState(EXIT);
            return;
        }
        ListenToAnimation(m_IngredientAnimation, OnAddIngredientsAnimationStarted);
        m_IngredientAnimation.StartAnimation();
    }

    protected void EnterIntoRecipe()
    {
        if (m_RecipeIngredient is { } entry)
            RecipeManager.Instance.AddIngredientToRecipe(m_IngredientType, entry.Quantity, entry.QuantityUnit, false);
    }

    protected virtual void OnAddIngredientsAnimationStarted()
    {
        m_IsAddingIngredients = true;
        if (m_IsDynamicIngredient)
            EnterIntoRecipe();
    }

    protected virtual void OnAddIngredientsAnimationEnded() => m_IsAddingIngredients = false;

    protected override void OnFrame()
    {
        if (!PauseManager.Instance.IsPaused)
            UpdateState();
    }

    protected virtual void UpdateState()
    {
        if (m_CurrentState == ADD_INGREDIENTS && m_IsAddingIngredients)
            AddIngredientToContainer(false);
    }

    protected void AddIngredientToContainer(bool isTransfer, bool everything = false) =>
        AddPortion(everything ? 1 : Time.Delta / m_CurrentAddIngredientDuration, isTransfer);

    /// <summary>A share of all that it holds; what is counted goes in whole.</summary>
    protected void AddPortion(float share, bool isTransfer = false)
    {
        if (m_RecipeIngredient is not { } entry || m_Bowl == null || m_RecipeStep is null)
            return;
        bool isCounted = entry.QuantityUnit == BakingEnums.eIngredientUnit.UNIT;
        float amount = isCounted ? entry.Quantity : MathF.Min(entry.Quantity, entry.InitialQuantity * share);
        m_Bowl.AddIngredient(m_IngredientType, amount, isTransfer);
        m_RecipeStep.AddIngredientsForStep(m_IngredientType, amount, entry.QuantityUnit);
        entry.RemoveQuantity(amount);
        if (entry.Quantity > 0)
            return;
        if (_container != null && _emptied.Length > 0)
            _container.CurrentSprite = _emptied;
        OnIngredientsAdded();
        if (m_IngredientAnimation is ParticleAnimation { AddIngredientState: IngredientAnimation.eAddIngredientState.BACK_TO_IDLE })
            OnAnimationSequenceFinished(); // the empty vessel tips back on its way out
    }

    protected virtual void OnIngredientsAdded()
    {
        if (m_IngredientAnimation == null)
            return;
        m_IngredientAnimation.IsAddingCompleted = true;
        m_IngredientAnimation.StartNextAnimation();
    }

    protected virtual void OnAnimationSequenceFinished()
    {
        m_IngredientAnimation.Live?.Forget();
        _isListed = false;
        if (!MarkedAsHiding && m_RecipeIngredient is { Quantity: > 0 })
            AddIngredientToContainer(false, true); // it looked quicker than it was counted
        if (!m_IsMultiComponent)
        {
            UpdateToNextState(EXIT);
            return;
        }
        Carrying.SetDepth(Carrying.Home.Z);
        Carrying.GoHome(_ => OnIngredientTransitionEnded(), m_AnimationTime);
    }

    protected virtual void OnIngredientTransitionEnded() => UpdateToNextState(EXIT);
}
