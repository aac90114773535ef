namespace Corvel.QZB;

/// <summary>One template serves many foods: pictures below it that have no name yet are called after the food and their own object, "Carrot" and "Cut1".</summary>
public class FoodPictures : Component, IChecked
{
    [Authored]
    string _food = "";

    IEnumerable<CorvelSprite> Nameless() =>
        _food.Length == 0 ? [] : GetAllInChildren<CorvelSprite>(true).Where(s => string.IsNullOrEmpty(s.CurrentSprite));

    string NameOf(CorvelSprite sprite) => _food + sprite.Owner.Name;

    protected override void OnWake()
    {
        foreach (var sprite in Nameless().ToArray())
        {
            _ = sprite.IsUsingOriginalMaterial; // finds out that it has a material of its own, and keeps it
            sprite.CurrentSprite = NameOf(sprite);
        }
    }

    public IEnumerable<string> FindFaults() => Nameless().SelectMany(s => s.AtlasData?.FindFaults([NameOf(s)]) ?? []);
}
