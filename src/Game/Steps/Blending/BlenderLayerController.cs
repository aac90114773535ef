namespace Corvel.QZB;

/// <summary>The fruit in the jar, one above the other.</summary>
public class BlenderLayerController : LayerStack<BlenderLayer>
{
    public const float LAYER_OVERLAP_FACTOR = 0.2f;
    public const float Z_DISTANCE_BTW_LAYERS = 0.5f;
    public float m_LayerOverlapFactor = LAYER_OVERLAP_FACTOR;
    public float m_DepthBTWLayers = Z_DISTANCE_BTW_LAYERS;
    protected override float Depth => m_DepthBTWLayers;
    protected override float Overlap => m_LayerOverlapFactor;
    public List<BlenderLayer> Layers => m_Layers;

    protected override void OnDestroyed()
    {
        m_Layers.Clear();
        m_MinLayer = null;
        m_MaxLayer = null;
    }

    /// <summary>An emptied jar has room again: otherwise a child who goes back would never see fruit in it any more.</summary>
    protected override void OnLayerRemoved() => m_IsTopReached &= m_Layers.Count > 0;

    public override void HideLayers(float ratio)
    {
        foreach (var layer in m_Layers)
            if (layer.m_DissapearOnBlending)
                layer.Hide(ratio);
    }
}
