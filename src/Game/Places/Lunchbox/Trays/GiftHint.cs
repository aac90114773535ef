namespace Corvel.QZB;

/// <summary>What opens a gift that is still shut: the cards of as many dishes as it takes grow out of it, and go back in.</summary>
public class GiftHint : Component
{
    const float ComesIn = 0.3f;
    const float GoesAfter = 1.7f;
    const float GoesIn = 0.3f;
    const float Hidden = 0.2f;
    const float Highest = 290; // whole in the picture
    const float Lowest = -172; // above the arrow that leads on
    const float Apart = 150;
    const float Widest = 500; // however many there are
    const float Behind = 0.05f;

    [Authored]
    CorvelSprite? _card;

    readonly List<string> _dishes = [];
    readonly List<CorvelSprite> _cards = [];
    Vector3 _beside;
    Vector3 _size;
    Transform? _gift;

    protected override void OnWake()
    {
        (_beside, _size) = (Transform.LocalPosition, Transform.LocalScale);
        var board = DataAsset.Create<MainMenuLayoutConfiguration>();
        board.Load();
        _dishes.AddRange(board.Dishes.OrderByDescending(Recipe.IsNew)); // any dish will do, also once more
        Destroy(board);
    }

    public void ShowAt(Transform gift, int dishes)
    {
        if (_card == null || Tweens.IsTweening(Transform) && gift == _gift)
            return;
        Tweens.Kill(Transform); // the child asks for another one already
        _gift = gift;
        Owner.Active = true; // wakes it
        if (_dishes.Count == 0)
            return;
        Deal(dishes);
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

    void Deal(int count)
    {
        while (_cards.Count < count)
            _cards.Add(_cards.Count == 0 ? _card! : Copy(_card!, Transform));
        float apart = MathF.Min(Apart, Widest / count);
        for (int i = 0; i < _cards.Count; i++)
        {
            _cards[i].Owner.Active = i < count;
            _cards[i].CurrentSprite = "Card" + _dishes[i % _dishes.Count];
            _cards[i].Transform.LocalPosition = new Vector3(-apart * i, 0, Behind * i);
        }
    }
}
