namespace Corvel.QZB;

/// <summary>Adds what the child chose for a dish while cooking it.</summary>
public class LunchBoxEatingObjectLoader : Component
{
    const string Plates = "AnchorItems/Plates/";
    const string PlateSelection = "PlateSelection";

    static readonly Dictionary<string, (string Step, string Folder, string? Place)[]> s_choices = new()
    {
        ["SANDWICH"] =
        [
            (PlateSelection, Plates, PlateSelection),
            ("CocktailPicksSelection", "AnchorItems/CocktailPicks/", "CocktailPicksSelection"),
        ],
        ["CUPCAKE"] = [(PlateSelection, Plates, PlateSelection)],
        ["SOUP"] = [("DynamicAdding", "SpecialIngredient/IngredientLayer/Soup/", null)],
        ["KEBABS"] =
        [
            (PlateSelection, Plates, PlateSelection),
            ("SkewerSelection", "AnchorItems/Skewers/", "SkewerSelectionTop"),
            ("SkewerSelection", "AnchorItems/Skewers/Flipped/", "SkewerSelectionBottom"),
        ],
        ["PIZZA"] = [(PlateSelection, Plates, "PizzaCircleSelection")],
        ["BURGER"] = [("BowSelection", "AnchorItems/BurgerBows", "BurgerBowSelection"), (PlateSelection, Plates, "BurgerPlateSelection")],
        ["SUSHI"] =
        [
            ("ChopsticksSelection", "AnchorItems/SushiChopsticks", "SushiChopsticksSelection"),
            ("PayoffStep", "AnchorItems/SushiTray", "SushiTray"),
        ],
        ["MILKSHAKE"] =
        [
            ("GlassSelection", "AnchorItems/Glasses", "MilkshakeGlass"),
            ("StrawSelection", "AnchorItems/Straws", "MilkshakeStraw"),
        ],
        ["CAKE"] = [(PlateSelection, Plates, PlateSelection)],
        ["CAKECHRISTMAS"] = [(PlateSelection, Plates, PlateSelection)],
        ["CAKEEASTER"] = [(PlateSelection, Plates, PlateSelection)],
        ["CAKEHALLOWEEN"] = [(PlateSelection, Plates, PlateSelection)],
        ["CAKEVALENTINE"] = [(PlateSelection, Plates, PlateSelection)],
        ["COOKIE"] = [(PlateSelection, Plates, "CookiePlateSelection")],
    };

    public Transform? FoodAnchor { get; set; }

    public void LoadAssetsFor(string recipe)
    {
        string name = recipe.ToUpperInvariant();
        if (FoodAnchor is not { } anchor || !s_choices.TryGetValue(name, out var choices))
            return;
        foreach (var (step, folder, place) in choices)
            LoadObject(name, step, folder, anchor, place);
    }

    public static void LoadObject(string recipe, string step, string folder, Transform anchor, string? place)
    {
        var parent = place is null ? anchor : anchor.Owner.Child(place)?.Transform ?? anchor;
        foreach (string item in RecipeManager.GetItemsFromStep(recipe, step))
            if (RecipeAssetsLoader.LoadAssetItem<SceneObject>(item, folder) is { } made)
                AnchorToParent(parent, made.Transform);
    }

    public static void AnchorToParent(Transform parent, Transform child)
    {
        child.Owner.MoveUnder(parent.Owner);
        child.LocalPosition = Vector3.Zero;
        child.LocalScale = Vector3.One;
        child.LocalRotation = Quaternion.Identity;
    }
}
