using Corvel.Gameplay.Drawing;

namespace Corvel.QZB;

public partial class RecipeStepView<T>
{
    protected BakingTrayController? m_TrayController;

    protected virtual void LoadTray()
    {
        if (m_RecipeStep?.TrayData is not { } data)
            return;
        m_TrayController = RecipeAssetsLoader.LoadAssetItem<BakingTrayController>(data.TrayPrefabName, "Tray");
        if (m_TrayController == null)
            return;
        InitTray();
        if (this is IBakingTrayListener listener)
            m_TrayController.TrayListener = listener;
    }

    protected virtual void InitTray()
    {
        m_TrayController!.Owner.MoveUnder(Owner);
        m_TrayController.m_OnTrayOpenEvent += OnTrayOpened;
        m_TrayController.m_OnTrayCloseEvent += OnTrayClosed;
    }

    protected void LetTrayHandleSeveralFingers(bool several)
    {
        foreach (var item in m_TrayController?.TrayDataController?.m_ScrollItemController?.ItemContainers ?? [])
            item.Get<ItemContainer>()?.HandleMultipleTouch = several;
    }

    /// <summary>Comes, and calls a child who hesitates: until something is taken from it, or as long as more is awaited.</summary>
    protected void OfferTray(Func<bool>? isMoreAwaited = null)
    {
        if (m_TrayController == null)
            return;
        m_TrayController.OpenTray(autoScroll: m_TrayController.TrayState == BakingTrayController.eState.CLOSED); // no thing runs away from a finger
        m_TrayController.InviteWhile(isMoreAwaited, () => _nextArrow is { IsShown: true });
    }

    /// <summary>What was let go goes on as the thing that it has brought. False if that stands there already.</summary>
    protected bool GoOnFrom(ItemContainer carried, IngredientObject? brought)
    {
        if (brought is not { IsDestroyed: false })
            return false;
        brought.ComeFrom(carried.Owner);
        m_ItemPositionner.Live?.DisplaySingleItem(brought); // not as slowly as from outside
        return true;
    }

    /// <summary>
    /// A tool that a hand has pulled out of the tray works as soon as it comes over its dish, as if it had been chosen by a tap and the finger
    /// had come down there. True once: then the view chooses it, and calls `Paint`.
    /// </summary>
    protected bool ComesOver(ReadOnlySpan<TouchableCanvas> dish, ItemContainer tool)
    {
        if (
            !IsPlayedNow
            || tool is not DraggableItemContainer { IsInUse: false, TouchHandler: { } hand } pulled
            || RevealingCanvas.IsBeside(dish, hand.Latest)
        )
            return false;
        pulled.IsInUse = true;
        m_TrayController.Live?.Take(tool);
        return true;
    }

    /// <param name="seen">What the hand holds from now on, where that is not the picture from the tray.</param>
    protected static void Paint(ReadOnlySpan<TouchableCanvas> dish, ItemContainer tool, SceneObject? seen = null)
    {
        foreach (var canvas in dish)
            TouchManager.Instance.Share(tool.TouchHandler!, canvas.Owner);
        if (seen == null)
            return;
        TouchManager.Instance.Share(tool.TouchHandler!, seen);
        (tool as DraggableItemContainer)?.GiveWay();
    }

    protected virtual void OnTrayOpened() { }

    protected virtual void OnTrayClosed() { }
}
