namespace Corvel.QZB;

/// <summary>Sits around the open lunchbox: comes with the food and leaves with it. Yuzette chews with every bite of the child's.</summary>
public class LunchCompany : Component, IObserver
{
    const string Come = "Come";
    const string Leave = "Leave";
    const string Bite = "Bite";
    const float MouthIsFull = 0.3f;

    public FoodConsumptionController? m_Food;
    public ClipPlayer? m_Table;
    public ClipPlayer? m_Eater;
    bool _isHere;

    protected override void OnFrame()
    {
        var food = m_Food == null ? null : m_Food.GetConsumptionItem();
        if (_isHere == food is { Active: true })
            return;
        _isHere = !_isHere;
        m_Table?.Play(_isHere ? Come : Leave);
        if (!_isHere)
            return;
        food!.Get<RecipeEatingData>()?.m_FoodCanvasEvaluation?.RegisterObserver(this);
        food.Get<LunchboxDrinkingItem>()?.RegisterObserver(this);
    }

    public void OnNotify(ISubject subject, object? argument)
    {
        if (m_Eater is not { } eater || eater[Bite] is { IsPlaying: true, Time: < MouthIsFull })
            return;
        eater.Play(Bite);
        eater.PlayNext(eater.Default);
    }
}
