namespace Corvel.QZB;

public class LunchBoxBackgroundStepView<T> : LunchBoxCustomizationStepView<T>
    where T : LunchBoxCustomizationRecipeStep
{
    protected override bool IsLidIdle => true;

    public override void OnViewOpened()
    {
        base.OnViewOpened();
        ReadOwnedAhead(BackgroundLayer.BACKGROUND_PATH);
    }

    protected override void OnStepStarted()
    {
        base.OnStepStarted();
        m_TrayController?.OpenTray(true);
        FrameChosen(m_LunchBoxManager?.BackgroundLayer?.BackgroundName);
        OfferNext();
    }

    public override void OnItemTouchTap(ItemContainer item)
    {
        base.OnItemTouchTap(item);
        if (IsOwned(item))
            m_LunchBoxManager?.BackgroundLayer?.SwitchBackground(item.ItemID ?? "");
        else
            PlayGiftSelectedSequence(item.ItemID ?? "");
    }
}

public class LunchBoxBackgroundStepView : LunchBoxBackgroundStepView<LunchBoxBackgroundRecipeStep>;
