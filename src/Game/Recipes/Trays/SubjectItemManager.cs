namespace Corvel.QZB;

/// <summary>What is touched in the tray gives way at once and comes back; whoever watches hears of taps and drops.</summary>
public class SubjectItemManager : ItemManager
{
    public const float TWEEN_TIME = 0.2f;
    public const float DOWN_STATE_SCALE_FACTOR = 0.9f;

    public bool m_OnDragIdentityRotation = true;
    readonly List<ItemContainer> _pressed = []; // each finger has its own

    static void ScaleTo(Transform item, float scale)
    {
        if (item.LocalScale.X != scale)
            Tweens.Scale(item, new Vector3(scale, scale, scale), TWEEN_TIME).With(item);
    }

    /// <summary>However it was let go: a tray that glides on tells nobody.</summary>
    protected override void OnFrame()
    {
        for (int i = _pressed.Count - 1; i >= 0; i--)
        {
            var item = _pressed[i];
            if (item is { IsDestroyed: false, TouchState: ItemContainerTouchStates.TouchStart or ItemContainerTouchStates.TouchMove })
                continue;
            _pressed.RemoveAt(i);
            Release(item);
        }
    }

    static void Release(ItemContainer item)
    {
        if (item != null)
            ScaleTo(item.Transform, 1);
    }

    protected override void OnItemTouchBegin(ItemContainer container)
    {
        base.OnItemTouchBegin(container);
        _pressed.Add(container);
        Tweens.Kill(container.Transform);
        container.Transform.LocalScale = new Vector3(DOWN_STATE_SCALE_FACTOR, DOWN_STATE_SCALE_FACTOR, DOWN_STATE_SCALE_FACTOR);
    }

    protected override void OnItemTouchTap(ItemContainer container)
    {
        base.OnItemTouchTap(container);
        ScrollData.Live?.HighlightItem(container.ItemID);
        NotifyObservers(container);
    }

    /// <summary>Asked whenever the finger moves. What is in the hand may have got another size from the step.</summary>
    static bool IsStillPressed(ItemContainer item, bool isInHand) =>
        isInHand
            ? item.Transform.LocalScale.X == DOWN_STATE_SCALE_FACTOR - item.FeedbackScaleOffset.X // which it loses as it moves
            : !Tweens.IsTweening(item.Transform);

    protected override void OnItemTouchDrag(ItemContainer container)
    {
        base.OnItemTouchDrag(container);
        _pressed.Remove(container);
        var row = container.Transform.Parent;
        for (int i = 0; i < row?.ChildCount; i++)
            if (row.Child(i).Get<ItemContainer>() is { } item && item.ItemID == container.ItemID && IsStillPressed(item, item == container))
                ScaleTo(item.Transform, 1);
        if (m_OnDragIdentityRotation && Numbers.Repeat(container.Transform.Euler.Z, 360) != 0)
            container.Transform.LocalRotation = Quaternion.Identity;
    }

    protected override void OnItemTouchDrop(ItemContainer container)
    {
        base.OnItemTouchDrop(container);
        NotifyObservers(container);
    }

    protected override void OnScrollTouchBegin(ScrollTouchController touch)
    {
        base.OnScrollTouchBegin(touch);
        NotifyObservers(touch);
    }

    protected override void OnScrollTouchMove(ScrollTouchController touch)
    {
        base.OnScrollTouchMove(touch);
        foreach (var item in _pressed) // it stays pressed until the finger has left it: something else may stop it on its way back
            if (item != null && !Tweens.IsTweening(item.Transform))
                Release(item);
        NotifyObservers(touch);
    }

    public static void SetScaleForAllItems(Transform parent, float scale)
    {
        foreach (var item in parent.Owner.GetAllInChildren<ItemContainer>())
            ScaleTo(item.Transform, scale);
    }

    public void SetItemScale(string itemID, float scale)
    {
        foreach (var item in ScrollData?.ComponentList ?? [])
            if (item.ItemID == itemID)
                ScaleTo(item.Transform, scale);
    }
}
