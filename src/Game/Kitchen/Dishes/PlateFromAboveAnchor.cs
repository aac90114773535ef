namespace Corvel.QZB;

/// <summary>Belongs to a dish that is seen from above, and so is its plate.</summary>
public class PlateFromAboveAnchor : RecipeItemAnchor
{
    protected override void PlaceItem(SceneObject? item)
    {
        base.PlaceItem(item);
        if (item?.Get<CorvelSprite>() is { CurrentSprite: { } picture } plate)
            plate.SwitchSprite(picture.Replace("Flat", "Top", StringComparison.Ordinal));
        ShowShadowFromAbove(item?.Child("Ground"), new Vector3(8, -14, 0.2f), 0.93f);
        ShowShadowFromAbove(item?.Child("Contact"), new Vector3(5, -8, -0.2f), 0.7f);
    }

    static void ShowShadowFromAbove(SceneObject? shadow, Vector3 place, float size)
    {
        if (shadow?.Get<CorvelSprite>() is not { } picture)
            return;
        picture.SwitchSprite("ShadowTop");
        shadow.Transform.LocalPosition = place;
        shadow.Transform.LocalScale = new Vector3(size, size, 1);
    }
}
