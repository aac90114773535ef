namespace Corvel;

public class RevealPayoffSceneSetup : SceneSetup
{
    [Authored]
    Transform? _recipeAnchor;

    [Authored]
    bool _isSeenFromAbove;

    public Transform? RecipeAnchor => _recipeAnchor;

    /// <summary>The dish lies on its doily. Else it stands there.</summary>
    public bool IsSeenFromAbove => _isSeenFromAbove;
}
