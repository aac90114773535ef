/*
 * Runs the step in which stickers are put on the lunch box lid. Starting it connects the tray, the
 * stage and the box: the item manager gets the outline that decides drops, the stage gets the box
 * and the place for tapped stickers. From then on the stage reports stickers added and removed,
 * and telemetry follows those reports. Finishing and going back both stop the hint and end in
 * LeaveStickers, which takes back the stage events, touch and clipping.
 */
using Corvel.Gameplay.Stickers;

namespace Corvel.QZB;

/// <summary>Stickers for the lid, and then the box is photographed.</summary>
public class LunchBoxStickerStepView<T> : LunchBoxCustomizationStepView<T>
    where T : LunchBoxCustomizationRecipeStep
{
    public CustomStickerOnStageManager? m_StickerOnStageManager;
    public CustomStickerItemManager? m_StickerItemManager;
    public SoundClip? m_StickerRemovedSFX;

    public CustomStickerItemManager? CustomStickerItemManager => m_StickerItemManager;

    /// <summary>
    /// False, since a tap may place nothing; items are counted when the stage reports a sticker
    /// added or removed.
    /// </summary>
    public override bool IsTelemetryHandledByTap() => false;

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        if (Strip is { } strip)
        {
            strip.DetectButtonsInItemContainer = false;
            if (m_StickerItemManager != null)
                strip.RegisterObserver(m_StickerItemManager);
        }
        m_TrayController?.OpenTray(true);
        // Until this is set the item manager finds no drop to be inside the lid.
        m_StickerItemManager.Live?.m_LunchBoxShapeCollider = m_LunchBoxManager?.ShapeLayer?.StickerCollider;
        if (m_StickerOnStageManager is { } stage)
        {
            stage.OnStickerAdded += OnStickerAdded;
            stage.OnStickerRemoved += OnStickerRemoved;
            stage.m_LunchboxManager = m_LunchBoxManager;
            stage.StickerOnStageFromTapPosition = m_LunchBoxManager?.CurrentShape?.StickerOnTapPosition;
            stage.TakeOver();
            stage.EnableAllStickersTouch();
        }
        m_LunchBoxManager?.StickerLayer?.ChangeStickerClippingAlpha(StickerTouch.OutsideAlpha);
        OfferNext();
        StickerGameManager.Instance?.DeleteButton?.ButtonFiredResponse += RemoveLastSticker;
    }

    /// <summary>A tap on the bin takes back what was stuck on last.</summary>
    void RemoveLastSticker()
    {
        // Stickers are listed in the order they were added, and destroyed ones may still be there
        // as null: of A, B, null it is B that goes.
        if (m_StickerOnStageManager == null || m_LunchBoxManager?.StickerLayer?.Stickers.LastOrDefault(s => s != null) is not { } last)
            return;
        StickerOnStageManager.TakeFromHand(last);
        m_StickerOnStageManager.RemoveSticker(last);
    }

    /// <summary>It sticks where it was let go, or its manager lets it go home.</summary>
    public override bool OnItemTouchDrop(ItemContainer item)
    {
        OnItemTouchTap(item);
        return true;
    }

    void OnStickerAdded(string itemID) => AddItemsForTelemetry(itemID, true);

    void OnStickerRemoved(string itemID)
    {
        RemoveItemForTelemetry(itemID);
        AudioManager.Instance?.PlaySFX(m_StickerRemovedSFX);
    }

    protected override void OnStepFinish()
    {
        m_StickerItemManager.Live?.StopStickerHint(); // else the photograph shows it askew
        base.OnStepFinish();
        LeaveStickers();
    }

    protected override void OnPreviousStep()
    {
        m_StickerItemManager.Live?.StopStickerHint();
        base.OnPreviousStep();
        LeaveStickers();
    }

    /// <summary>Only this step moves them.</summary>
    void LeaveStickers()
    {
        // Takes off the two stage handlers from OnStepStarted; left on, they would count each
        // sticker twice after a second visit.
        if (m_StickerOnStageManager is { } stage)
        {
            stage.OnStickerAdded -= OnStickerAdded;
            stage.OnStickerRemoved -= OnStickerRemoved;
            stage.DisableAllStickersTouch();
        }
        m_LunchBoxManager?.StickerLayer?.ChangeStickerClippingAlpha(0);
    }
}

public class LunchBoxStickerStepView : LunchBoxStickerStepView<LunchBoxStickerRecipeStep>;
