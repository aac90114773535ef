using Corvel.Flow.LoadingScreens;

namespace Corvel.QZB;

/// <summary>Sits around the open lunchbox: comes with the food and stays until the box is shut. Yuzette chews with every bite of the child's.</summary>
public class LunchCompany : Component, IObserver
{
    const string Come = "Come";
    const string Leave = "Leave";
    const string Bite = "Bite";
    const string Happy = "Happy";
    const float MouthIsFull = 0.3f;
    const float BeforeAll = -1;
    const float FadeTime = 0.4f;

    public FoodConsumptionController? m_Food;
    public ClipPlayer? m_Table;
    public ClipPlayer? m_Eater;
    bool _isHere;

    protected override void OnFrame()
    {
        var food = m_Food == null ? null : m_Food.GetConsumptionItem();
        if (_isHere || food is not { Active: true })
            return;
        _isHere = true;
        m_Table?.Play(Come);
        food.Get<RecipeEatingData>()?.m_FoodCanvasEvaluation?.RegisterObserver(this);
        food.Get<LunchboxDrinkingItem>()?.RegisterObserver(this);
    }

    /// <summary>Fades with the meadow, all in one picture: else the parts of a friend would be seen through each other.</summary>
    public void FadeBehind(SceneObject box)
    {
        MeltingPicture.HangBehind(box, BeforeAll, FadeTime);
        m_Table?.Play(Leave);
    }

    /// <summary>That was good! When the last bite is down, all of them are happy, and Yuzette hops.</summary>
    public void Enjoy() => After(MouthIsFull, BeHappy);

    void BeHappy()
    {
        foreach (var friend in Owner.GetAllInChildren<ClipPlayer>())
        {
            if (friend[Happy] is not { } joy)
                continue;
            joy.Wrap = ClipWrap.Once;
            friend.FadeTo(Happy, 0.1f);
            friend.PlayNext(friend.Default);
        }
        if (m_Eater is { } eater)
            Moves.Cheer(eater.Transform, eater.Get<Collider>()?.Bounds.Center ?? eater.Transform.Position);
    }

    public void OnNotify(ISubject subject, object? argument)
    {
        if (m_Eater is not { } eater || eater[Bite] is { IsPlaying: true, Time: < MouthIsFull })
            return;
        eater.Play(Bite);
        eater.PlayNext(eater.Default);
    }
}
