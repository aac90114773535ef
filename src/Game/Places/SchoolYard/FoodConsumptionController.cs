namespace Corvel.QZB;

/// <summary>The food in the open lunchbox. Without a photographed dish there is nothing to eat.</summary>
public class FoodConsumptionController : Component
{
    public SceneObject? Load(string recipe, LunchboxShape box) => null;
    public void EnableConsumption(Action completed) => completed();
}
