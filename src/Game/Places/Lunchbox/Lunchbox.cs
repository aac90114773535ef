namespace Corvel.QZB;

/// <summary>The shelf with the kept lunchboxes.</summary>
public class LunchboxGalleryController : Component
{
    public List<Transform> m_SlotAnchors = [];
    public void Initialize(bool handleOverflow) { }
    public void RemoveItemByAddedIndex(int index) { }
}

/// <summary>The food in the open lunchbox. Without a photographed dish there is nothing to eat.</summary>
public class FoodConsumptionController : Component
{
    public SceneObject? Load(string recipe, LunchboxShape box) => null;
    public void EnableConsumption(Action completed) => completed();
}
