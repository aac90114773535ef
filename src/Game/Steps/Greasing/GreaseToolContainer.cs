namespace Corvel.QZB.Steps.Grease;

/// <summary>The pot that the brush stands in.</summary>
public class GreaseToolContainer : RecipeItem
{
    [Authored]
    HintAnimation? _hintAnimation;

    public void StartHint() => _hintAnimation.Live?.StartAnimation();

    public void StopHint() => _hintAnimation.Live?.StopAnimation();
}
