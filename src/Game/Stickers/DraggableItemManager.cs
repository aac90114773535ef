/*
 * Turns taps and drags on the tray's items into stickers on the default sheet. A tap or a drop
 * asks the stage whether there is room, then adds the sticker or calls OnSceneFull. A drag is also
 * reported to StickerGameManager, which hides and shows the panels; IsItemDragged marks a drag
 * that has been reported and is not over.
 */
namespace Corvel.Gameplay.Stickers;

/// <summary>A tray whose things become stickers.</summary>
public class DraggableItemManager : ItemManager
{
    const string Sheet = StickerOnStageManager.DefaultSheetName;
    public bool IsItemDragged;

    /// <summary>What was taken did not become a sticker.</summary>
    protected virtual void OnSceneFull() { }

    protected override void OnItemTouchTap(ItemContainer container)
    {
        if (StickerOnStageManager.Instance is { } stage && stage.CanAddStickers(Sheet))
            stage.AddStickerFromTap(container.ItemID ?? "", Sheet);
        else
            OnSceneFull();
        StickerGameManager.Instance?.EndStickerTap(container.Owner, container.CurrentTouchedPosition);
        IsItemDragged = false;
    }

    protected override void OnItemTouchDrag(ItemContainer container)
    {
        if (StickerGameManager.Instance is not { } game)
            return;
        // Drag calls can come repeatedly, so only the first one hides the panels and raises
        // StickerDragStarted.
        if (!IsItemDragged)
            game.BeginStickerDrag();
        IsItemDragged = true;
        game.StickerDrag(container.Owner, container.CurrentTouchedPosition);
    }

    /// <summary>A drag that was taken from the child is over too.</summary>
    protected override void OnItemTouchCancel(ItemContainer container)
    {
        base.OnItemTouchCancel(container);
        // Shows the panels again without EndStickerDrag, so nothing is deleted and
        // StickerDragEnded is not raised.
        if (IsItemDragged)
            StickerGameManager.Instance?.EndStickerTap(container.Owner, container.CurrentTouchedPosition);
        IsItemDragged = false;
    }

    protected override void OnItemTouchDrop(ItemContainer container)
    {
        var game = StickerGameManager.Instance;
        // The && binds first: a drop on the bin, no stage, or a full sheet ends in OnSceneFull.
        // Without a game manager the bin is not asked.
        if (
            game is not null && game.IsInDeletionArea(container.CurrentTouchedPosition)
            || StickerOnStageManager.Instance is not { } stage
            || !stage.CanAddStickers(Sheet)
        )
            OnSceneFull();
        else
            stage.AddStickerDragged(container, Sheet);
        game?.EndStickerDrag(container.Owner, container.CurrentTouchedPosition);
        IsItemDragged = false;
    }
}
