/*
 * Puts a choice of thermos before the pour. The tray opens at the start while the source's
 * collider is off; a tap or a drop leads to SelectItem, which gives the recipe's single cup the
 * chosen look, sets it down and turns the collider on. From then on the base class runs the pour.
 * The tray closes when the bowl is ready to pour, and the chosen thermos is recorded when the
 * transfer is over.
 */
namespace Corvel.QZB;

/// <summary>The child chooses a thermos first; until then there is nothing to pour into.</summary>
public class ThermosSelectionBowlTransferStepView<T> : BowlTransferStepView<T>, IBakingTrayListener, IKnowsWay
    where T : ThermosSelectionBowlTransferRecipeStep
{
    public const string BLENDER_BOWL_TAG = "BowlFrom";
    public const string CHOOSE = "Choose";
    const string Thermos = "SideSoupCup";

    /// <summary>A hand brings a thermos from the tray to here.</summary>
    [Authored]
    Transform? _choice;

    protected RecipeItem? m_TransferItem;
    /// <summary>
    /// Empty means that nothing is chosen yet; the hint, the refusal and the recording at the end
    /// all go by it.
    /// </summary>
    string _itemID = "";

    static ThermosBowl? Cup => RecipeManager.Instance.BowlsInRecipe?.GetValueOrDefault(Thermos) as ThermosBowl;

    protected override void LoadStep()
    {
        m_RegisterBowlToAsRecipeItem = false; // it comes when it is chosen
        base.LoadStep();
        m_RecipeStep?.CurrentPromptKey = CHOOSE;
    }

    protected override void OnStepStarted()
    {
        // Must come before ActivateCollider, which does nothing without this item.
        m_TransferItem = RecipeManager.Instance.GetRecipeItemFromCurrentStep(BLENDER_BOWL_TAG);
        base.OnStepStarted();
        m_TrayController.Live?.OpenTray(true); // a hand of its own calls
        ActivateCollider(false);
    }

    // ---- the choice ----

    public virtual void OnItemTouchTap(ItemContainer container) => SelectItem(container);

    public virtual void OnItemTouchDrag(ItemContainer container) { }

    public SceneObject? MakeForHand(string item)
    {
        if (Cup is not { } cup || CustomSceneSetup?.m_BowlToAnchor is not { } place)
            return null;
        // The hand carries a copy, so the real cup stays as it is. The copy is switched on because
        // Reset leaves the cup inactive.
        var thermos = Copy(cup);
        thermos.Owner.Active = true;
        thermos.SwitchSprite(item);
        thermos.Transform.LocalScale = place.LocalScale;
        return thermos.Owner;
    }

    public virtual bool OnItemTouchDrop(ItemContainer container)
    {
        // Selecting comes first, so that the cup already has its look and place when it lands. A
        // drop is turned down only when the recipe has no cup.
        SelectItem(container);
        if (Cup is not { } cup)
            return false;
        Moves.Land(cup.Owner, container.Owner);
        return true;
    }

    void SelectItem(ItemContainer container)
    {
        if (container.ItemID is not { Length: > 0 } thermos)
            return;
        m_TrayController?.TrayDataController?.HighlightItem(thermos);
        // The first choice sets the look and puts the cup down. Another thermos later drops the
        // old look first and leaves the cup in place; the same one again changes nothing on the
        // cup.
        if (thermos != _itemID && Cup is { } cup)
        {
            if (_itemID.Length > 0)
                cup.LeaveLook();
            cup.SwitchSprite(thermos);
            if (_itemID.Length == 0)
                PutDown(cup);
            Moves.Arrive(cup.Owner);
        }
        // Only the last choice may count, so earlier records go; the new one is added in
        // OnTransferOver.
        ClearAddedItems();
        // Set only now, because the comparisons above need the previous choice.
        _itemID = thermos;
        ActivateCollider(true);
        m_RecipeStep!.CurrentPromptKey = DRAG;
    }

    void PutDown(ThermosBowl cup)
    {
        if (CustomSceneSetup?.m_BowlToAnchor is not { } place)
            return;
        RegisterRecipeItem(cup, place);
        (cup.Transform.Position, cup.Transform.LocalScale) = (place.Position, place.LocalScale);
        cup.Owner.Active = true;
        cup.OnItemDisplayed();
    }

    public bool TryFindWay(out Vector3 from, out Vector3 to)
    {
        (from, to) = (default, _choice == null ? default : _choice.Position);
        // There is no way to show once a thermos is chosen or when the tray has no visible item.
        if (_itemID.Length > 0 || m_TrayController?.TrayDataController?.FindFirstVisibleItem()?.ToBeDisplayed is not { } offered)
            return false;
        from = offered.Transform.Position;
        return true;
    }

    // ---- the full jar ----

    /// <summary>Who wants to pour already is shown what is missing.</summary>
    protected override void OnFingerDown(Vector3 finger)
    {
        // The jar's collider is off until a choice is made, so the finger is checked against its
        // bounds here.
        if (_itemID.Length > 0 || m_TransferItem?.Get<Collider>()?.Bounds is not { } jar || !DropZones.IsIn(jar, finger))
            return;
        Moves.Refuse(m_TransferItem.Transform);
    }

    void ActivateCollider(bool active)
    {
        if (m_TransferItem != null && m_TransferItem.Get<Collider>() is { } touched)
            touched.Enabled = active;
    }

    protected override void HandleBowlTransferEvent(BowlTransferController.eBowlObjectEvent bowlTransferEvent)
    {
        base.HandleBowlTransferEvent(bowlTransferEvent);
        if (bowlTransferEvent == BowlTransferController.eBowlObjectEvent.READY_TO_POUR && m_TrayController != null)
            m_TrayController.CloseTray();
    }

    protected override void OnTransferOver()
    {
        // Recorded before the base call, which may finish the step.
        if (_itemID.Length > 0)
            AddItem(_itemID, 1);
        base.OnTransferOver();
    }

    /// <summary>No cup stands there until one is chosen.</summary>
    protected override void Reset()
    {
        base.Reset();
        Cup?.Owner.Active = false;
    }
}

public class ThermosSelectionBowlTransferStepView : ThermosSelectionBowlTransferStepView<ThermosSelectionBowlTransferRecipeStep>;
