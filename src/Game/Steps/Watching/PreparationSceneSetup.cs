/*
 * Gives PreparationStepView the anchor at which it registers the dessert.
 */
namespace Corvel;

public class PreparationSceneSetup : QZB.SceneSetup
{
    [Authored]
    Transform? _dessertAnchor;
    public Transform? DessertAnchor => _dessertAnchor;
}
