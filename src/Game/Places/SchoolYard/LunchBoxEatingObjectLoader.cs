namespace Corvel.QZB;

/// <summary>Lays onto a soup what the child dropped into it. Other dishes are eaten as they were photographed.</summary>
public class LunchBoxEatingObjectLoader : Component
{
    const string Toppings = "SpecialIngredient/IngredientLayer/Soup/";
    const string ToppingStep = "DynamicAdding";

    public Transform? FoodAnchor { get; set; }

    public void LoadAssetsFor(string recipe)
    {
        if (FoodAnchor is not { } anchor)
            return;
        foreach (string item in RecipeManager.GetItemsFromStep(recipe.ToUpperInvariant(), ToppingStep))
            if (RecipeAssetsLoader.LoadAssetItem<SceneObject>(item, Toppings) is { } made)
                AnchorToParent(anchor, made.Transform);
    }

    public static void AnchorToParent(Transform parent, Transform child)
    {
        child.Owner.MoveUnder(parent.Owner);
        child.LocalPosition = Vector3.Zero;
        child.LocalScale = Vector3.One;
        child.LocalRotation = Quaternion.Identity;
    }
}
