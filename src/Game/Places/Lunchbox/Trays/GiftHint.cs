namespace Corvel.QZB;

/// <summary>What opens a gift that is still shut: the card of a dish grows out of it, and goes back in. Each touch shows another one.</summary>
public class GiftHint : Component
{
    const float ComesIn = 0.3f;
    const float GoesAfter = 1.1f;
    const float GoesIn = 0.3f;
    const float Hidden = 0.2f;
    const float Highest = 290; // whole in the picture
    const float Lowest = -172; // above the arrow that leads on

    [Authored]
    CorvelSprite? _card;

    readonly List<string> _dishes = [];
    int _next;
    Vector3 _beside;
    Vector3 _size;

    protected override void OnWake()
    {
        (_beside, _size) = (Transform.LocalPosition, Transform.LocalScale);
        var board = DataAsset.Create<MainMenuLayoutConfiguration>();
        board.Load();
        _dishes.AddRange(board.Dishes.Where(Recipe.IsNew));
        if (_dishes.Count == 0)
            _dishes.AddRange(board.Dishes); // any dish opens a gift, also once more
        Destroy(board);
    }

    public void ShowAt(Transform gift)
    {
        if (_card == null || Tweens.IsTweening(Transform))
            return;
        Owner.Active = true; // wakes it
        if (_dishes.Count == 0)
            return;
        _card.CurrentSprite = "Card" + _dishes[_next++ % _dishes.Count];
        Transform.Position = gift.Position.WithZ(Transform.Position.Z);
        var inGift = Transform.LocalPosition;
        var small = _size * Hidden;
        Transform.LocalScale = small;
        Tweens.MoveLocally(Transform, _beside.WithY(Numbers.Clamp(inGift.Y, Lowest, Highest)), ComesIn).Ease(Ease.OutQuad);
        Tweens.Scale(Transform, _size, ComesIn).Ease(Ease.OutBack);
        Tweens.MoveLocally(Transform, inGift, GoesIn).Ease(Ease.InQuad).Delay(GoesAfter);
        Tweens
            .Scale(Transform, small, GoesIn)
            .Ease(Ease.InQuad)
            .Delay(GoesAfter)
            .Done(() =>
            {
                Owner.Active = false;
                if (!gift.IsDestroyed)
                    Moves.Agree(gift);
            });
    }
}
