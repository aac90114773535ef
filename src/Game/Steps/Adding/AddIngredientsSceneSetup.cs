namespace Corvel.QZB
{
    public class AddIngredientsSceneSetup : SceneSetup
    {
        public Transform? m_BowlAnchor;
        public bool m_SlideBowlInOut = true;
        public List<Transform> m_IngredientAnchors = [];
        public List<Transform> IngredientAnchors => m_IngredientAnchors;
    }
}
