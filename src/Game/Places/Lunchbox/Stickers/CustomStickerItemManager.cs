/*
 * Decides what becomes of a sticker taken from the tray. A tap places it if the item may be used
 * and the stage can add it; a drop must also lie on the lid and outside the deletion area, or the
 * sticker glides home. OnPlaced then limits its size, plays the sound and shows the hint for the
 * first one. m_IsItemDragged lets StickerGameManager hear of a drag's start only once.
 * LunchBoxStickerStepView supplies the lid's outline and stops the hint when it leaves.
 */
using Corvel.Extensions;
using Corvel.Gameplay.Stickers;

namespace Corvel.QZB;

/// <summary>Brings the stickers of the tray onto the lid. The first one shows that it can be turned and sized.</summary>
public class CustomStickerItemManager : ItemManager
{
    public const float STICKER_SCALE = 1.25f;
    public const float HINT_ROTATION_DURATION = 2;
    public const float HINT_SCALE_DURATION = 2;
    public const float HINT_ROTATIONAL_DEGREES = 15;
    public static readonly Vector3 HINT_MAX_SCALE_SIZE = new(1.15f, 1.15f, 1);
    public static readonly Vector3 HINT_MIN_SCALE_SIZE = new(0.85f, 0.85f, 1);
    const string Sheet = StickerOnStageManager.DefaultSheetName;

    /// <summary>
    /// Null until LunchBoxStickerStepView starts; until then IsInsideCollider answers false and
    /// drops go home.
    /// </summary>
    [NotAuthored]
    public FlatPolygon? m_LunchBoxShapeCollider;

    public SoundClip? m_StickerAddSFX;
    bool m_IsItemDragged;
    TweenSequence? _hintSequence;

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        _hintSequence?.Kill();
    }

    /// <summary>
    /// More than a question: for an item that is not owned it starts the gift sequence on the
    /// sticker view. Without a rewards service all but recipes and empty ids may be placed.
    /// </summary>
    public bool CanPlaceSticker(string? itemID)
    {
        if (string.IsNullOrEmpty(itemID) || GenericFunctions.IsRecipe(itemID))
            return false;
        if (CoreServices.Get<IRewardsService>()?.IsItemOwned(itemID) ?? true)
            return true;
        if (FlowManager.Instance.CurrentView is LunchBoxStickerStepView view)
            view.PlayGiftSelectedSequence(itemID);
        return false;
    }

    /// <summary>Its size in the tray counts: of what only touches the lid hardly anything would be seen there.</summary>
    public bool IsInsideCollider(ItemContainer item)
    {
        if (m_LunchBoxShapeCollider == null || item.GetInChildren<FlatPolygon>() is not { } outline)
            return false;
        // A dragged item may have taken on its size on the lid, so scale one is set just for the
        // test and put back right after.
        var inHand = item.Transform.LocalScale;
        item.Transform.LocalScale = Vector3.One;
        bool isInside = m_LunchBoxShapeCollider.IsCollidingWithPolygon(outline);
        item.Transform.LocalScale = inHand;
        return isInside;
    }

    protected override void OnItemTouchTap(ItemContainer container)
    {
        if (!CanPlaceSticker(container.ItemID))
            return;
        base.OnItemTouchTap(container);
        if (CustomStickerOnStageManager.Instance is { } stage && stage.CanAddStickers(Sheet))
        {
            var sticker = stage.AddStickerFromTap(container, Sheet);
            if (sticker?.GetInChildren<CorvelSprite>() is { } picture)
                Moves.Appear(picture.Owner);
            OnPlaced(sticker);
        }
        StickerGameManager.Instance?.EndStickerTap(container.Owner, container.CurrentTouchedPosition);
        m_IsItemDragged = false;
    }

    protected override void OnItemTouchDrop(ItemContainer container)
    {
        if (!CanPlaceSticker(container.ItemID))
            return;
        base.OnItemTouchDrop(container);
        var game = StickerGameManager.Instance;
        // Without a game manager there is no deletion area to heed: null != true holds, and the
        // sticker may be placed.
        if (
            IsInsideCollider(container)
            && game?.IsInDeletionArea(container.CurrentTouchedPosition) != true
            && CustomStickerOnStageManager.Instance is { } stage
            && stage.CanAddStickers(Sheet)
        )
        {
            var sticker = stage.AddStickerDragged(container, Sheet);
            Moves.MeltLook(container.Owner, container.GetInChildren<CorvelSprite>()); // what reaches beyond the lid melts away
            OnPlaced(sticker);
        }
        else
            DraggableItemContainer.GlideHome(container);
        game?.EndStickerDrag(container.Owner, container.CurrentTouchedPosition);
        m_IsItemDragged = false;
    }

    protected override void OnItemTouchCancel(ItemContainer container)
    {
        base.OnItemTouchCancel(container);
        if (m_IsItemDragged)
            StickerGameManager.Instance?.EndStickerTap(container.Owner, container.CurrentTouchedPosition);
        m_IsItemDragged = false;
    }

    protected override void OnItemTouchDrag(ItemContainer container)
    {
        // CanPlaceSticker is not asked here, as it could start the gift sequence while the item is
        // still being pulled. Ownership is looked at on the drop.
        if (string.IsNullOrEmpty(container.ItemID) || GenericFunctions.IsRecipe(container.ItemID))
            return;
        base.OnItemTouchDrag(container);
        // Sized once per pull; if SizeOnLid gives null, the next drag event asks again.
        if (
            container is DraggableItemContainer { HasTakenOnSize: false } pulled
            && CustomStickerOnStageManager.Instance?.SizeOnLid(container.ItemID) is { } size
        )
            pulled.TakeOnSize(size);
        if (!m_IsItemDragged)
            StickerGameManager.Instance?.BeginStickerDrag();
        m_IsItemDragged = true;
    }

    void OnPlaced(DroppedItem? sticker)
    {
        if (sticker is null)
            return;
        SetMaxScaleTransformableComponent(sticker.Owner);
        AudioManager.Instance?.PlaySFX(m_StickerAddSFX);
        if (!RecipeManager.m_StickerHintHasPlayed)
            StickerPlacementHint(sticker.Owner);
    }

    public static void SetMaxScaleTransformableComponent(SceneObject sticker) =>
        sticker.Get<TransformableController>()?.MaxScaleRatio = STICKER_SCALE;

    // ---- the first one ----

    public void StickerPlacementHint(SceneObject sticker)
    {
        // The flag is static, so while it stays true no other sticker or manager shows the hint
        // again.
        RecipeManager.m_StickerHintHasPlayed = true;
        PlayStickerHint(sticker.Transform);
    }

    void PlayStickerHint(Transform sticker)
    {
        // Taken before any tween runs, since the last step scales back to it.
        var size = sticker.LocalScale;
        var hint = Tweens.Sequence(sticker);
        // Each step takes its part of the duration: 2 * 0.25, 2 * 0.5 and 2 * 0.25 give 0.5, 1 and
        // 0.5. The scaling is appended after the turning, so the whole hint lasts 4.
        foreach (
            var (degrees, part) in ((float, float)[])[(HINT_ROTATIONAL_DEGREES, 0.25f), (-2 * HINT_ROTATIONAL_DEGREES, 0.5f), (0, 0.25f)]
        )
            hint.Append(Tweens.TurnLocally(sticker, new Vector3(0, 0, degrees), HINT_ROTATION_DURATION * part).Ease(Ease.InOutQuad));
        foreach (var (scale, part) in ((Vector3, float)[])[(HINT_MAX_SCALE_SIZE, 0.25f), (HINT_MIN_SCALE_SIZE, 0.5f), (size, 0.25f)])
            hint.Append(Tweens.Scale(sticker, scale, HINT_SCALE_DURATION * part).Ease(Ease.InOutQuad));
        _hintSequence = hint;
        Log.Info("Sticker hint on " + sticker.Owner.Name);
    }

    public void StopStickerHint()
    {
        // Does nothing when no hint is running, so the step may call it at either exit.
        _hintSequence?.Kill(true);
        _hintSequence = null;
    }
}
