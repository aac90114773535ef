namespace Corvel.QZB;

/// <summary>The fruit in the jar, one above the other.</summary>
public class BlenderLayerController : LayerStack<BlenderLayer>
{
    public const float LAYER_OVERLAP_FACTOR = 0.2f;
    public const float Z_DISTANCE_BTW_LAYERS = 0.5f;
    const float WhirlWidth = 38;
    const float WhirlLowest = -70;
    const float WhirlHeight = 150;
    const float WhirlRocking = 18;
    const float AngleBetween = 2.2f;
    const float InFrontOfWhirl = -0.1f;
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

    /// <summary>The pieces go round in the jar and get smaller, from 0 to 1.</summary>
    public void Whirl(float turn, float ratio)
    {
        for (int i = 0; i < m_Layers.Count; i++)
        {
            if (!m_Layers[i].m_DissapearOnBlending)
                continue;
            float angle = turn + i * AngleBetween;
            float height = WhirlLowest + WhirlHeight * (i + 0.5f) / m_Layers.Count + WhirlRocking * MathF.Cos(angle * 0.7f);
            var at = new Vector3(WhirlWidth * MathF.Sin(angle), height, InFrontOfWhirl - i * 0.01f);
            m_Layers[i].Float(at, ratio);
        }
    }

    public override void ShowLayers()
    {
        foreach (var layer in m_Layers)
            layer.Settle();
        base.ShowLayers();
    }

    public override void HideLayers(float ratio)
    {
        foreach (var layer in m_Layers)
            if (layer.m_DissapearOnBlending)
                layer.Hide(ratio);
    }
}
