/*
 * Writes the world height of the mixture's top into the listed renderers' materials each frame, so
 * the cut follows the surface as it moves. Without a top the materials keep their last height.
 */
namespace Corvel.QZB;

/// <summary>Cuts what lies in a mixture off at its surface.</summary>
public class AdjustContentClipping : Component
{
    static readonly int PositionMax = Shaders.Property("_PositionMax");
    static readonly int PositionTop = Shaders.Property("_PositionTop");

    public List<Renderer> m_UpdatableRenderers = [];
    public Transform? m_MixtureTop;

    protected override void OnFrame()
    {
        if (m_MixtureTop == null)
            return;
        float top = m_MixtureTop.Position.Y;
        foreach (var renderer in m_UpdatableRenderers)
        {
            if (renderer == null || renderer.OwnMaterial is not { } material)
                continue;
            // A material that has both properties gets only the first, and one with neither is
            // left alone.
            if (material.Has(PositionMax))
                material.SetFloat(PositionMax, top);
            else if (material.Has(PositionTop))
                material.SetFloat(PositionTop, top);
        }
    }
}
