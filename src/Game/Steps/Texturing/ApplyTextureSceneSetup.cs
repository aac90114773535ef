/*
 * Holds the authored place under which the step view registers its dish.
 */
namespace Corvel.QZB.Steps.ApplyTexture;

public class ApplyTextureSceneSetup : SceneSetup
{
    [Authored]
    Transform? _itemAnchor;
    public Transform? ItemAnchor => _itemAnchor;
}
