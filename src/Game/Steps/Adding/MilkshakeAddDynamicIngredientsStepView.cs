namespace Corvel.QZB;

/// <summary>
/// The tray stays open: another flavour takes the place of a scoop that waits. While one falls the next can be chosen, and waits beside the
/// jar.
/// </summary>
public class MilkshakeAddDynamicIngredientsStepView<T> : AddDynamicIngredientsStepView<T>
    where T : MilkshakeAddDynamicIngredientsRecipeStep
{
    public const string BLENDER_TAG = "Blender";

    static readonly Vector3 s_besideOther = new(140, -70, -2);

    public bool m_TrayItemsHandleMultipleTouch = true;

    /// <summary>What the child has let go there while another scoop falls.</summary>
    readonly List<IngredientObject> _overJar = [];

    static bool IsGoingIn(IngredientObject scoop) =>
        scoop.CurrentState
            is IngredientObject.eIngredientObjectState.MOVE_TO_CONTAINER_ANCHOR
                or IngredientObject.eIngredientObjectState.ADD_INGREDIENTS;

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
        if (subject is not IngredientObject scoop || argument is not IngredientObject.eIngredientObjectEvent what)
            return;
        if (what is IngredientObject.eIngredientObjectEvent.DRAG_BEGAN or IngredientObject.eIngredientObjectEvent.DRAG_SUCCESSFUL)
            m_TrayController.Live?.SetTouchBlockerActive(true);
        else if (what == IngredientObject.eIngredientObjectEvent.DRAG_RELEASE_OUTSIDE_TARGET_ZONE)
            m_TrayController.Live?.SetTouchBlockerActive(false);
        else if (what == IngredientObject.eIngredientObjectEvent.ADD_INGREDIENTS_START)
            OfferNext(scoop);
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

    void OfferNext(IngredientObject before)
    {
        if (ReferenceEquals(before, m_SelectedIngredientObject))
            m_SelectedIngredientObject = null; // nobody can exchange it any more
        if (HasEnoughScoops)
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
            m_IngredientObjects.Where(IsGoingIn).Concat(_overJar).Select(static scoop => scoop.IngredientType)
        );

    bool HasEnoughScoops => m_RecipeStep!.WouldBeFullWith(FlavoursInJar.Count() - m_RecipeStep.AddedIngredientsForInstruction.Count);

    public override void OnItemTouchTap(ItemContainer container)
    {
        if (HasEnoughScoops || IsScoopTaken())
            return;
        SwapIceCream(container);
        base.OnItemTouchTap(container);
    }

    /// <summary>Also one of the same flavour: nobody would need the first one any more.</summary>
    public override bool OnItemTouchDrop(ItemContainer container)
    {
        if (HasEnoughScoops || IsScoopTaken())
            return false;
        if (m_SelectedIngredientObject is { IsDestroyed: false } scoop)
            TakeAway(scoop);
        return base.OnItemTouchDrop(container);
    }

    /// <summary>In a hand or on its way into the jar: it stays, and is what the tray shows as chosen.</summary>
    bool IsScoopTaken()
    {
        if (m_SelectedIngredientObject is not { IsDestroyed: false, IsUnderWay: true } scoop)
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

    bool IsJarFree => !m_IngredientObjects.Exists(IsGoingIn);

    protected override void OnItemGeneration(IngredientObject thing)
    {
        base.OnItemGeneration(thing);
        thing.m_DisplayPosition += _overJar.Count * s_besideOther;
        m_ItemPositionner.Live?.DisplaySingleItem(thing);
    }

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
        _overJar.Add(thing);
        HideNextButton();
        OfferNext(thing);
    }

    /// <summary>Whoever went on would leave out what waits over the jar.</summary>
    public override void ShowNextButton()
    {
        if (_overJar.Count == 0)
            base.ShowNextButton();
    }

    /// <summary>What the child has let go over the jar too early need not be carried there again.</summary>
    void LetNextIn()
    {
        if (_overJar is not [{ ItemState: RecipeItem.eItemState.DISPLAYED } scoop, ..])
            return;
        _overJar.RemoveAt(0);
        scoop.GoIn();
        m_SelectedIngredientObject.Live?.IsActive = false; // one beside the jar has to wait again
    }

    protected override void ShowTray()
    {
        if (HasEnoughScoops)
            return;
        base.ShowTray();
        m_TrayController.Live?.SetTouchBlockerActive(m_SelectedIngredientObject is { IsDestroyed: false, IsUnderWay: true });
    }

    /// <summary>A scoop that only waits may still be swapped: its flavour stays in the tray.</summary>
    protected override void UpdateHiddenScrollDataItems() { }
}

public class MilkshakeAddDynamicIngredientsStepView : MilkshakeAddDynamicIngredientsStepView<MilkshakeAddDynamicIngredientsRecipeStep>;
