namespace Corvel.QZB;

/// <summary>Fillings of a dish, which says how far they sink into each other.</summary>
public class IngredientLayerController : LayerStack<IngredientLayer>
{
    public float m_LayerDepthOffset = 0.5f;
    public float m_LayerOverlapFactor = 0.2f;
    protected override float Depth => m_LayerDepthOffset;
    protected override float Overlap => m_LayerOverlapFactor;

    public override bool IsExceedingOnAdd(float layerHeight) =>
        m_IsTopReached || m_MaxLayer != null && m_MaxLayer.Position.Y < GetLayersHeight() + layerHeight;

    protected override void OnDestroyed() => Reset();

    public void Reset()
    {
        m_Layers.Clear();
        m_IsTopReached = false;
    }
}
