namespace Corvel.QZB;

/// <summary>Offers what was cut, in that order, and behind it what is always there.</summary>
public class KebabScrollData : LockedScrollData
{
    public const string CUTTABLE_STEP_ID = "Cutting";
    public List<ScrollDataItem> m_StaticDataItems = [];

    public override void FeedComponentList()
    {
        base.FeedComponentList();
        if (
            RecipeManager.Instance.Recipe?.GetRecipeStep(CUTTABLE_STEP_ID)
            is not IngredientCuttingRecipeStep { AddedIngredients: { Count: > 0 } cut }
        )
            return;
        for (int i = ComponentList.Count - 1; i >= 0; i--)
        {
            var item = ComponentList[i];
            if (m_StaticDataItems.Contains(item) || cut.ContainsKey(item.ItemID))
                continue;
            Destroy(item.ToBeDisplayed);
            Destroy(item.Owner);
            ComponentList.RemoveAt(i);
        }
        int place = 0;
        foreach (string id in cut.Keys)
        {
            if (GetScrollDataItemItemByItemID(id) is not { } item)
                continue;
            ComponentList.Remove(item);
            ComponentList.Insert(place++, item);
        }
    }
}
