/*
 * Makes an item in the tray draggable, unless its id is empty or names a recipe. Such an item
 * counts as LOCKED, and dragging it or letting go of it triggers the main menu action with its id.
 * Touching an ordinary item also removes the pulse and sparkles that drew attention to it.
 */
namespace Corvel.QZB;

/// <summary>Some things in it are dishes: touching one leads back to its card.</summary>
public class LunchBoxDraggableItemContainer : DraggableItemContainer
{
    public enum eState
    {
        ITEM,
        LOCKED,
    }

    public const string GO_TO_MAIN_MENU = GameConstants.GO_TO_MAIN_MENU_ACTION;
    eState m_CurrentState;

    void UpdateState() => m_CurrentState = string.IsNullOrEmpty(ItemID) || GenericFunctions.IsRecipe(ItemID) ? eState.LOCKED : eState.ITEM;

    void StopHints()
    {
        if (Owner.GetInChildren<BakingPulseNextButtonAnimation>(true) is { } pulse)
            Destroy(pulse);
        if (Owner.GetInChildren<Particles>(true) is not { } sparkles)
            return;
        sparkles.Stop();
        Destroy(sparkles.Owner);
    }

    public override bool OnTouchBegan(TouchEvent evt)
    {
        if (!base.OnTouchBegan(evt))
            return false;
        // OnTouchEnded relies on the state worked out here.
        UpdateState();
        if (m_CurrentState == eState.ITEM)
            StopHints();
        return true;
    }

    public override void OnTouchMoved(TouchEvent evt)
    {
        base.OnTouchMoved(evt);
        if (TouchState != ItemContainerTouchStates.TouchMove || TouchSubState != ItemContainerTouchSubStates.TouchDrag)
            return;
        UpdateState();
        if (m_CurrentState != eState.LOCKED)
            return;
        // The drag is called off before the action leads away from the tray.
        CancelDragging();
        SelectRecipe();
    }

    public override void OnTouchEnded(TouchEvent evt)
    {
        base.OnTouchEnded(evt);
        if (TouchSubState == ItemContainerTouchSubStates.TouchTap)
            StopHints();
        // Letting go does not count while the item is animating or when the strip was moved. An
        // item without a ScrollController passes this test.
        if (!IsAnimating && ScrollController is not { IsItemControllerMoved: true } && m_CurrentState == eState.LOCKED)
            SelectRecipe();
    }

    void SelectRecipe() => FlowManager.Instance.TriggerAction(GO_TO_MAIN_MENU, new Dictionary<string, object?> { ["Recipe"] = ItemID });
}
