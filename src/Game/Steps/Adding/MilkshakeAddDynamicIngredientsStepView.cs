namespace Corvel.QZB;

/// <summary>
/// The tray stays open: another flavour takes the place of a scoop that waits. While one falls the next can be chosen, and waits beside the
/// jar.
/// </summary>
public class MilkshakeAddDynamicIngredientsStepView<T> : AddDynamicIngredientsStepView<T>
    where T : MilkshakeAddDynamicIngredientsRecipeStep
{
    public const string BLENDER_TAG = "Blender";

    public bool m_TrayItemsHandleMultipleTouch = true;
    IngredientObject? _droppedOverJar;

    static bool IsFalling(IngredientObject scoop) => scoop.CurrentState == IngredientObject.eIngredientObjectState.ADD_INGREDIENTS;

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
        else if (what == IngredientObject.eIngredientObjectEvent.ADD_INGREDIENTS_START)
            OfferNext();
        else if (what == IngredientObject.eIngredientObjectEvent.SEQUENCE_FINISHED)
            LetNextIn();
    }

    /// <summary>The other hand still carries one.</summary>
    protected override void OnFingerDown(Vector3 finger)
    {
        base.OnFingerDown(finger);
        if (m_SelectedIngredientObject is { IsDestroyed: false, IsUnderWay: true })
            m_TrayController?.TrayDataController?.RefuseAt(finger);
    }

    void OfferNext()
    {
        m_SelectedIngredientObject = null; // nobody can exchange it any more
        if (IsLastFalling)
        {
            HideTray();
            return;
        }
        if (m_RecipeStep!.RemoveUsedFromScrollData)
            m_TrayController?.TrayDataController?.LeaveOut([.. FlavoursInJar]);
        m_TrayController.Live?.SetTouchBlockerActive(false);
    }

    IEnumerable<string> FlavoursInJar =>
        m_RecipeStep!.AddedIngredientsForInstruction.Keys.Union(
            m_IngredientObjects.Where(IsFalling).Select(static scoop => scoop.IngredientType)
        );

    bool IsLastFalling =>
        !IsJarFree && m_RecipeStep!.WouldBeFullWith(FlavoursInJar.Count() - m_RecipeStep.AddedIngredientsForInstruction.Count);

    public override void OnItemTouchTap(ItemContainer container)
    {
        if (IsScoopTaken())
            return;
        SwapIceCream(container);
        base.OnItemTouchTap(container);
    }

    /// <summary>Also one of the same flavour: nobody would need the first one any more.</summary>
    public override bool OnItemTouchDrop(ItemContainer container)
    {
        if (IsScoopTaken())
            return false;
        if (m_SelectedIngredientObject is { IsDestroyed: false } scoop)
            TakeAway(scoop);
        return base.OnItemTouchDrop(container);
    }

    /// <summary>In a hand, or dropped over the jar and next to go in: it stays, and is what the tray shows as chosen.</summary>
    bool IsScoopTaken()
    {
        if (m_SelectedIngredientObject is not { IsDestroyed: false } scoop || !scoop.IsUnderWay && !ReferenceEquals(scoop, _droppedOverJar))
            return false;
        m_TrayController.Live?.HighlightChosen(scoop.IngredientType);
        return true;
    }

    protected void SwapIceCream(ItemContainer container)
    {
        if (m_SelectedIngredientObject is { IsDestroyed: false } scoop && scoop.IngredientType != container.ItemID)
            TakeAway(scoop);
    }

    void TakeAway(IngredientObject scoop)
    {
        TouchManager.Instance.CancelTouches(scoop.Owner);
        m_ItemPositionner.Live?.HideSingleItem(scoop);
        scoop.IsActive = false;
        RemoveItem(scoop.IngredientType, 1);
        m_SelectedIngredientObject = null;
    }

    // ---- one at a time ----

    bool IsJarFree => !m_IngredientObjects.Exists(IsFalling);

    protected override void OnIngredientDisplayed(IngredientObject thing)
    {
        base.OnIngredientDisplayed(thing);
        if (IsJarFree)
            LetNextIn();
        else
            thing.IsActive = false; // until the one before is in
    }

    protected override void GoIn(IngredientObject thing)
    {
        if (IsJarFree)
        {
            base.GoIn(thing);
            return;
        }
        _droppedOverJar = thing;
        HideNextButton();
    }

    /// <summary>Whoever went on would leave out what waits over the jar.</summary>
    public override void ShowNextButton()
    {
        if (_droppedOverJar is not { IsDestroyed: false })
            base.ShowNextButton();
    }

    /// <summary>What the child has let go over the jar too early need not be carried there again.</summary>
    void LetNextIn()
    {
        if (_droppedOverJar is not { IsDestroyed: false, ItemState: RecipeItem.eItemState.DISPLAYED } scoop)
            return;
        _droppedOverJar = null;
        if (ReferenceEquals(scoop, m_SelectedIngredientObject) && !scoop.IsUnderWay)
            scoop.GoIn();
    }

    protected override void ShowTray()
    {
        if (IsLastFalling)
            return;
        base.ShowTray();
        m_TrayController.Live?.SetTouchBlockerActive(m_SelectedIngredientObject is { IsDestroyed: false, IsUnderWay: true });
    }

    /// <summary>A scoop that only waits may still be swapped: its flavour stays in the tray.</summary>
    protected override void UpdateHiddenScrollDataItems() { }
}

public class MilkshakeAddDynamicIngredientsStepView : MilkshakeAddDynamicIngredientsStepView<MilkshakeAddDynamicIngredientsRecipeStep>;
