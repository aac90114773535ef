namespace Corvel.QZB;

public class DipAndRevealSceneSetup : SceneSetup
{
    /// <summary>The tool rests at one place while it has to be dipped, at another while it spreads; place and angle count.</summary>
    public Transform? m_DessertAnchor;
    public Transform? m_BowlAnchor;
    public Transform? m_ToolOffscreenAnchor;
    public Transform? m_ToolDipAnchor;
    public Transform? m_ToolRevealAnchor;
    public bool m_MoveBowlIntoScene = true;

    [Authored("_isBowlFromLeft")]
    public bool IsBowlFromLeft { get; private set; } = true;

    [Authored("_isDessertFromLeft")]
    public bool IsDessertFromLeft { get; private set; }
}
