namespace Corvel.QZB;

/// <summary>The fruit in the jar, one above the other.</summary>
public class BlenderLayerController : LayerStack<BlenderLayer>
{
    public const float LAYER_OVERLAP_FACTOR = 0.2f;
    public const float Z_DISTANCE_BTW_LAYERS = 0.5f;
    const float JarHalfWidth = 78;
    const float JarWidening = 0.12f;
    const float WhirlLowest = -78;
    const float WhirlHeightAtFirst = 70;
    const float WhirlHeight = 170;
    const float WhirlRocking = 14;
    const float WhirlTilt = 9;
    const float AngleBetween = 2.4f;
    const float HeightBetween = 0.618f; // no two pieces on one level
    const float SpeedDifference = 0.2f;
    const float Lean = 60;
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
        int number = 0;
        foreach (var layer in m_Layers)
            if (layer.m_DissapearOnBlending)
                for (int i = 0; i < layer.m_LayerSprites.Count; i++)
                    Whirl(layer, i, ++number, turn, ratio);
    }

    /// <summary>On flat circles, as wide as the jar is there; at first only where the heap was.</summary>
    void Whirl(BlenderLayer layer, int piece, int number, float turn, float ratio)
    {
        float above = Numbers.Lerp(WhirlHeightAtFirst, WhirlHeight, ratio) * (number * HeightBetween % 1);
        float jar = JarHalfWidth + JarWidening * above;
        float room = MathF.Max(0, jar - layer.HalfWidth(piece, ratio));
        float angle = turn * (1 + SpeedDifference * (number % 3 - 1)) + number * AngleBetween;
        var (side, nearness) = MathF.SinCos(angle);
        float height = WhirlLowest + above + WhirlRocking * MathF.Cos(angle * 0.7f) - WhirlTilt * nearness;
        var at = new Vector3(room * side, height, InFrontOfWhirl - (1 + nearness) * 0.2f - number * 0.001f);
        layer.Float(piece, Transform.ToWorld(at), Lean * side * room / jar, ratio);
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
