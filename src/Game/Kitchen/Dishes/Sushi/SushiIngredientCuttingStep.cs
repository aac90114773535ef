/*
 * Shows the fillings while the step runs and hides them at its end, with the anchors set up
 * beforehand on the first visit.
 */
using Corvel.QZB.Steps;

namespace Corvel;

/// <summary>Fillings fall onto the rice, each kind on its places.</summary>
[Authored]
public class SushiIngredientCuttingStep : IStep
{
    [Authored]
    IngredientAnchors? _ingredientAnchors;

    [Authored]
    SceneObject? _ingredientsRoot;

    /// <summary>
    /// Going back and beginning again must not initialize the anchors twice.
    /// </summary>
    bool _hasPlaces;

    public void OnBegin()
    {
        if (!_hasPlaces && _ingredientAnchors != null)
            _ingredientAnchors.Initialize();
        _hasPlaces = true;
        _ingredientsRoot.Live?.Active = true;
    }

    public void OnEnd() => _ingredientsRoot.Live?.Active = false;
}
