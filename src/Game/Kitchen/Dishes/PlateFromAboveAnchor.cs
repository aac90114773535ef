namespace Corvel.QZB;

/// <summary>Belongs to a dish that is seen from above, and so is its plate.</summary>
public class PlateFromAboveAnchor : RecipeItemAnchor
{
    protected override void Hold(SceneObject item)
    {
        base.Hold(item);
        if (item.Get<CorvelSprite>() is { CurrentSprite: { } picture } plate)
            plate.SwitchSprite(picture.Replace("Flat", "Top", StringComparison.Ordinal));
        if (item.Child("Ground") is not { } ground || ground.Get<CorvelSprite>() is not { } shadow)
            return;
        shadow.SwitchSprite("ShadowTop");
        ground.Transform.LocalPosition = new Vector3(8, -14, 0.2f);
        ground.Transform.LocalScale = new Vector3(0.87f, 0.87f, 1);
    }
}
