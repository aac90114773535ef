namespace Corvel
{
    public class RevealPayoffSceneSetup : SceneSetup
    {
        [Authored]
        Transform? _recipeAnchor;
        public Transform? RecipeAnchor => _recipeAnchor;
    }
}
