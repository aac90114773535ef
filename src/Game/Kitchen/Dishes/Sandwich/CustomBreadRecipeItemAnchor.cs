namespace Corvel.QZB;

/// <summary>Holds a bread where it is.</summary>
public class CustomBreadRecipeItemAnchor : RecipeItemAnchor
{
    protected override void PlaceItem(SceneObject? item)
    {
        if (item is null)
            return;
        item.MoveUnder(Owner);
        item.Transform.LocalRotation = Quaternion.Identity;
        item.Transform.LocalScale = Vector3.One;
    }
}
