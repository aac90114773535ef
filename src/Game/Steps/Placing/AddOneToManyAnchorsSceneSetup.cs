namespace Corvel.QZB;

public class AddOneToManyAnchorsSceneSetup : SceneSetup
{
    public SceneObject? m_MuffinCupsStartLocation;
    public SceneObject? m_MuffPlateLocation;
}
