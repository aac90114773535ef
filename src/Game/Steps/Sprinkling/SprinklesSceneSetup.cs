namespace Corvel.QZB;

public class SprinklesSceneSetup : SceneSetup
{
    public Transform? m_DessertAnchor;
    public float m_OverrideAnchorScale = 1;

    /// <summary>Brushes grow with the dish.</summary>
    public float InitScale =>
        m_DessertAnchor == null ? 1
        : m_OverrideAnchorScale != 1 ? m_OverrideAnchorScale
        : m_DessertAnchor.LocalScale.X;
}
