using System.Collections;
using static Corvel.QZB.BowlTransferController.eBowlTransferState;

namespace Corvel.QZB;

/// <summary>
/// Pours one bowl into another: dragged over it, the bowl glides to its place, and as its level falls each kind of
/// ingredient moves over by the same share.
/// </summary>
public class BowlTransferController : SubjectObserver, ICarriable
{
    public enum eBowlTransferState
    {
        NONE,
        IDLE,
        DRAGGED,
        MOVING_TO_TRANSFER_ANCHOR,
        POURING,
        MOVING_BACK_TO_ANCHOR,
        EXIT,
    }

    public enum eBowlObjectEvent
    {
        DRAG_BEGAN,
        DRAG_RELEASE_OUTSIDE_TARGET_ZONE,
        DRAG_SUCCESSFUL,
        BACK_TO_IDLE,
        SEQUENCE_FINISHED,
        ADD_INGREDIENTS_START,
        POURING_DONE,
        READY_TO_POUR,
        POURING_STARTED,
        POURING_STOPPED,
    }

    public const float BOWL_MOVEMENT_DURATION = 0.5f;
    public const float BOWL_DEPTH_OFFSET = -20;
    public const float TARGET_RADIUS = DropZones.Radius;
    const string PouringTag = "BowlTransfer";
    const float FollowingSpeed = 800;
    const float HalfCup = 24;

    public BakingTouchableObject? m_TouchableObject;
    public float m_BowlMovementDuration = BOWL_MOVEMENT_DURATION;
    public Vector3 m_BowlTransferOffset;
    protected DynamicMixture? m_MixtureController;
    public SoundClip? m_PouringLoopSFXStart;
    public SoundClip? m_PouringLoopSFXLoop;
    public SoundClip? m_PouringLoopSFXEnd;
    public float m_PouringSFXDelay;
    public HintAnimation? m_HintAnimation;
    protected Vector3 m_TargetPosition;
    protected Bowl? m_Bowl;
    protected Bowl? m_DestinationBowl;
    protected bool m_FirstTransferOnSubContainer = true;
    protected bool m_TransferStartedInternally = true;
    protected bool m_Transfered;
    protected eBowlTransferState m_BowlTransferState;
    protected BowlTransferRecipeStep? m_RecipeStep;
    protected readonly Dictionary<string, float> m_BowlContentCopy = [];
    protected float m_StartMixtureRatio;
    protected float m_LastMixtureRatio;
    protected float m_MinimumMixtureRatio;
    StoppableCoroutine? m_PouringDelay;

    public DynamicMixture? MixtureController => m_MixtureController ??= IsDestroyed ? null : GetInChildren<DynamicMixture>(true);
    public Bowl? Bowl => m_Bowl ??= IsDestroyed ? null : Get<Bowl>();
    public eBowlTransferState State => m_BowlTransferState;
    public Transform Part => Transform;
    public Carrying Carrying => field ??= new Carrying(this);
    Shadow? ICarriable.Shadow => Bowl?.m_Shadow;
    float Level => MixtureController?.CurrentMixtureRatio ?? 0;
    public bool IsTransferCompleted => MixtureController?.IsPouredOut ?? true;
    public float TransferPercentage
    {
        get => MathF.Abs(m_MinimumMixtureRatio - 1);
        set
        {
            m_MinimumMixtureRatio = 1 - value;
            MixtureController?.MinimumMixtureRatio = m_MinimumMixtureRatio;
        }
    }
    public bool IsActive
    {
        get => m_TouchableObject is { IsDestroyed: false, IsActive: true };
        set
        {
            m_TouchableObject.Live?.IsActive = value;
            if (value && m_BowlTransferState == NONE)
                UpdateToNextState();
        }
    }

    protected override void OnWake()
    {
        MixtureController?.RegisterObserver(this);
        m_Bowl = Get<Bowl>();
        m_TouchableObject.Live?.RegisterObserver(this);
        m_TouchableObject.Live?.IsActive = false; // only who pours may carry it
        m_HintAnimation.Live?.ShowWhile(() => TryFindWay(out _, out _));
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_BowlContentCopy.Clear();
        Carrying.Stop();
        m_PouringDelay?.Stop();
        m_Bowl = null;
        m_DestinationBowl = null;
        m_MixtureController = null;
        m_TouchableObject = null;
        m_RecipeStep = null;
    }

    /// <summary>Over the bowl that it will be poured into.</summary>
    public bool TryFindWay(out Vector3 from, out Vector3 to)
    {
        from = Transform.Position;
        to = default;
        if (m_DestinationBowl?.BowlContentController?.CurrentBowlContent?.m_TransferAnchor is not { } goal)
            return false;
        to = goal.Position;
        return m_BowlTransferState == IDLE && !m_Transfered && m_TouchableObject is { IsDestroyed: false, CanBeTouched: true };
    }

    // ---- the step ----

    public virtual void InitBowlTransfer(Transform bowlSceneAnchor, Bowl? destinationBowl)
    {
        m_RecipeStep = RecipeManager.Instance.GetCurrentRecipeStep() as BowlTransferRecipeStep;
        (Carrying.Home, Carrying.HomeAngles) = (bowlSceneAnchor.Position, bowlSceneAnchor.Euler);
        m_DestinationBowl = destinationBowl;
        m_BowlContentCopy.Clear(); // what was in it before is gone
        foreach (var (type, quantity) in Bowl?.CurrentIngredientsInBowl ?? [])
            m_BowlContentCopy[type] = quantity;
        m_FirstTransferOnSubContainer = true;
        m_Transfered = false;
        if (MixtureController is { } mixture)
        {
            if (mixture.CurrentMixtureRatio <= 0 && m_BowlContentCopy.Count > 0)
                Bowl!.UpdateAverageTint(); // after going back twice the level lags behind what is in it
            m_LastMixtureRatio = m_StartMixtureRatio = MathF.Min(mixture.CurrentMixtureRatio, 1);
            if (IsTransferCompleted && destinationBowl != null)
                TransferPercentage = 1 - m_MinimumMixtureRatio * m_StartMixtureRatio; // a share of what little there is
        }
        IsActive = destinationBowl != null;
    }

    public virtual void EnableBowlTransfer(bool enable)
    {
        if (enable)
        {
            if (m_BowlTransferState == NONE)
                UpdateToNextState();
            return;
        }
        MixtureController?.EnablePouring(false);
        Bowl?.IsTransfering = false;
    }

    [Callable]
    public virtual void StartTransferSequence()
    {
        if (m_BowlTransferState == IDLE)
            UpdateToNextState();
    }

    public virtual void MoveToTransferAnchor()
    {
        m_TransferStartedInternally = false;
        IsActive = false;
        UpdateToNextState(MOVING_TO_TRANSFER_ANCHOR);
    }

    /// <summary>The step is played again: everything goes back to where it was.</summary>
    public virtual void ResetBowl(Transform bowlAnchor, Dictionary<string, float>? ingredients, Dictionary<string, float>? foodColoring)
    {
        if (Bowl is not { } bowl)
            return;
        (Transform.Position, Transform.Rotation, Transform.LocalScale) = (bowlAnchor.Position, bowlAnchor.Rotation, bowlAnchor.LocalScale);
        m_BowlTransferState = NONE;
        Carrying.Stop();
        m_BowlContentCopy.Clear();
        m_FirstTransferOnSubContainer = true;
        m_Transfered = false;
        bowl.IsTransfering = true; // batter that comes back egg first is no empty bowl: its flour stays stirred in
        foreach (var (type, quantity) in ingredients ?? [])
            bowl.AddIngredient(type, -quantity, true);
        ingredients?.Clear();
        bowl.IsTransfering = false;
        bowl.UpdateAverageTint();
        foreach (var (name, quantity) in foodColoring ?? [])
            bowl.AddFoodColoring(name, -quantity);
        foodColoring?.Clear();
        MixtureController?.Reset(bowl.CurrentIngredientsInBowl.Count == 0 ? 0 : m_StartMixtureRatio); // a later step may have begun with it full
    }

    public virtual bool IsReadyToExit() => m_BowlTransferState is NONE or IDLE;

    public virtual void GetReadyToExit()
    {
        m_TouchableObject.Live?.IsActive = false;
        if (m_BowlTransferState == POURING)
            EnableBowlTransfer(false);
        m_BowlTransferState = NONE; // else nobody could leave the step
        Carrying.Leave();
    }

    // ---- states ----

    protected virtual void UpdateToNextState(eBowlTransferState? nextState = null)
    {
        var previous = m_BowlTransferState;
        bool isPoured = nextState is null && previous == POURING && IsTransferCompleted;
        m_BowlTransferState = nextState
            ?? previous switch
            {
                NONE => IDLE,
                IDLE => DRAGGED,
                DRAGGED => MOVING_TO_TRANSFER_ANCHOR,
                MOVING_TO_TRANSFER_ANCHOR => POURING,
                POURING => !isPoured ? MOVING_TO_TRANSFER_ANCHOR
                : m_TransferStartedInternally ? MOVING_BACK_TO_ANCHOR
                : IDLE,
                MOVING_BACK_TO_ANCHOR => Carrying.IsLeaving ? NONE : IDLE,
                var stays => stays,
            };
        if (isPoured)
            NotifyObservers(eBowlObjectEvent.POURING_DONE);
        if (m_BowlTransferState != previous)
            OnStateChanged(previous);
    }

    protected virtual void OnStateChanged(eBowlTransferState previousState)
    {
        switch (m_BowlTransferState)
        {
            case IDLE:
                IsActive = true;
                break;
            case NONE:
                IsActive = false;
                EnableBowlTransfer(false);
                break;
            case MOVING_TO_TRANSFER_ANCHOR:
                MoveBowlToPourAnchor();
                break;
            case POURING:
                m_LastMixtureRatio = Level;
                MixtureController?.EnablePouring(true);
                break;
            case MOVING_BACK_TO_ANCHOR:
                MoveBowlBackToStartAnchor();
                break;
        }
    }

    // ---- the finger ----

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is DynamicMixture.ePouringEvent pouring && ReferenceEquals(subject, MixtureController))
            OnPouring(pouring);
        else if (m_DestinationBowl != null && subject is BakingTouchableObject)
            Carrying.Hear(argument);
    }

    public virtual void OnValidTouchBegan()
    {
        Carrying.Take(BOWL_DEPTH_OFFSET);
        if (m_DestinationBowl!.TransferAnchor is { IsDestroyed: false } anchor)
            m_TargetPosition = anchor.Position.WithZ(Transform.Position.Z);
        UpdateToNextState(DRAGGED);
        NotifyObservers(eBowlObjectEvent.DRAG_BEGAN);
    }

    public float DistanceToGoal(Vector3 at) => DropZones.Distance(m_Transfered ? null : m_DestinationBowl, m_TargetPosition, at);

    public virtual void OnDraggedInsideZone() => UpdateToNextState();

    public virtual void OnDraggedOutsideZone() => UpdateToNextState(MOVING_BACK_TO_ANCHOR);

    // ---- gliding ----

    protected virtual void MoveBowlToPourAnchor()
    {
        if (m_DestinationBowl?.TransferAnchor is { IsDestroyed: false } anchor)
            Carrying.Glide(anchor.Position, Transform.Euler, m_BowlMovementDuration, _ => OnTransitionFinished(), anchor.LocalScale);
    }

    protected virtual void MoveBowlBackToStartAnchor()
    {
        MixtureController?.EnablePouring(false);
        Carrying.GoHome(_ => OnTransitionFinished(), BOWL_MOVEMENT_DURATION);
    }

    protected virtual void OnTransitionFinished()
    {
        if (m_BowlTransferState != MOVING_BACK_TO_ANCHOR)
        {
            UpdateToNextState();
            NotifyObservers(eBowlObjectEvent.READY_TO_POUR);
            return;
        }
        if (!Carrying.IsLeaving)
            NotifyObservers(eBowlObjectEvent.BACK_TO_IDLE);
        UpdateToNextState();
        NotifyObservers(null);
    }

    // ---- pouring ----

    protected override void OnFrame()
    {
        if (m_BowlTransferState != POURING || PauseManager.Instance.IsPaused)
            return;
        if (
            MixtureController is not { } mixture
            || m_DestinationBowl?.BowlContentController is not { CurrentBowlContent: { } goal } contents
        )
            return;
        mixture.LandsAt = contents.LandingHeight;
        float way =
            goal.UnderStream is { } place && mixture.m_TransferParticleSystem is { IsDestroyed: false } stream
                ? place.X - stream.Transform.Position.X
                : 0;
        mixture.IsOverGoal = MathF.Abs(way) < HalfCup;
        Follow(way);
    }

    void Follow(float way)
    {
        float most = FollowingSpeed * Time.Delta;
        Transform.Position += new Vector3(Numbers.Clamp(way, -most, most), 0);
    }

    void OnPouring(DynamicMixture.ePouringEvent what)
    {
        if (what == DynamicMixture.ePouringEvent.POURING_IN_STARTED)
        {
            m_PouringDelay?.Stop();
            NotifyObservers(eBowlObjectEvent.POURING_STARTED);
            m_PouringDelay = this.StartStoppableCoroutine(DelaySFXStart(m_PouringSFXDelay));
        }
        else if (what == DynamicMixture.ePouringEvent.POURING_OUT_STARTED)
        {
            m_PouringDelay?.Stop();
            this.StopLoop(PouringTag);
            NotifyObservers(eBowlObjectEvent.POURING_STOPPED);
        }
        else if (
            what == DynamicMixture.ePouringEvent.POURING_MIXTURE_RATIO_CHANGED
            && m_BowlTransferState == POURING
            && m_LastMixtureRatio - Level is var drop
            && (drop > 0 || IsTransferCompleted) // an empty bowl is poured out as well
        )
            Transfer(m_StartMixtureRatio > 0 ? drop / m_StartMixtureRatio : 0);
    }

    IEnumerator DelaySFXStart(float seconds)
    {
        if (seconds > 0)
            yield return Wait.Seconds(seconds);
        this.StartLoop(PouringTag, m_PouringLoopSFXStart, m_PouringLoopSFXLoop, m_PouringLoopSFXEnd);
    }

    protected virtual void Transfer(float transferedRatio)
    {
        OnTransferStarted();
        TransferIngredients(transferedRatio);
        m_LastMixtureRatio = Level;
        NotifyObservers(null);
        if (IsTransferCompleted)
            OnTransferFinished();
    }

    protected virtual void OnTransferStarted()
    {
        Bowl?.IsTransfering = true;
        NotifyObservers(eBowlObjectEvent.POURING_STARTED);
        if (!m_FirstTransferOnSubContainer)
            return;
        OnTransferToBowlStarted();
        m_FirstTransferOnSubContainer = false;
    }

    protected virtual void OnTransferFinished()
    {
        Bowl?.IsTransfering = false;
        if (m_DestinationBowl != null)
            m_DestinationBowl.SubContainerIndex++;
        m_Transfered = true;
        UpdateToNextState();
    }

    /// <summary>Colours and pieces do not come in shares: they go over with the first drop.</summary>
    protected virtual void OnTransferToBowlStarted()
    {
        if (m_DestinationBowl == null || Bowl is not { } bowl)
            return;
        foreach (var (name, quantity) in bowl.FoodColoringIngredients)
        {
            m_DestinationBowl.AddFoodColoring(name, quantity);
            m_RecipeStep?.AddIngredient(m_RecipeStep.AddedFoodColoringToBowl, name, quantity);
        }
        foreach (var (type, pieces) in bowl.BowlContentController?.SpecialIngredients ?? [])
        {
            if (pieces is not [{ CanTransferBowls: true } piece, ..])
                continue;
            m_DestinationBowl.AddSpecialIngredient(type, pieces.Count, false);
            m_DestinationBowl.BowlContentController?.GetLastAddedSpecialIngredient(type)?.Colour = piece.Colour;
            m_RecipeStep?.AddIngredient(m_RecipeStep.AddedFoodColoringToBowl, type, pieces.Count);
        }
    }

    protected virtual void TransferIngredients(float transferedRatio)
    {
        foreach (var (type, quantity) in m_BowlContentCopy)
        {
            AddIngredientToDestinationBowl(type, quantity * transferedRatio);
            RemoveIngredientFromBowl(type, quantity * transferedRatio);
        }
    }

    protected virtual void AddIngredientToDestinationBowl(string type, float quantity)
    {
        if (m_DestinationBowl == null || m_RecipeStep is null)
            return;
        m_DestinationBowl.AddIngredient(type, quantity, true);
        m_RecipeStep.AddIngredient(m_RecipeStep.AddedIngredientsToBowl, type, quantity);
    }

    protected virtual void RemoveIngredientFromBowl(string type, float quantity)
    {
        if (m_RecipeStep is null)
            return;
        Bowl?.AddIngredient(type, -quantity, true);
        m_RecipeStep.AddIngredient(m_RecipeStep.RemovedIngredientsFromBowl, type, -quantity);
    }
}
