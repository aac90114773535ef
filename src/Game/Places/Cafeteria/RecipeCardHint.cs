namespace Corvel.QZB;

/// <summary>The dishes on the counter beat one after the other, until the child picks one.</summary>
public class RecipeCardHint : BakingPulseHint
{
    const float CalmTime = 5;
    const float TimeToNext = 0.2f;
    int _turn;

    protected override float FirstWait => CalmTime + TimeToNext * _turn;

    public void Join(int turn, Func<bool> isWanted)
    {
        _turn = turn;
        ShowWhile(isWanted);
    }
}
