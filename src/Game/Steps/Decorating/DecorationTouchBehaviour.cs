/*
 * Tells the sticker touch handling whether a decoration lies on the dish, by testing its shape
 * against the outline on the dish's decorative anchor. The outline is looked up once at start; if
 * either shape is missing, the decoration counts as inside.
 */
using Corvel.Extensions;
using Corvel.Gameplay.Stickers;

namespace Corvel.QZB;

/// <summary>A decoration on a dish.</summary>
public class DecorationTouchBehaviour : StickerTouch
{
    public const string itemTag = "DecoratingObject";
    FlatPolygon? _decorationCollider;

    public bool IsInsideDecorationArea =>
        _decorationCollider == null || StickerCollider == null || _decorationCollider.IsCollidingWithPolygon(StickerCollider);
    protected override bool IsInside => IsInsideDecorationArea;

    protected override void OnStart()
    {
        base.OnStart();
        _decorationCollider = RecipeManager.Instance.GetRecipeItemFromCurrentStep(itemTag)?.DecorativeAnchor?.Get<FlatPolygon>();
    }
}
