namespace Corvel.QZB;

/// <summary>The tray stays open: another flavour takes the place of a scoop that waits. Under way a scoop cannot be exchanged.</summary>
public class MilkshakeAddDynamicIngredientsStepView<T> : AddDynamicIngredientsStepView<T>
    where T : MilkshakeAddDynamicIngredientsRecipeStep
{
    public const string BLENDER_TAG = "Blender";

    public bool m_TrayItemsHandleMultipleTouch = true;
    int _flavoursLeftOut;

    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        LetTrayHandleSeveralFingers(m_TrayItemsHandleMultipleTouch);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        RecipeManager
            .Instance.GetRecipeItemFromCurrentStep(BLENDER_TAG)
            ?.Get<MilkshakeBlenderTransferController>()
            ?.AddIceCreamHint.Live?.ShowWhile(IsThingWaiting);
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (argument is not IngredientObject.eIngredientObjectEvent what)
            return;
        if (what is IngredientObject.eIngredientObjectEvent.DRAG_BEGAN or IngredientObject.eIngredientObjectEvent.DRAG_SUCCESSFUL)
            m_TrayController.Live?.SetTouchBlockerActive(true);
        else if (what == IngredientObject.eIngredientObjectEvent.DRAG_RELEASE_OUTSIDE_TARGET_ZONE)
            m_TrayController.Live?.SetTouchBlockerActive(false);
    }

    public override void OnItemTouchTap(ItemContainer container)
    {
        SwapIceCream(container);
        base.OnItemTouchTap(container);
    }

    /// <summary>Also one of the same flavour: nobody would need the first one any more.</summary>
    public override void OnItemTouchDrop(ItemContainer container)
    {
        if (m_SelectedIngredientObject is { IsDestroyed: false } scoop)
            TakeAway(scoop);
        base.OnItemTouchDrop(container);
    }

    protected void SwapIceCream(ItemContainer container)
    {
        if (m_SelectedIngredientObject is { IsDestroyed: false } scoop && scoop.IngredientType != container.ItemID)
            TakeAway(scoop);
    }

    void TakeAway(IngredientObject scoop)
    {
        TouchManager.Instance.CancelAllTouches();
        m_ItemPositionner.Live?.HideSingleItem(scoop);
        scoop.IsActive = false;
        RemoveItem(scoop.IngredientType, 1);
        m_SelectedIngredientObject = null;
    }

    protected override void ShowTray()
    {
        LeaveOutWhatIsInJar(); // as long as all stand where the child has seen them
        base.ShowTray();
        m_TrayController.Live?.SetTouchBlockerActive(m_SelectedIngredientObject is { IsDestroyed: false, IsUnderWay: true });
    }

    void LeaveOutWhatIsInJar()
    {
        var inJar = m_RecipeStep!.AddedIngredientsForInstruction.Keys;
        if (!m_RecipeStep.RemoveUsedFromScrollData || inJar.Count == _flavoursLeftOut)
            return;
        _flavoursLeftOut = inJar.Count;
        m_HiddenItems.Clear();
        m_HiddenItems.AddRange(inJar);
        base.UpdateHiddenScrollDataItems();
    }

    /// <summary>A scoop that only waits may still be swapped: its flavour stays in the tray.</summary>
    protected override void UpdateHiddenScrollDataItems() { }
}

public class MilkshakeAddDynamicIngredientsStepView : MilkshakeAddDynamicIngredientsStepView<MilkshakeAddDynamicIngredientsRecipeStep>;
