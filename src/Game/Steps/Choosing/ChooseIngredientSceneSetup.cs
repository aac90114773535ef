/*
 * Holds the places for the offered ingredients and the bowl.
 */
namespace Corvel.QZB;

public class ChooseIngredientSceneSetup : SceneSetup
{
    public List<Transform> m_IngredientAnchors = [];
    public Transform? m_BowlAnchor;
}
