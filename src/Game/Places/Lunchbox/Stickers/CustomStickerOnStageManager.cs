/*
 * Puts stickers on the lid of the lunchbox and takes them off again. A tap or a drag first stores
 * the tray container it came from, and AddSticker then uses that container's sound while it fits
 * out what the base class has made: size, touch links, masks, and a place in the box's
 * StickerLayer. TakeOver does the linking for stickers that the layer already holds. The layer is
 * reached through m_LunchboxManager, so that has to be set before stickers are added or taken
 * over.
 */
using Corvel.Gameplay.Stickers;

namespace Corvel.QZB;

/// <summary>The lid as a place for stickers: they are cut to its outline and ride with the box.</summary>
public class CustomStickerOnStageManager : StickerOnStageManager
{
    /// <summary>
    /// SizeOnLid multiplies by the same X: a layer at world scale 2 and a picture at 0.5 give 2 ×
    /// 0.875 × 0.5 = 0.875.
    /// </summary>
    public static readonly Vector3 TRANSFORMABLE_CONTROLLER_STARTING_SCALE = new(0.875f, 0.875f, 1);

    static CustomStickerOnStageManager? m_Instance;

    [NotAuthored]
    public LunchboxManager? m_LunchboxManager;

    /// <summary>
    /// Must be set before AddSticker runs, which takes the sound from it and clears it once the
    /// sticker is on.
    /// </summary>
    ItemContainer? m_CurrentItemContainer;

    /// <summary>
    /// Found on first use and kept; as long as none is found, each read searches the scene again.
    /// </summary>
    public static new CustomStickerOnStageManager? Instance =>
        m_Instance != null ? m_Instance : m_Instance = SceneObject.FindFirst<CustomStickerOnStageManager>();
    StickerLayer? Layer => m_LunchboxManager?.StickerLayer;

    /// <summary>The scale in the world that the picture of a new sticker has on the lid.</summary>
    public float? SizeOnLid(string stickerId) =>
        Layer is { } layer && ScrollItemAssetManager.Instance.TemplateOf(stickerId)?.GetInChildren<CorvelSprite>(true) is { } picture
            ? layer.Transform.WorldScale.X * TRANSFORMABLE_CONTROLLER_STARTING_SCALE.X * picture.Transform.WorldScale.X
            : null;

    public DroppedItem? AddStickerFromTap(ItemContainer itemContainer, string sheetName)
    {
        m_CurrentItemContainer = itemContainer;
        return AddStickerFromTap(itemContainer.ItemID ?? "", sheetName);
    }

    public override DroppedItem? AddStickerDragged(ItemContainer itemContainer, string sheetName)
    {
        m_CurrentItemContainer = itemContainer;
        return base.AddStickerDragged(itemContainer, sheetName);
    }

    public override DroppedItem? AddSticker(
        string stickerId,
        Vector3 position,
        Vector3 rotation,
        Vector3 scale,
        Dictionary<string, string>? parameters,
        bool isLoading,
        string sheetName
    )
    {
        if (base.AddSticker(stickerId, position, rotation, scale, parameters, isLoading, sheetName) is not { Owner: var sticker } added)
            return null;
        // The scale passed in goes only to the base; on the lid the sticker starts at this fixed
        // size.
        sticker.Transform.LocalScale = TRANSFORMABLE_CONTROLLER_STARTING_SCALE;
        SetStickerRatios(sticker.GetInChildren<TransformableController>(), sticker); // a pinch goes on from this size
        if (sticker.GetInChildren<StickerTouchBehaviour>() is { } touch && m_CurrentItemContainer?.SfxTouchEnded is { } sound)
            touch.SFXTouchEnd = sound;
        Connect(sticker);
        // Painters that have a mask already are left out, so none gets a second one.
        foreach (var painter in sticker.GetAllInChildren<MeshPainter>())
            if (painter.Get<WorldSpaceMask>() is null)
                painter.Owner.Add<WorldSpaceMask>();
        Layer?.AddSticker(sticker, StickerTouch.OutsideAlpha);
        m_CurrentItemContainer = null;
        return added;
    }

    void Connect(SceneObject sticker)
    {
        if (sticker.GetInChildren<StickerTouchBehaviour>() is { } touch)
            (touch.m_LunchboxManager, touch.CustomStickerItemManager) = (m_LunchboxManager, Get<CustomStickerItemManager>());
    }

    /// <summary>What was stuck on before the child came back to this step can be moved again, and slides onto a lid of another shape.</summary>
    public void TakeOver()
    {
        // The array is a snapshot, so the layer's own list may change during the loop. Largest
        // local Z comes first.
        foreach (var sticker in (Layer?.Stickers ?? []).Where(s => s != null).OrderByDescending(s => s.Transform.LocalPosition.Z).ToArray())
        {
            AddExistingSticker(sticker.Get<DroppedItem>()?.ItemId ?? "", sticker, DefaultSheetName);
            // Has to come before SlideOntoLid, which finds the lid through m_LunchboxManager and
            // does nothing without it.
            Connect(sticker);
            sticker.GetInChildren<StickerTouchBehaviour>()?.SlideOntoLid();
        }
        ReorderStickerDepth(DefaultSheetName);
    }

    public override void RemoveSticker(SceneObject sticker)
    {
        if (GetStickerComponent(sticker) is { Owner.IsDoomed: false } component)
        {
            // Done while the sticker still belongs to the layer; one that is already doomed leaves
            // no picture.
            if (m_LunchboxManager != null)
                LeavePicture(component.Owner, m_LunchboxManager.Owner);
            Layer?.RemoveSticker(component.Owner);
        }
        base.RemoveSticker(sticker);
    }
}
