namespace Corvel.QZB.Steps.Grease;

/// <summary>The pot that the brush stands in.</summary>
public class GreaseToolContainer : RecipeItem
{
    [Authored]
    HintAnimation? _hintAnimation;

    public void StartHint(Func<bool> isWanted) => _hintAnimation.Live?.ShowWhile(isWanted);
}
