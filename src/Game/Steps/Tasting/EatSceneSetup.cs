/*
 * Holds the anchor where EatStepView.BringDish registers the dish; without one it registers
 * nothing.
 */
namespace Corvel.QZB;

public class EatSceneSetup : SceneSetup
{
    public Transform? m_DessertAnchor;
}
