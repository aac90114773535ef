namespace Corvel;

public class RevealPayoffSceneSetup : SceneSetup
{
    [Authored]
    Transform? _recipeAnchor;

    /// <summary>The dish lies on its doily. Else it stands there.</summary>
    [Authored("_isSeenFromAbove")]
    public bool IsSeenFromAbove { get; private set; }

    public Transform? RecipeAnchor => _recipeAnchor;
}
