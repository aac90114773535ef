namespace Corvel.QZB;

/// <summary>
/// Sits around the open lunchbox: comes with the food and stays until the box is shut. Yuzette chews with every bite of the child's, and so
/// does a friend to whom the finger goes from the food.
/// </summary>
public class LunchCompany : Component, IObserver, IChecked
{
    const string Come = "Come";
    const string GoAway = "Leave";
    const string Bite = "Bite";
    const string Happy = "Happy";
    const float MouthIsFull = 0.3f;
    const float ArmsLength = 100;

    public FoodConsumptionController? m_Food;
    public ClipPlayer? m_Table;
    public ClipPlayer? m_Eater;
    List<ClipPlayer> _friends = [];
    bool _isHere;
    bool _isBiteInHand;
    ClipPlayer? _visited;

    List<ClipPlayer> FindFriends() => Owner.GetAllInChildren<ClipPlayer>(true).FindAll(p => p != m_Table);

    IEnumerable<string> IChecked.FindFaults() =>
        from friend in FindFriends()
        from clip in (string[])[Bite, Happy]
        where !friend.Has(clip)
        select $"'{friend.Owner.Name}' sits at lunch without a clip '{clip}'";

    protected override void OnFrame()
    {
        if (_isBiteInHand)
            OfferBite();
        var food = m_Food.Live?.GetConsumptionItem();
        if (_isHere || food is not { Active: true })
            return;
        _isHere = true;
        m_Table?.Play(Come);
        _friends = FindFriends();
        food.Get<RecipeEatingData>()?.m_FoodCanvasEvaluation?.RegisterObserver(this);
        food.Get<LunchboxDrinkingItem>()?.RegisterObserver(this);
    }

    /// <summary>While the lid comes down: in the yard behind them they sit on the bench.</summary>
    public void Leave() => m_Table?.Play(GoAway);

    /// <summary>That was good! When the last bite is down, all of them are happy, and Yuzette hops.</summary>
    public void Enjoy() => Tweens.Call(MouthIsFull, BeHappy).With(this);

    void BeHappy()
    {
        foreach (var friend in _friends)
        {
            if (friend[Happy] is not { } joy)
                continue;
            joy.Wrap = ClipWrap.Once;
            friend.FadeTo(Happy, 0.1f);
            friend.PlayNext(friend.Default, 0.2f);
        }
        if (m_Eater is { } eater)
            Moves.Cheer(eater.Transform, eater.Get<Collider>()?.Bounds.Center ?? eater.Transform.Position);
    }

    public void OnNotify(ISubject subject, object? argument)
    {
        _isBiteInHand = true;
        Eat(m_Eater);
    }

    /// <summary>Everybody whom the finger visits on its way gets some.</summary>
    void OfferBite()
    {
        _isBiteInHand = Hand.IsBusy;
        var visited = _isBiteInHand ? FindVisited() : null;
        if (visited != null && visited != _visited)
            Eat(visited);
        _visited = visited;
    }

    /// <summary>Of neighbours the nearer one.</summary>
    ClipPlayer? FindVisited()
    {
        if (CameraManager.Instance.MainCamera is not { } camera)
            return null;
        var (nearest, least) = (default(ClipPlayer), ArmsLength);
        for (int i = 0; i < Engine.Inputs.FingerCount; i++)
        {
            var finger = (Vector2)camera.ScreenToWorld((Vector3)Engine.Inputs.GetFinger(i).Position);
            foreach (var friend in _friends)
                if (
                    friend.Get<Collider>() is { } body
                    && Vector2.Distance(finger, (Vector2)body.Bounds.Center) is var distance
                    && distance < least
                )
                    (nearest, least) = (friend, distance);
        }
        return nearest;
    }

    static void Eat(ClipPlayer? eater)
    {
        if (eater == null || eater[Bite] is not { } bite || bite is { IsPlaying: true, Time: < MouthIsFull })
            return;
        eater.FadeTo(Bite, 0.1f);
        eater.PlayNext(eater.Default, 0.2f);
    }
}
