namespace Corvel.QZB;

/// <summary>Looks different each time it is made.</summary>
public class RandomParticleSystem : Component
{
    public Material[] m_Materials = [];

    protected override void OnWake()
    {
        if (m_Materials.Length > 0 && Get<Renderer>() is { } painter)
            painter.SharedMaterial = m_Materials[Random.Range(0, m_Materials.Length)];
    }
}
