namespace Corvel.QZB;

/// <summary>What is chosen goes to the dish in two forms, each with places of its own.</summary>
public class KebabAddToAnchorsStepView<T> : AddToAnchorsStepView<T>
    where T : KebabAddToAnchorsRecipeStep
{
    protected readonly List<RecipeItemAnchor> m_SecondSetOfAnchors = [];
    protected int m_CurrentAnchorIdFromSecondSet;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_SecondSetOfAnchors.Clear();
    }

    protected override void FindAnchors()
    {
        base.FindAnchors();
        FindAnchors(m_RecipeStep!.SecondAnchorType, m_SecondSetOfAnchors);
    }

    protected override void AddToAllAnchors(ItemContainer container)
    {
        base.AddToAllAnchors(container);
        foreach (var anchor in m_SecondSetOfAnchors)
            LoadAndPlaceItemOnSecondAnchor(container, anchor);
    }

    public override void OnItemTouchTap(ItemContainer container)
    {
        base.OnItemTouchTap(container);
        if (!m_RecipeStep!.UseSameItemForAllAnchors)
            LoadAndPlaceItemOnSecondAnchor(container, FindAvailableAnchorFromSecondSet());
    }

    /// <summary>Wherever on the board it is dropped, both places get theirs.</summary>
    protected override bool CheckAndSetOverAnchor(ItemContainer container)
    {
        if (Dish is not { } board || DishPlace.SeenBounds(board.Owner) is not { } seen)
            return false;
        if (!DropZones.IsNear(seen, container.Transform.Position))
            return false;
        OnItemTouchTap(container);
        m_Anchors[0].Land(container.Owner); // the one that was in the hand
        return true;
    }

    protected void LoadAndPlaceItemOnSecondAnchor(ItemContainer container, RecipeItemAnchor? anchor) =>
        PlaceItem(container.ItemID ?? "", anchor, LoadSecondItem);

    protected object? LoadSecondItem(string itemName) => LoadItem(itemName, m_RecipeStep!.SecondItemPrefabPath);

    protected RecipeItemAnchor? FindAvailableAnchorFromSecondSet() =>
        FindAvailableAnchor(m_SecondSetOfAnchors, ref m_CurrentAnchorIdFromSecondSet);

    protected override void Reset()
    {
        base.Reset();
        if (m_RecipeStep is not { RemoveAnchorItemOnReset: true })
            return;
        foreach (var anchor in m_SecondSetOfAnchors)
            anchor.Live?.Clear();
    }
}

public class KebabAddToAnchorsStepView : KebabAddToAnchorsStepView<KebabAddToAnchorsRecipeStep>;
