using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>After each cut the board leaves, a slice of the fruit comes, and the child presses a shape out of it.</summary>
public class CutAndCutoutStepView<T> : DynamicIngredientCuttingStepView<T>
    where T : CutAndCutoutRecipeStep
{
    public const float DELAY_AFTER_CUTOUT_DURATION = 0.5f;
    public const float DELAY_BETWEEN_STEPS_DURATION = 0.5f;
    const string CutOut = "CUT_OUT";
    public const string COUTOUT_PATH = "IngredientObject/Cutout";
    public const string CUTTING_ITEM_TAG = "CutoutTool";
    public const string CUTOUT_STEP = "CUTOUT_STEP";

    public CutAndCutoutMovementController? m_MovementController;
    public bool m_HideApplianceSelectionButtonOncePressed;
    protected CuttableFruit? m_CurrentFruit;
    protected CutAndCutoutTool? m_CutoutTool;
    protected string m_CurrentFruitId = "";
    readonly Timer m_DelayAfterCutoutTimer = new(DELAY_AFTER_CUTOUT_DURATION);
    readonly Timer m_DelayBetweenStepsTimer = new(DELAY_BETWEEN_STEPS_DURATION);

    protected CutAndCutoutSceneSetup? CustomSceneSetup => SceneSetup as CutAndCutoutSceneSetup;

    protected override void OnWake()
    {
        base.OnWake();
        m_DelayAfterCutoutTimer.OnDone = HideCutoutStepItems;
        m_DelayBetweenStepsTimer.OnDone = UpdateToNextState;
        HideApplianceSelectionButton();
    }

    protected override void LoadStep()
    {
        base.LoadStep();
        m_Bowl.Live?.Owner.Active = false; // it comes with the plate, and shows then what was cut
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (PauseManager.Instance.IsPaused)
            return;
        m_DelayAfterCutoutTimer.Update();
        m_DelayBetweenStepsTimer.Update();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        if (argument is CutAndCutoutMovementController.eTouchControllerEvent.DRAGGED_TO_CUTOUT_ANCHOR)
            OnDraggedToCutoutAnchor();
        else if (argument is CutAndCutoutMovementController.eTouchControllerEvent.MOVED_BACK_TO_INITIAL_ANCHOR)
            OnMovedBackToInitialAnchor();
        base.OnNotify(subject, argument);
    }

    protected override void OnStepFinish()
    {
        base.OnStepFinish();
        if (m_MovementController == null)
            return;
        m_MovementController.UnregisterObserver(this);
        m_MovementController.IsActive = false;
    }

    // ---- choosing and cutting ----

    protected override void CreateCuttableIngredient(string ingredient)
    {
        base.CreateCuttableIngredient(ingredient);
        m_CurrentFruitId = m_CurrentIngredient;
    }

    public override void OnItemTouchTap(ItemContainer container)
    {
        base.OnItemTouchTap(container);
        SendEvent(ADD_ITEM_EVENT_NAME, container.ItemID);
        if (m_CuttingTool != null)
            ShowApplianceSelectionButton();
    }

    protected override void ReplaceAppliance(ApplianceTool? appliance)
    {
        base.ReplaceAppliance(appliance);
        if (!m_HideApplianceSelectionButtonOncePressed || m_ApplianceToolSelectionButton == null)
            return;
        Destroy(m_ApplianceToolSelectionButton.Owner);
        m_ApplianceToolSelectionButton = null;
    }

    /// <summary>A shape pressed out leads to the next fruit, the last one out of the step.</summary>
    protected override void OnStateChanged(eCuttingIngredientState previousState)
    {
        if (m_CurrentState == eCuttingIngredientState.DROPPING)
            return;
        if (!MaxIngredientReached())
            base.OnStateChanged(previousState);
        else
            OnStepFinish();
    }

    protected override void CuttablesGoingOut()
    {
        AddIngredient();
        HideApplianceSelectionButton();
        HideCuttingStepItems();
    }

    // ---- the slice and its cutter ----

    protected void HideCuttingStepItems()
    {
        m_CuttingTool.Live?.EnableAppliance(false);
        if (m_CuttingBoard != null)
            m_ItemPositionner.Live?.HideSingleItem(m_CuttingBoard);
        RemoveFruit();
    }

    void RemoveFruit()
    {
        if (m_CurrentFruit == null)
            return;
        UnregisterRecipeItem(m_CurrentFruit);
        Destroy(m_CurrentFruit.Owner);
        m_CurrentFruit = null;
    }

    protected override void OnCuttingBoardHidden()
    {
        base.OnCuttingBoardHidden();
        if (m_CurrentState != eCuttingIngredientState.CUTTABLE_GOING_OUT)
            return;
        ShowCutoutStepItems();
        OnRecipeItemDisplayed();
    }

    protected void OnRecipeItemDisplayed() => UpdateToNextState();

    protected void ShowCutoutStepItems()
    {
        LoadFruit();
        LoadCutoutTool();
        Prompt(CutOut);
    }

    protected void LoadFruit()
    {
        m_CurrentFruit = RecipeAssetsLoader.LoadAssetItem<CuttableFruit>(m_CurrentFruitId, COUTOUT_PATH);
        if (m_CurrentFruit == null || CustomSceneSetup?.CutoutIngredientAnchor is not { } place)
            return;
        m_CurrentFruit.Owner.Active = false;
        m_CurrentFruit.Owner.MoveUnder(Owner);
        m_CurrentFruit.Reset();
        RegisterRecipeItem(m_CurrentFruit, place, false);
        m_ItemPositionner.Live?.DisplaySingleItem(m_CurrentFruit, OnCutoutFruitDisplayed);
    }

    protected void OnCutoutFruitDisplayed() => InitializeMovementController();

    protected void LoadCutoutTool()
    {
        if (
            RecipeManager.Instance.GetRecipeItemFromCurrentStep(CUTTING_ITEM_TAG) is CutAndCutoutTool tool
            && CustomSceneSetup?.CutoutToolAnchor is { } place
        )
        {
            m_CutoutTool = tool;
            tool.Owner.Active = false;
            tool.Become(m_CurrentFruit?.Cutter ?? "");
            tool.TouchController?.IsActive = false; // until the fruit is there
            RegisterRecipeItem(tool, place);
            m_ItemPositionner.Live?.DisplaySingleItem(tool, m_CurrentFruit == null ? OnMovedBackToInitialAnchor : null); // without a slice it leaves
        }
        SendEvent(CUTOUT_STEP, null);
    }

    protected void InitializeMovementController()
    {
        if (m_CurrentFruit is not { CutoutAnchor: { } target })
            Log.Error("m_CurrentFruit is null.", Owner);
        else if (m_MovementController == null)
            Log.Error("m_MovementController is null.", Owner);
        else if (m_CutoutTool != null && CustomSceneSetup?.CutoutToolAnchor is { } rest)
        {
            m_MovementController.Init(target, rest);
            m_MovementController.RegisterObserver(this);
            m_MovementController.TouchController = m_CutoutTool.TouchController;
            m_MovementController.Reset();
        }
    }

    protected void OnDraggedToCutoutAnchor() => m_CurrentFruit.Live?.CutShape();

    protected void OnMovedBackToInitialAnchor() => m_DelayAfterCutoutTimer.Start(DELAY_AFTER_CUTOUT_DURATION);

    protected void HideCutoutStepItems()
    {
        if (m_ItemPositionner == null)
            return;
        if (m_CurrentFruit != null)
            m_ItemPositionner.HideSingleItem(m_CurrentFruit);
        if (m_CutoutTool != null)
            m_ItemPositionner.HideSingleItem(m_CutoutTool, OnCutoutToolHidden);
    }

    protected void OnCutoutToolHidden() => m_DelayBetweenStepsTimer.Start(DELAY_BETWEEN_STEPS_DURATION);
}

public class CutAndCutoutStepView : CutAndCutoutStepView<CutAndCutoutRecipeStep>;
