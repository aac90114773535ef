namespace Corvel.QZB;

/// <summary>Takes each bite with its end at the left, and lies down again.</summary>
public class Cutlery : BesideFood
{
    const float ReachTime = 0.12f;
    const float ReturnTime = 0.35f;

    protected override float Order(int x, int y) => x;

    protected override void OnBite(FoodEvaluation food, Vector2 end)
    {
        Tweens.Kill(Transform);
        Tweens
            .MoveLocally(Transform, Start + ToLocal(food.LastBite - end), ReachTime)
            .Ease(Ease.OutQuad)
            .Done(() => Tweens.MoveLocally(Transform, Start, ReturnTime).Ease(Ease.InOutQuad));
    }
}
