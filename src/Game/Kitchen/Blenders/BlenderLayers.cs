namespace Corvel.QZB;

/// <summary>Whole at once.</summary>
public class BlenderMixtureLayer : BlenderLayer
{
    protected override void OnWake() { }
    protected override void OnFrame() { }
    public override void OnDropped() { }
    public override void RemoveContent() { }
    public override void Reset()
    {
        base.Reset();
        RevealLayer(0);
    }
    public override void RevealLayer(int index) { foreach (var sprite in m_LayerSprites) Show(sprite, true); }
}

/// <summary>The fruit in the jar, one above the other.</summary>
public class BlenderLayerController : LayerStack<BlenderLayer>
{
    public const float LAYER_OVERLAP_FACTOR = 0.2f, Z_DISTANCE_BTW_LAYERS = 0.5f;
    public float m_LayerOverlapFactor = LAYER_OVERLAP_FACTOR, m_DepthBTWLayers = Z_DISTANCE_BTW_LAYERS;
    protected override float Depth => m_DepthBTWLayers;
    protected override float Overlap => m_LayerOverlapFactor;
    public List<BlenderLayer> Layers => m_Layers;

    protected override void OnDestroyed()
    {
        m_Layers.Clear();
        (m_MinLayer, m_MaxLayer) = (null, null);
    }
    /// <summary>An emptied jar has room again: otherwise a child who goes back would never see fruit in it any more.</summary>
    protected override void OnLayerRemoved() => m_IsTopReached &= m_Layers.Count > 0;
    public override void HideLayers(float ratio) { foreach (var layer in m_Layers) if (layer.m_DissapearOnBlending) layer.Hide(ratio); }
}
