namespace Corvel.QZB;

/// <summary>Its vortex lies in a bowl seen at an angle.</summary>
public class CustomScalableMixture : ScalableMixture
{
    public Transform? m_VortexContainer;
    Vector3 m_VortexScale = Vector3.One;

    protected override void OnWake()
    {
        base.OnWake();
        if (m_VortexContainer != null)
            m_VortexScale = m_VortexContainer.LocalScale;
    }

    /// <summary>It turns as if seen from straight above.</summary>
    protected override void OnFrame()
    {
        m_VortexContainer.Live?.LocalScale = Vector3.One;
        base.OnFrame();
        m_VortexContainer.Live?.LocalScale = m_VortexScale;
    }
}
