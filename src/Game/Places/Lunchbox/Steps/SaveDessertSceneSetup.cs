/*
 * Tells the save step where the saved dish is placed and how it is scaled.
 */
namespace Corvel.QZB;

public class SaveDessertSceneSetup : SceneSetup
{
    public Transform? m_SavedSceneItemAnchor;
    public Transform? SavedSceneItemAnchor => m_SavedSceneItemAnchor;
}
