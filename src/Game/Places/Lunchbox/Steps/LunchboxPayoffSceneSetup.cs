/*
 * Exposes two authored scene values, a start delay and an anchor, as read-only properties.
 */
namespace Corvel.QZB;

public class LunchboxPayoffSceneSetup : SceneSetup
{
    [Authored]
    float _confittiStartDelay;

    [Authored]
    Transform? _recipeAnchor;
    public float ConfittiStartDelay => _confittiStartDelay;
    public Transform? RecipeAnchor => _recipeAnchor;
}
