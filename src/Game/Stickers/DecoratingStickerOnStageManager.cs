/*
 * Puts decorations on the stage at a set size and takes away those dropped beside the dish.
 * DecoratingStickerOnStageManager decides a sticker's start size and its scale limits.
 * DecorationTouchBehaviour watches the sticker's TransformableController and, at the end of a
 * touch, compares the sticker's outline with that of the current step's item; it removes the
 * sticker through StickerOnStageManager.Instance.
 */
using Corvel.Extensions;
using Corvel.Gameplay.Stickers;
using Corvel.UI.Scrollers;
using Corvel.UI.Scrollers.Draggable;

namespace Corvel.QZB;

/// <summary>Decorations start at one size and stay within bounds.</summary>
public class DecoratingStickerOnStageManager : StickerOnStageManager
{
    public const float MINIMUM_SCALE = 0.5f;
    /// <summary>
    /// A field at -1 leaves that size to the item or to the base class.
    /// </summary>
    const float Unset = -1;
    public float m_StickerStartScale = Unset, m_StickerMaxScale = Unset;
    public float StickerStartScale { get => m_StickerStartScale; set => m_StickerStartScale = value; }
    public float StickerMaxScale { get => m_StickerMaxScale; set => m_StickerMaxScale = value; }

    /// <summary>
    /// A set start scale is the same on all three axes; otherwise the item's own world scale is
    /// taken.
    /// </summary>
    Vector3 StartScaleOf(ItemContainer item) => m_StickerStartScale == Unset ? item.Transform.WorldScale : new Vector3(m_StickerStartScale, m_StickerStartScale, m_StickerStartScale);

    public override DroppedItem? AddStickerDragged(ItemContainer itemContainer, string sheetName) =>
        AddSticker(itemContainer.ItemID ?? "", itemContainer.Transform.Position, itemContainer.Transform.Euler, StartScaleOf(itemContainer), null, false, sheetName);
    /// <summary>
    /// A tap has no drop place, so the position comes from SomewhereNearTapPosition and the turn is
    /// zero, where a dragged item keeps both of its own.
    /// </summary>
    public DroppedItem? AddStickerFromTap(ItemContainer itemContainer, string sheetName) => AddSticker(itemContainer.ItemID ?? "", SomewhereNearTapPosition(), default, StartScaleOf(itemContainer), null, false, sheetName);

    protected override void SetStickerRatios(TransformableController? controller, SceneObject stickerContainer)
    {
        base.SetStickerRatios(controller, stickerContainer);
        // Without a maximum the base's limits stand. Otherwise the minimum is the maximum less the
        // start scale, but at least 0.5: 2 and 1.2 give 0.8, while 2 and 1.8 give 0.2, raised to
        // 0.5. Without a start scale the controller's present minimum is used, raised likewise.
        if (controller is null || m_StickerMaxScale == Unset) return;
        (controller.MaxScaleRatio, controller.MinScaleRatio) = (m_StickerMaxScale, MathF.Max(MINIMUM_SCALE, m_StickerStartScale == Unset ? controller.MinScaleRatio : m_StickerMaxScale - m_StickerStartScale));
    }
    /// <summary>
    /// A set start scale must not be changed again by fitting to the anchor.
    /// </summary>
    protected override void ScaleContainerToAnchor(SceneObject stickerContainer) { if (m_StickerStartScale == Unset) base.ScaleContainerToAnchor(stickerContainer); }
}

/// <summary>A decoration that is let go beside the dish is gone.</summary>
public class DecorationTouchBehaviour : SubjectObserver
{
    public const string itemTag = "DecoratingObject";
    const float MovingMaskAlpha = 0.2f;

    [Authored] SoundClip? _sfxTouchEnd;
    PlayAnimationRandomly? _playAnimationRandomly;
    TransformableController? _transformableController;
    FlatPolygon? _stickerCollider, _decorationCollider;
    WorldSpaceMask? _worldSpaceMask;

    /// <summary>
    /// With either outline missing it counts as inside, so nothing is removed for want of a
    /// collider.
    /// </summary>
    public bool IsInsideDecorationArea => _decorationCollider == null || _stickerCollider == null || _decorationCollider!.IsCollidingWithPolygon(_stickerCollider!);

    protected override void OnStart()
    {
        base.OnStart();
        (_playAnimationRandomly, _stickerCollider, _worldSpaceMask) = (GetInChildren<PlayAnimationRandomly>(true), GetInChildren<FlatPolygon>(true), GetInChildren<WorldSpaceMask>(true));
        _transformableController = GetInParents<TransformableController>() ?? GetInChildren<TransformableController>(true);
        if (_transformableController != null) _transformableController!.RegisterObserver(this);
        // Looked up once, for the step that is current when the sticker starts.
        _decorationCollider = RecipeManager.Instance.GetRecipeItemFromCurrentStep(itemTag)?.DecorativeAnchor?.Get<FlatPolygon>();
    }
    protected override void OnDestroyed()
    {
        if (_transformableController != null) _transformableController!.UnregisterObserver(this);
        base.OnDestroyed();
    }

    public override void OnNotify(ISubject subject, object? argument)
    {
        base.OnNotify(subject, argument);
        if (subject is not TransformableController || argument is not TransformableTouchStates touch) return;
        // The animation is off from the first touch until OnLetGo turns it on again.
        if (touch == TransformableTouchStates.TouchStart && _playAnimationRandomly != null) _playAnimationRandomly!.Enabled = false;
        else if (touch == TransformableTouchStates.TouchMove && _worldSpaceMask != null) _worldSpaceMask!.SetAlpha(MovingMaskAlpha);
        else if (touch == TransformableTouchStates.TouchEnd) OnLetGo();
    }

    void OnLetGo()
    {
        Transform.LocalScale = Transform.LocalScale.WithZ(1);
        if (_playAnimationRandomly != null) _playAnimationRandomly!.Enabled = true;
        // One corner of either outline within the other is enough to stay; only a sticker that
        // stays makes the sound.
        if (!IsInsideDecorationArea) StickerOnStageManager.Instance?.RemoveSticker(Owner);
        else if (_sfxTouchEnd != null) AudioManager.Instance?.PlaySFX(_sfxTouchEnd);
    }
}
