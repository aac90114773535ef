/*
 * Gives new stickers a common start scale and limits how far they can be resized, using two values
 * that the step view hands over when the step starts. Dragged and tapped items both reach
 * AddSticker with the size from StartScaleOf. A value of -1 switches its part off: the item's own
 * size is then used, or the base class's limits stay.
 */
using Corvel.Gameplay.Stickers;

namespace Corvel.QZB;

/// <summary>Decorations start at one size and stay within bounds.</summary>
public class DecoratingStickerOnStageManager : StickerOnStageManager
{
    public const float MINIMUM_SCALE = 0.5f;
    const float Unset = -1;
    public float m_StickerStartScale = Unset;
    public float m_StickerMaxScale = Unset;
    public float StickerStartScale
    {
        get => m_StickerStartScale;
        set => m_StickerStartScale = value;
    }
    public float StickerMaxScale
    {
        get => m_StickerMaxScale;
        set => m_StickerMaxScale = value;
    }

    Vector3 StartScaleOf(ItemContainer item) =>
        m_StickerStartScale == Unset
            ? item.Transform.WorldScale
            : new Vector3(m_StickerStartScale, m_StickerStartScale, m_StickerStartScale);

    public override DroppedItem? AddStickerDragged(ItemContainer itemContainer, string sheetName) =>
        AddSticker(
            itemContainer.ItemID ?? "",
            itemContainer.Transform.Position,
            itemContainer.Transform.Euler,
            StartScaleOf(itemContainer),
            null,
            false,
            sheetName
        );

    public DroppedItem? AddStickerFromTap(ItemContainer itemContainer, string sheetName) =>
        AddSticker(itemContainer.ItemID ?? "", SomewhereNearTapPosition(), default, StartScaleOf(itemContainer), null, false, sheetName);

    public override void RemoveSticker(SceneObject sticker)
    {
        // The picture is left while the sticker still exists, hence before the base removal. A
        // sticker already doomed is passed over, so removing it twice leaves no second picture.
        if (GetStickerComponent(sticker) is { Owner.IsDoomed: false } component)
            LeavePicture(component.Owner, Owner);
        base.RemoveSticker(sticker);
    }

    public override void SetStickerRatios(TransformableController? controller, SceneObject stickerContainer)
    {
        base.SetStickerRatios(controller, stickerContainer);
        if (controller is null || m_StickerMaxScale == Unset)
            return;
        controller.MaxScaleRatio = m_StickerMaxScale;
        // With a maximum of 1.5 and a start of 0.8 the lower limit is 0.7; with a start of 1.2 the
        // difference of 0.3 is raised to 0.5.
        controller.MinScaleRatio = MathF.Max(
            MINIMUM_SCALE,
            m_StickerStartScale == Unset ? controller.MinScaleRatio : m_StickerMaxScale - m_StickerStartScale
        );
    }

    public override void ScaleContainerToAnchor(SceneObject stickerContainer)
    {
        // Fitting the container to the anchor would override the start scale.
        if (m_StickerStartScale == Unset)
            base.ScaleContainerToAnchor(stickerContainer);
    }
}
