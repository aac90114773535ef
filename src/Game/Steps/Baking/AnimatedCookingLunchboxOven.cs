namespace Corvel;

/// <summary>Shows any food that cooks in it. What has cooked does not turn raw again when the heat falls.</summary>
public class AnimatedCookingLunchboxOven : LunchboxImprovedOven
{
    IOvenCookingAnimation[] _cookingAnimations = [];
    float _topRatio;

    public override void Init(RecipeItem? dessert)
    {
        base.Init(dessert);
        _cookingAnimations = [.. GetAllInChildren<IOvenCookingAnimation>(true)];
        ResetAnimations();
    }

    void ResetAnimations()
    {
        foreach (var food in _cookingAnimations)
            food.ResetCooking();
    }

    public override void Reset()
    {
        _topRatio = 0;
        ResetAnimations();
        base.Reset();
    }

    protected override void UpdateInteriorAnimation()
    {
        base.UpdateInteriorAnimation();
        if (CompletionRatio / OkStateStartThreshold is var cooked && cooked <= _topRatio)
            return;
        _topRatio = cooked;
        foreach (var food in _cookingAnimations)
            food.Cook(cooked);
    }

    protected override void PlayFailAnimation()
    {
        base.PlayFailAnimation();
        foreach (var food in _cookingAnimations)
            food.Burn();
    }
}
