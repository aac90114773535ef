namespace Corvel.QZB;

/// <summary>The chosen bread also dresses the slice that comes on top later.</summary>
public class BreadAddToAnchorStepView<T> : AddToAnchorsStepView<T>
    where T : BreadAddToAnchorRecipeStep
{
    const string AddedToAnchor = StepEvents.AddedToAnchor;
    const string Bread = "Bread";

    /// <summary>What goes on it is made elsewhere; the bread lies here meanwhile.</summary>
    protected override void OnStepViewLoaded(Dictionary<string, object?>? parameters)
    {
        base.OnStepViewLoaded(parameters);
        Dish?.StaysBehind = true;
    }

    protected override void LoadAndPlaceItem(ItemContainer container, RecipeItemAnchor? anchor)
    {
        string item = container.ItemID ?? "";
        if (!SatisfiesFirstTimeUserExperienceSpecialOrderRequest(item))
        {
            SendEvent(ADD_ITEM_DENIED_EVENT_NAME, null);
            return;
        }
        base.LoadAndPlaceItem(container, anchor);
        if (Dish is not Sandwich sandwich || !item.Contains(Bread, StringComparison.Ordinal))
            return;
        sandwich.SetBreadSprites(item);
        SendEvent(AddedToAnchor, item);
    }
}

public class BreadAddToAnchorStepView : BreadAddToAnchorStepView<BreadAddToAnchorRecipeStep>;
