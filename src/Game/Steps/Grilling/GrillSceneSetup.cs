namespace Corvel.QZB;

public class GrillSceneSetup : SceneSetup
{
    [Authored]
    SceneObject? _grillAnchor;

    [Authored]
    RecipeItem? _grillIngredient;
    public SceneObject? GrillAnchor => _grillAnchor;
    public RecipeItem? GrillIngredient => _grillIngredient;
}
