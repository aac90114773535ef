/*
 * Lets one thing after another be cut with the same knife. CreateCuttableIngredient loads a
 * cuttable and puts it on the board, then OnIngredientCreated finds a knife for the first one or
 * brings the present knife to the next. The view observes the current tool, so that the button for
 * exchanging it is locked during a stroke.
 */
namespace Corvel.QZB;

/// <summary>The tray stays open while the child cuts: another thing takes the place of the one on the board at once.</summary>
public class DynamicIngredientCuttingStepView<T> : IngredientCuttingStepView<T>
    where T : DynamicIngredientCuttingRecipeStep
{
    public BoxShape? m_ApplianceToolButtonCollider;

    /// <summary>The knife comes with the first thing.</summary>
    protected bool m_FirstIngredientCut => m_CuttingTool != null;

    protected override bool LeavesTimeForPromotion => true;

    public override void OnNotify(ISubject subject, object? argument)
    {
        // Notices from other subjects must not touch the button; a tool that is no CuttingTool
        // leaves it as it is.
        if (ReferenceEquals(subject, m_CurrentApplianceTool))
            (subject as CuttingTool)?.LockExchange(m_ApplianceToolButtonCollider, argument);
        base.OnNotify(subject, argument);
    }

    protected override void LoadStep()
    {
        base.LoadStep();
        if (m_TrayController is CenteredTrayController centered)
            centered.m_SnapToChallengeItem = true;
    }

    /// <summary>
    /// A bowl found by the base class wins. The dish's own bowl is used only if the pieces will
    /// drop, and otherwise there is none.
    /// </summary>
    protected override Bowl? FindBowl() =>
        base.FindBowl() is { } bowl ? bowl
        : m_RecipeStep is { WillDrop: true } ? LoadBowlFromDessert()
        : null;

    Bowl? LoadBowlFromDessert()
    {
        if (DishOfStep is not { } dish || dish.Get<Bowl>() is not { } bowl)
            return null;
        bowl.ItemID = dish.ItemID; // so it stays on screen for the steps that use the dish
        return bowl;
    }

    protected override void AddItem(string item, float quantity)
    {
        if (m_RecipeStep is not { } step)
            return;
        // Saved under the nickname of this step, by name only; the quantity goes to the step
        // below.
        if (step.SaveItems)
            RecipeManager.Instance.AddToSaveItemList(item, step.StepNickName);
        step.AddItem(item, quantity);
        m_ItemsForTelemetry.Add(item);
    }

    protected override void ReplaceAppliance(ApplianceTool? appliance)
    {
        // Has to come before the base call: afterwards the field may hold the new tool, and the
        // old one would keep this view as its observer.
        m_CurrentApplianceTool.Live?.UnregisterObserver(this);
        base.ReplaceAppliance(appliance);
        m_CurrentApplianceTool.Live?.RegisterObserver(this);
    }

    public override void OnItemTouchTap(ItemContainer container)
    {
        // Sent ahead of the base call, so listeners hear of the item before the tap takes effect.
        SendEvent(ADD_ITEM_EVENT_NAME, container.ItemID);
        base.OnItemTouchTap(container);
    }

    protected override void UpdateToNextState()
    {
        base.UpdateToNextState();
        // The tray closes here only when the knife is about to move to its anchor, and not if
        // m_HideTrayOnCuttableSelected is set.
        if (m_CurrentState != eCuttingIngredientState.MOVE_TOOL_TO_ANCHOR || m_TrayController == null || m_HideTrayOnCuttableSelected)
            return;
        HideApplianceSelectionButton();
        m_TrayController.CloseTray();
    }

    protected override void CreateCuttableIngredient(string ingredient)
    {
        // If nothing could be loaded, no event is sent and the current ingredient stays.
        if (LoadCuttableIngredient(ingredient) is not { } cuttable)
            return;
        // With a knife at hand the state goes straight to cutting; for the first thing it is left
        // alone, as the knife has yet to come.
        if (m_FirstIngredientCut)
            m_CurrentState = eCuttingIngredientState.CUTTING;
        m_CurrentIngredient = ingredient;
        SendEvent(IngredientSelected, ingredient);
        PutOnBoard(cuttable);
        OnIngredientCreated();
        Moves.Arrive(cuttable.Owner, givesWay: false); // the knife is already on its way to where it lies
    }

    protected override void OnIngredientCreated()
    {
        HideNextButton(); // whoever went on now would leave it out
        CloseTrayForCutting();
        // By now m_CuttingSequence must be set, since BringKnife gets it without a check for null.
        if (m_FirstIngredientCut)
            BringKnife(m_CuttingSequence!);
        else
            FindKnife();
    }
}

public class DynamicIngredientCuttingStepView : DynamicIngredientCuttingStepView<DynamicIngredientCuttingRecipeStep>;
