using Corvel.Animations.Interpolation;
using Corvel.QZB.Inputs;

namespace Corvel.QZB;

public enum eCuttingIngredientState
{
    NONE,
    CHOOSING_INGREDIENT,
    TRANSITION_TO_CUTTING,
    CUTTABLE_GOING_OUT,
    CUTTING,
    MOVE_TOOL_TO_ANCHOR,
    DROPPING,
    SLIDING,
    EXIT,
}

/// <summary>
/// What the child takes from the tray comes onto the board and is cut along its lines. Then board and dish change places, the pieces
/// fall into the dish, and the empty board comes back.
/// </summary>
public partial class IngredientCuttingStepView<T> : RecipeStepView<T>, IBakingTrayListener
    where T : IngredientCuttingRecipeStep
{
    public const float WAITING_TIME_AFTER_CUTTING = 0.5f;
    protected const string Choose = "CHOOSE";
    protected const string Slice = "SLICE";
    protected const string IngredientSelected = StepEvents.IngredientSelected;
    const float BeforeKnifeComes = 0.15f;

    protected CuttingTool? m_CuttingTool;
    protected string m_CurrentIngredient = "";
    protected RecipeItem? m_CuttingBoard;
    protected SlicingSequence? m_CuttingSequence;
    protected Bowl? m_Bowl;
    protected DroppableIngredient? m_DroppableIngredient;
    protected eCuttingIngredientState m_CurrentState;
    InterpolationAnimation? m_CurrentAnimation;
    public bool m_HideTrayOnCuttableSelected = true;
    readonly FingerLock _lock = new();

    protected IngredientCuttingSceneSetup? Setup => SceneSetup as IngredientCuttingSceneSetup;

    /// <summary>Without a dish to fall into, the pieces just count.</summary>
    bool Drops => m_RecipeStep is { WillDrop: true } && m_Bowl != null;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _lock.IsOn = false;
        m_Bowl.Live?.UnregisterObserver(this);
        m_CurrentAnimation.Live?.StopAnimation(false);
        m_CuttingTool = null;
        m_CuttingBoard = null;
        m_CuttingSequence = null;
        m_DroppableIngredient = null;
        m_CurrentAnimation = null;
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (ReferenceEquals(subject, m_CuttingBoard) && m_StepState == eStepState.PLAYING)
        {
            // It also slides when the step opens and closes.
            if (argument is RecipeItem.eItemState.DISPLAYED && m_CurrentState == eCuttingIngredientState.TRANSITION_TO_CUTTING)
                UpdateToNextState();
            else if (
                argument is RecipeItem.eItemState.HIDDEN
                && m_CurrentState is eCuttingIngredientState.CUTTABLE_GOING_OUT or eCuttingIngredientState.DROPPING
            )
                OnCuttingBoardHidden();
        }
        else if (ReferenceEquals(subject, m_Bowl))
        {
            if (argument is RecipeItem.eItemState.DISPLAYED && m_CurrentState == eCuttingIngredientState.CUTTABLE_GOING_OUT)
                OnBowlDisplayed();
        }
        else if (subject is SlicingSequence)
        {
            if (ReferenceEquals(subject, m_CuttingSequence) && argument is SlicingSequence.eSlicingEvent.SEQUENCE_FINISHED)
                UpdateToNextState();
        }
        else if (subject is DroppableIngredient)
            OnDropCompleted();
    }

    // ---- the scene ----

    protected override void LoadStep()
    {
        base.LoadStep();
        m_CuttingBoard = Setup?.m_CuttingBoard;
        m_Bowl = FindBowl();
        m_Bowl.Live?.RegisterObserver(this);
    }

    protected virtual Bowl? FindBowl() => BowlOfStep;

    public override void StartOpeningSequence()
    {
        if (m_CuttingBoard != null && Setup!.m_CuttingBoardAnchor is { } boardPlace)
        {
            RegisterRecipeItem(m_CuttingBoard, boardPlace, false);
            m_CuttingBoard.RegisterObserver(this);
        }
        RegisterBowl();
        HideBowl();
        if (m_Bowl != null)
            UnregisterRecipeItem(m_Bowl); // it does not come in with the board
        base.StartOpeningSequence();
        RegisterBowl();
    }

    void RegisterBowl()
    {
        if (m_Bowl != null && Setup?.m_BowlAnchor is { } place)
            RegisterRecipeItem(m_Bowl, place);
    }

    void HideBowl()
    {
        if (m_Bowl is { IsDestroyed: false, Owner.ActiveInScene: true })
            m_ItemPositionner.Live?.HideSingleItem(m_Bowl);
    }

    public override void OnViewOpened()
    {
        m_LoadApplianceOnViewOpened = false; // which knife is asked for when there is something to cut
        base.OnViewOpened();
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        m_CurrentState = eCuttingIngredientState.CHOOSING_INGREDIENT;
        OnStateChanged(eCuttingIngredientState.NONE);
    }

    protected override void OnStepChanged()
    {
        base.OnStepChanged();
        if (m_CuttingSequence is not { IsDestroyed: false } food)
            return;
        food.Disable(); // no arrow for a board that leaves
        food.LetGo(); // the knife leaves with the board
    }

    // ---- from state to state ----

    protected virtual void UpdateToNextState()
    {
        var before = m_CurrentState;
        m_CurrentState = NextState();
        if (m_CurrentState != before)
            OnStateChanged(before);
    }

    eCuttingIngredientState NextState()
    {
        switch (m_CurrentState)
        {
            case eCuttingIngredientState.NONE or eCuttingIngredientState.DROPPING:
                return eCuttingIngredientState.TRANSITION_TO_CUTTING;
            case eCuttingIngredientState.TRANSITION_TO_CUTTING:
                return eCuttingIngredientState.CHOOSING_INGREDIENT;
            case eCuttingIngredientState.CHOOSING_INGREDIENT:
                return eCuttingIngredientState.CUTTING;
            case eCuttingIngredientState.CUTTING:
                EnableInputs(false);
                return eCuttingIngredientState.MOVE_TOOL_TO_ANCHOR;
            case eCuttingIngredientState.MOVE_TOOL_TO_ANCHOR:
                if (Drops)
                    return eCuttingIngredientState.CUTTABLE_GOING_OUT;
                AddIngredient();
                return m_RecipeStep is { WillDrop: false, WillSlide: true }
                    ? eCuttingIngredientState.SLIDING
                    : eCuttingIngredientState.CUTTABLE_GOING_OUT;
            case eCuttingIngredientState.CUTTABLE_GOING_OUT or eCuttingIngredientState.SLIDING:
                EnableInputs(true);
                if (Drops && m_CurrentState == eCuttingIngredientState.CUTTABLE_GOING_OUT)
                    return eCuttingIngredientState.DROPPING;
                if (!MaxIngredientReached())
                    return eCuttingIngredientState.TRANSITION_TO_CUTTING;
                if (m_CuttingBoard is { ItemState: RecipeItem.eItemState.HIDDEN })
                    UnregisterRecipeItem(m_CuttingBoard);
                OnStepFinish();
                return m_CurrentState;
            default:
                return m_CurrentState;
        }
    }

    protected virtual void OnStateChanged(eCuttingIngredientState previousState)
    {
        switch (m_CurrentState)
        {
            case eCuttingIngredientState.CHOOSING_INGREDIENT:
                StartChooseIngredientSequence();
                break;
            case eCuttingIngredientState.TRANSITION_TO_CUTTING:
                TransitionToCutting();
                break;
            case eCuttingIngredientState.CUTTABLE_GOING_OUT:
                CuttablesGoingOut();
                break;
            case eCuttingIngredientState.CUTTING:
                StartCuttingSequence();
                break;
            case eCuttingIngredientState.MOVE_TOOL_TO_ANCHOR:
                MoveToolBackToAnchor();
                break;
            case eCuttingIngredientState.DROPPING:
                DropIngredientIntoBowl();
                break;
        }
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (m_CurrentState == eCuttingIngredientState.SLIDING && m_StepState == eStepState.PLAYING && !PauseManager.Instance.IsPaused)
            UpdateToNextState();
    }

    // ---- choosing ----

    protected virtual void StartChooseIngredientSequence()
    {
        if (m_RecipeStep is not { } step)
            return;
        if (m_TrayController != null)
            UpdateHiddenScrollDataItems();
        OfferTray();
        if (step.AddedIngredients.Count == 0)
            HideNextButton();
        else
        {
            SendEvent(StepEvents.ItemAdded, null);
            if (step.IsChoiceOpen)
                ShowNextButton();
        }
        Prompt(Choose);
        if (m_CuttingTool == null)
            HideApplianceSelectionButton(); // the menu asks first
        else
            ShowApplianceSelectionButton();
    }

    /// <summary>What was cut last is not offered at once again, but what was cut before it is.</summary>
    protected virtual void UpdateHiddenScrollDataItems()
    {
        if (
            m_RecipeStep is not { RemoveUsedFromScrollData: true, AddedIngredients.Count: > 0 }
            || m_TrayController!.TrayDataController is not { } offer
        )
            return;
        offer.SetScrollData(0);
        offer.Hide([m_CurrentIngredient]);
    }

    public virtual void OnItemTouchDrag(ItemContainer container) { }

    public SceneObject? MakeForHand(string item)
    {
        if (LoadCuttableIngredient(item)?.Owner is not { } food)
            return null;
        food.MoveUnder((Setup?.m_IngredientAnchor ?? Transform).Owner, keepWorld: false);
        return food;
    }

    /// <summary>Small hands tap twice: what lies there whole need not come again.</summary>
    public virtual void OnItemTouchTap(ItemContainer container)
    {
        if (m_CuttingSequence is not { IsDestroyed: false, IsWhole: true } || container.ItemID != m_CurrentIngredient)
            Take(container);
    }

    public virtual bool OnItemTouchDrop(ItemContainer container)
    {
        if (!Take(container) || m_CuttingSequence is not { IsDestroyed: false } food)
            return false;
        Moves.Land(food.Owner, container.Owner, BeforeKnifeComes);
        return true;
    }

    /// <summary>Not while the knife or the board is on its way.</summary>
    bool Take(ItemContainer container)
    {
        if (
            container.ItemID is not { Length: > 0 } item
            || m_StepState != eStepState.PLAYING
            || m_CurrentState is not (eCuttingIngredientState.CHOOSING_INGREDIENT or eCuttingIngredientState.CUTTING)
        )
            return false;
        CreateCuttableIngredient(item);
        return true;
    }

    protected virtual void CreateCuttableIngredient(string ingredient)
    {
        m_CurrentIngredient = ingredient;
        SendEvent(IngredientSelected, ingredient);
        if (LoadCuttableIngredient(ingredient) is not { } cuttable)
            return;
        PutOnBoard(cuttable);
        OnIngredientCreated();
        Moves.Arrive(cuttable.Owner, givesWay: false);
    }

    protected virtual SlicingSequence? LoadCuttableIngredient(string ingredient) =>
        RecipeAssetsLoader.LoadAssetItem<SlicingSequence>(ingredient, m_RecipeStep!.CuttablePath);

    protected virtual DroppableIngredient? LoadDroppable(string ingredient) =>
        RecipeAssetsLoader.LoadAssetItem<DroppableIngredient>(ingredient, m_RecipeStep!.DroppablePath);

    /// <summary>What lay there before leaves.</summary>
    protected void PutOnBoard(SlicingSequence cuttable)
    {
        if (m_CuttingSequence is { IsDestroyed: false } before)
        {
            TakeKnifeFromCuttable();
            before.UnregisterObserver(this);
            before.Disable();
            Moves.Leave(before.Owner);
        }
        m_CuttingSequence = cuttable;
        cuttable.Owner.MoveUnder((Setup?.m_IngredientAnchor ?? Transform).Owner, keepWorld: false);
        cuttable.Transform.LocalPosition = cuttable.m_PositionOffset;
    }

    protected virtual void RemoveCuttable()
    {
        if (m_CuttingSequence == null)
            return;
        TakeKnifeFromCuttable();
        m_CuttingSequence.UnregisterObserver(this);
        DestroyNow(m_CuttingSequence.Owner);
        m_CuttingSequence = null;
    }

    protected virtual void OnIngredientCreated()
    {
        HideNextButton();
        CloseTrayForCutting();
        if (m_CuttingTool == null)
            FindKnife();
        else if (m_CurrentState == eCuttingIngredientState.CUTTING)
            StartCuttingSequence(); // a second thing from the tray that still closes takes the place of the first
        else
            UpdateToNextState();
    }

    protected void CloseTrayForCutting()
    {
        if (m_HideTrayOnCuttableSelected && m_TrayController != null)
            m_TrayController.CloseTray();
    }
}

public class IngredientCuttingStepView : IngredientCuttingStepView<IngredientCuttingRecipeStep>;
