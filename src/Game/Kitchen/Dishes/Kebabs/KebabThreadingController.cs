using Corvel.Gameplay.Beading;

namespace Corvel.QZB;

/// <summary>Takes pieces out of the tray at the size that they have on a stick.</summary>
public class KebabThreadingController : ThreadingController
{
    public override void CalculateMaxThreadableObjectWidth(ScrollData? things)
    {
        float width = float.MinValue;
        foreach (var item in things?.ComponentList ?? [])
            if (PieceOf<KebabThreadableObject>(item.ToBeDisplayed) is { } piece)
                width = MathF.Max(width, piece.SmallerColliderSize.X);
        SetMaxThreadableObjectWidth(width);
    }

    protected override void OnItemTouchDrag(ItemContainer container)
    {
        PieceOf<KebabThreadableObject>(container.Item)?.SwitchToSmallCollider();
        base.OnItemTouchDrag(container);
    }

    protected override void OnItemTouchTap(ItemContainer container)
    {
        PieceOf<KebabThreadableObject>(container.Item)?.SwitchToSmallCollider();
        base.OnItemTouchTap(container);
    }
}
