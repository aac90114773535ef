namespace Corvel.QZB;

/// <summary>Comes down with what is below it.</summary>
public class StandsOnFood : BesideFood
{
    const float FallTime = 0.3f;
    float _sinking;

    protected override float Order(int x, int y) => y;

    protected override void OnBite(FoodEvaluation food, Vector2 end)
    {
        float sinking = food.SinkingAt(end);
        if (sinking <= _sinking)
            return;
        _sinking = sinking;
        Tweens.MoveLocally(Transform, Start - ToLocal(new Vector2(0, sinking)), FallTime).Ease(Ease.InQuad);
    }
}
