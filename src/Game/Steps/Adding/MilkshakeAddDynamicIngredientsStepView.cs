namespace Corvel.QZB;

/// <summary>The tray stays open: while a scoop waits another flavour takes its place, while it falls the next ones are chosen.</summary>
public class MilkshakeAddDynamicIngredientsStepView<T> : AddDynamicIngredientsStepView<T>
    where T : MilkshakeAddDynamicIngredientsRecipeStep
{
    public const string BLENDER_TAG = "Blender";

    public bool m_TrayItemsHandleMultipleTouch = true;
    int _flavoursLeftOut;
    bool _isUnderWay;

    /// <summary>All that were let go over the jar meanwhile; of those that were only tapped the last one.</summary>
    readonly List<(string Flavour, bool GoesIn)> _next = [];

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
            _isUnderWay = true;
        else if (what == IngredientObject.eIngredientObjectEvent.DRAG_RELEASE_OUTSIDE_TARGET_ZONE)
            _isUnderWay = false;
    }

    public override void OnItemTouchTap(ItemContainer container)
    {
        if (IsKeptForLater(container, false))
            return;
        SwapIceCream(container);
        base.OnItemTouchTap(container);
    }

    public override void OnItemTouchDrop(ItemContainer container)
    {
        if (IsKeptForLater(container, IsOverBowl(container)))
            return;
        SwapIceCream(container);
        base.OnItemTouchDrop(container);
    }

    bool IsKeptForLater(ItemContainer container, bool goesIn)
    {
        if (!_isUnderWay && !GoesIn || container.ItemID is not { } flavour)
            return false;
        _next.RemoveAll(next => !next.GoesIn || next.Flavour == flavour);
        _next.Add((flavour, goesIn));
        return true;
    }

    protected void SwapIceCream(ItemContainer container)
    {
        if (m_SelectedIngredientObject is not { IsDestroyed: false } scoop || scoop.IngredientType == container.ItemID)
            return;
        TouchManager.Instance.CancelAllTouches();
        m_ItemPositionner.Live?.HideSingleItem(scoop);
        scoop.IsActive = false;
        RemoveItem(scoop.IngredientType, 1);
        m_SelectedIngredientObject = null;
    }

    protected override void ShowTray()
    {
        base.ShowTray();
        _isUnderWay = false;
        var inJar = m_RecipeStep!.AddedIngredientsForInstruction.Keys;
        if (m_RecipeStep.RemoveUsedFromScrollData && inJar.Count != _flavoursLeftOut)
        {
            _flavoursLeftOut = inJar.Count;
            m_HiddenItems.Clear();
            m_HiddenItems.AddRange(inJar);
            base.UpdateHiddenScrollDataItems();
        }
        _next.RemoveAll(next => m_HiddenItems.Contains(next.Flavour));
        if (_next.Count == 0)
            return;
        var (flavour, goesIn) = _next[0];
        _next.RemoveAt(0);
        Choose(flavour, goesIn);
    }

    /// <summary>A scoop that only waits may still be swapped: its flavour stays in the tray.</summary>
    protected override void UpdateHiddenScrollDataItems() { }
}

public class MilkshakeAddDynamicIngredientsStepView : MilkshakeAddDynamicIngredientsStepView<MilkshakeAddDynamicIngredientsRecipeStep>;
