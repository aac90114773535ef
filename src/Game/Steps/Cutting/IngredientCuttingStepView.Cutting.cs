using Corvel.QZB.Inputs;

namespace Corvel.QZB;

public partial class IngredientCuttingStepView<T>
{
    // ---- the knife ----

    /// <summary>A hasty child takes the next thing while the menu still opens; it is asked once.</summary>
    protected void FindKnife()
    {
        if (IsAskingForTool)
            return;
        var knives = m_RecipeStep!.Appliances;
        if (knives.Count > 1)
            LoadApplianceMenu();
        else
            InitAppliance(knives.Count == 0 ? null : LoadApplianceTool(knives[0]));
    }

    protected override void InitAppliance(ApplianceTool? appliance)
    {
        m_CurrentApplianceTool = appliance;
        if (appliance is CuttingTool knife)
        {
            TakeKnife(knife);
            InitializeApplianceToolSelectionButton(knife);
            ShowApplianceSelectionButton();
        }
        BakingPausePanelController.Instance.Show();
        UpdateToNextState();
    }

    protected override void ReplaceAppliance(ApplianceTool? appliance)
    {
        base.ReplaceAppliance(appliance);
        if (appliance is not CuttingTool knife)
            return;
        m_CuttingTool.Live?.UnregisterObserver(this);
        TakeKnife(knife);
        StartCuttingSequence();
    }

    void TakeKnife(CuttingTool knife)
    {
        knife.TakePlaceOf(m_CuttingTool, (Setup?.m_ToolAnchor ?? Transform).Owner);
        m_CuttingTool = knife;
    }

    protected virtual void StartCuttingSequence()
    {
        if (m_CuttingSequence == null)
            return;
        SendEvent(StepEvents.Slicing, m_CurrentIngredient);
        BringKnife(m_CuttingSequence);
    }

    protected void BringKnife(SlicingSequence cuttable)
    {
        if (m_CuttingTool == null)
        {
            UpdateToNextState(); // nothing to cut with: the thing goes into the dish as it is
            return;
        }
        m_CuttingTool.Owner.Active = true;
        m_CuttingTool.RegisterObserver(this);
        cuttable.RegisterObserver(this);
        cuttable.SetTool(m_CuttingTool);
        cuttable.CurrentSliceSection?.Reset();
        Prompt(Slice);
    }

    /// <summary>During a cut it hangs on the cut's beginning, and would go with the food.</summary>
    void TakeKnifeFromCuttable()
    {
        m_CuttingSequence!.LetGo();
        if (m_CuttingTool is not { IsDestroyed: false } knife || !knife.Transform.IsUnder(m_CuttingSequence.Transform))
            return;
        Tweens.Kill(knife.Transform);
        knife.Owner.MoveUnder((Setup?.m_ToolAnchor ?? Transform).Owner);
    }

    protected virtual void MoveToolBackToAnchor()
    {
        if (m_CuttingTool == null || Setup?.m_ToolAnchor is not { } place)
        {
            UpdateToNextState();
            return;
        }
        var knife = m_CuttingTool.Transform;
        m_CurrentAnimation = Moves.Glide(
            knife.Owner,
            place.Position,
            place.Euler,
            knife.LocalScale,
            WAITING_TIME_AFTER_CUTTING,
            OnToolBackToAnchor
        );
    }

    protected virtual void OnToolBackToAnchor(SceneObject knife)
    {
        m_CurrentAnimation = null;
        knife.MoveUnder(Setup!.m_ToolAnchor!.Owner);
        UpdateToNextState();
    }

    // ---- into the dish ----

    protected virtual void CuttablesGoingOut()
    {
        PausePrompt();
        m_CuttingTool.Live?.EnableAppliance(false);
        HideApplianceSelectionButton();
        if (Drops)
            m_ItemPositionner.Live?.DisplaySingleItem(m_Bowl!);
        if (m_CuttingBoard != null)
            m_ItemPositionner.Live?.HideSingleItem(m_CuttingBoard);
    }

    protected virtual void OnBowlDisplayed() => UpdateToNextState();

    protected virtual void OnCuttingBoardHidden()
    {
        RemoveCuttable();
        if (!Drops)
            UpdateToNextState();
    }

    protected virtual void DropIngredientIntoBowl()
    {
        Destroy(m_DroppableIngredient.Live?.Owner);
        AddIngredient();
        SendEvent("FRUIT_DROPPED", null);
        m_DroppableIngredient = LoadDroppable(m_CurrentIngredient);
        if (m_DroppableIngredient is not { } pieces)
        {
            OnDropCompleted();
            return;
        }
        var dish = m_Bowl!.Transform;
        var contents = m_Bowl.BowlContentController;
        pieces.Owner.MoveUnder(Owner);
        pieces.Transform.Position = (contents?.CurrentBowlContent?.Transform ?? dish).Position with
        {
            Y = ScreenEdges.Top,
            Z = dish.Position.Z,
        };
        pieces.Init(contents?.GetBottomPosition() ?? dish.Position, contents?.GetBowlMinWidth() ?? 0, null);
        (pieces as FallingPieces)?.Become(contents?.PicturesOf(m_CurrentIngredient) ?? [], dish.LocalScale.X);
        pieces.RegisterObserver(this);
        pieces.StartDropping();
    }

    protected virtual void OnDropCompleted()
    {
        m_DroppableIngredient.Live?.UnregisterObserver(this);
        if (MaxIngredientReached())
            OnStepFinish();
        else
            UpdateToNextState();
    }

    protected virtual void TransitionToCutting()
    {
        HideNextButton();
        CloseTrayForCutting();
        RemoveCuttable();
        HideBowl();
        if (m_CuttingBoard != null)
            m_ItemPositionner.Live?.DisplaySingleItem(m_CuttingBoard);
    }

    // ---- what counts ----

    protected virtual void AddIngredient()
    {
        RecipeManager.Instance.AddIngredientToRecipe(m_CurrentIngredient, 1, BakingEnums.eIngredientUnit.UNIT, false);
        m_Bowl.Live?.AddIngredient(m_CurrentIngredient, 1, false);
        m_RecipeStep!.AddIngredientsForStep(m_CurrentIngredient, 1, BakingEnums.eIngredientUnit.UNIT);
        if (m_RecipeStep.AddIngredientsToStep)
            AddItem(m_CurrentIngredient, 1);
    }

    protected virtual bool MaxIngredientReached()
    {
        int cut = m_RecipeStep!.AddedIngredients.Values.Sum(static added => (int)added.Quantity);
        return m_RecipeStep.MaxNbIngredientsToAdd != -1 && cut >= m_RecipeStep.MaxNbIngredientsToAdd;
    }

    protected override void Reset()
    {
        base.Reset();
        RemoveIngredientsFromBowl();
        RemoveIngredientsFromRecipe();
    }

    protected virtual void RemoveIngredientsFromRecipe() => m_RecipeStep?.AddedIngredients.Clear();

    protected virtual void RemoveIngredientsFromBowl()
    {
        if (m_Bowl == null)
            m_Bowl = FindBowl();
        if (m_Bowl != null && m_RecipeStep is not null)
            foreach (var (type, added) in m_RecipeStep.AddedIngredients)
                m_Bowl.AddIngredient(type, -added.Quantity, false);
    }

    // ---- fingers off ----

    protected void EnableInputs(bool enabled)
    {
        if (enabled)
            BakingPausePanelController.Instance.Show();
        else
            BakingPausePanelController.Instance.Hide();
        _lock.IsOn = !enabled;
    }
}
