using Timer = Corvel.Utilities.Timer;

namespace Corvel.QZB;

/// <summary>After each cut a slice of the fruit comes back, and the child presses a shape out of it.</summary>
public class CutAndCutoutStepView<T> : DynamicIngredientCuttingStepView<T>
    where T : CutAndCutoutRecipeStep
{
    public const float DELAY_AFTER_CUTOUT_DURATION = 0.5f;
    public const float DELAY_BETWEEN_STEPS_DURATION = 0.1f;
    const string CutOut = "CUT_OUT";
    const float AsideTime = 0.35f;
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
        if (!IsDone)
            base.OnStateChanged(previousState);
        else
            OnStepFinish();
    }

    /// <summary>The middle slice stays on the board. The cutter comes to where the knife lay.</summary>
    protected override void CuttablesGoingOut()
    {
        if (m_Bowl == null || m_CuttingSequence == null)
        {
            base.CuttablesGoingOut();
            return;
        }
        AddIngredient();
        m_Bowl.Get<CutFruits>()?.Show(m_RecipeStep!.AddedIngredients.Count - 1);
        HideApplianceSelectionButton();
        HideCuttingStepItems();
        ShowCutoutStepItems();
        Moves.Leave(m_CuttingSequence.Owner, false);
        OnRecipeItemDisplayed();
    }

    protected override void TransitionToCutting()
    {
        base.TransitionToCutting();
        if (m_CuttingTool is not { IsDestroyed: false, Owner: { Active: false } knife })
            return;
        knife.Active = true;
        Moves.Appear(knife);
    }

    // ---- the slice and its cutter ----

    protected void HideCuttingStepItems()
    {
        if (m_CuttingTool is { IsDestroyed: false } knife)
        {
            knife.EnableAppliance(false);
            Moves.PutAway(knife.Owner);
        }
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
        m_CurrentFruit.Owner.MoveUnder(Owner);
        m_CurrentFruit.Reset();
        RegisterRecipeItem(m_CurrentFruit, place, false);
        LayInto(m_CuttingSequence!.Owner, m_CurrentFruit, place.Position.Z);
        m_ItemPositionner.Live?.DisplaySingleItem(m_CurrentFruit, OnCutoutFruitDisplayed);
        if (m_CurrentFruit.m_Sprite is { } picture)
            Moves.Appear(picture.Owner);
    }

    /// <summary>As high as the fruit that it was cut from.</summary>
    static void LayInto(SceneObject food, CuttableFruit slice, float depth)
    {
        slice.Transform.Position = food.Transform.Position.WithZ(depth);
        slice.Transform.LocalScale = Vector3.One;
        float size = (DishPlace.SeenBounds(food)?.Size.Y ?? 0) / MathF.Max(1, slice.m_Sprite?.Get<Renderer>()?.Bounds.Size.Y ?? 0);
        slice.Transform.LocalScale = new Vector3(size, size, 1);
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
            if (tool.TouchController is { } touch)
                touch.IsActive = false; // until the fruit is there
            RegisterRecipeItem(tool, place, false);
            m_ItemPositionner.Live?.DisplaySingleItem(tool);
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
        if (m_CutoutTool != null)
            m_ItemPositionner.HideSingleItem(m_CutoutTool, TryPutFruitAside() ? null : OnCutoutToolHidden);
    }

    /// <summary>It lies in sight, beside the earlier ones, until there is a plate.</summary>
    bool TryPutFruitAside()
    {
        if (m_CurrentFruit is not { IsDestroyed: false, m_Sprite: { } look } fruit)
            return false;
        int earlier = m_RecipeStep!.AddedIngredients.Count - 1;
        if (m_Bowl?.Get<CutFruits>() is not { } row || row.PlaceOf(earlier) is not { } place)
        {
            m_ItemPositionner!.HideSingleItem(fruit);
            return false;
        }
        UnregisterRecipeItem(fruit);
        row.Show(earlier + 1);
        float size = (place.Get<Renderer>()?.Bounds.Size.X ?? 0) / MathF.Max(1, look.Get<Renderer>()?.Bounds.Size.X ?? 1);
        place.Owner.Active = false;
        var (now, from) = (fruit.Transform.LocalScale, fruit.Transform.Position);
        Tweens.Scale(fruit.Transform, new Vector3(now.X * size, now.Y * size, now.Z), AsideTime).With(fruit);
        Tweens
            .Value(0f, 1f, AsideTime, share => fruit.Transform.Position = Vector3.Lerp(from, place.Transform.Position, share), fruit) // others make room
            .Ease(Ease.InOutQuad)
            .Done(() =>
            {
                place.Live?.Owner.Active = true;
                RemoveFruit();
                OnCutoutToolHidden();
            });
        return true;
    }

    protected override void RemoveIngredientsFromBowl()
    {
        base.RemoveIngredientsFromBowl();
        m_Bowl?.Get<CutFruits>()?.Show(int.MaxValue);
    }

    protected void OnCutoutToolHidden()
    {
        if (IsDone)
            UpdateToNextState(); // nothing comes back that could need room
        else
            m_DelayBetweenStepsTimer.Start(DELAY_BETWEEN_STEPS_DURATION);
    }
}

public class CutAndCutoutStepView : CutAndCutoutStepView<CutAndCutoutRecipeStep>;
