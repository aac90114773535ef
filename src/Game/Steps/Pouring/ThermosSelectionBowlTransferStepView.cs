namespace Corvel.QZB;

/// <summary>The child chooses a thermos first; only then can the pot be poured into it.</summary>
public class ThermosSelectionBowlTransferStepView<T> : BowlTransferStepView<T>, IBakingTrayListener
    where T : ThermosSelectionBowlTransferRecipeStep
{
    public const string BLENDER_BOWL_TAG = "BowlFrom";
    const string Thermos = "SideSoupCup";

    protected RecipeItem? m_TransferItem;
    protected HintAnimation? m_HintAnimation;
    string _itemID = "";

    static ThermosBowl? Cup => RecipeManager.Instance.BowlsInRecipe?.GetValueOrDefault(Thermos) as ThermosBowl;

    protected override void OnStepStarted()
    {
        m_TransferItem = RecipeManager.Instance.GetRecipeItemFromCurrentStep(BLENDER_BOWL_TAG);
        base.OnStepStarted();
        OfferTray();
        SetJarAsks(false);
        ActivateCollider(false);
        m_HintAnimation = (m_TransferItem as Bowl)?.BowlTransferController?.m_HintAnimation;
        TurnOnHintAnimation(false);
    }

    public virtual void OnItemTouchTap(ItemContainer container) => SelectItem(container);

    public virtual void OnItemTouchDrag(ItemContainer container) { }

    public virtual void OnItemTouchDrop(ItemContainer container) => SelectItem(container);

    void SelectItem(ItemContainer container)
    {
        if (container.ItemID is not { Length: > 0 } thermos)
            return;
        if (m_TrayController?.TrayDataController is { } data)
            data.HighlightItem(thermos);
        if (thermos != _itemID && Cup is { } cup)
        {
            cup.SwitchSprite(thermos);
            Moves.Arrive(cup.Owner);
        }
        ClearAddedItems();
        _itemID = thermos;
        TurnOnHintAnimation(true);
        ActivateCollider(true);
        SetJarAsks(true);
    }

    /// <summary>What cannot be taken yet asks for nothing.</summary>
    void SetJarAsks(bool asks)
    {
        if (m_TransferItem == null)
            return;
        var reminder = InactivityManager.Instance;
        reminder.StopAllInactivityObjects();
        reminder.RemoveInactivityObject(m_TransferItem.Owner);
        if (!asks)
        {
            m_TransferItem.Get<InactivityObject>()?.StopAnimation(); // the jar has begun on its own
            return;
        }
        reminder.AddInactivityObject(m_TransferItem.Owner);
        reminder.StartInactivityObject();
    }

    void ActivateCollider(bool active)
    {
        if (m_TransferItem != null && m_TransferItem.Get<Collider>() is { } touched)
            touched.Enabled = active;
    }

    void TurnOnHintAnimation(bool active)
    {
        if (m_HintAnimation == null)
            return;
        if (active)
            m_HintAnimation.StartAnimation();
        else
            m_HintAnimation.StopAnimation();
    }

    protected override void HandleBowlTransferEvent(BowlTransferController.eBowlObjectEvent bowlTransferEvent)
    {
        base.HandleBowlTransferEvent(bowlTransferEvent);
        if (bowlTransferEvent == BowlTransferController.eBowlObjectEvent.READY_TO_POUR && m_TrayController != null)
            m_TrayController.CloseTray();
    }

    protected override void Reset()
    {
        base.Reset();
        Cup?.Reset();
    }

    protected override void OnTransferOver()
    {
        if (_itemID.Length > 0)
            AddItem(_itemID, 1);
        base.OnTransferOver();
    }
}

public class ThermosSelectionBowlTransferStepView : ThermosSelectionBowlTransferStepView<ThermosSelectionBowlTransferRecipeStep>;
