/*
 * Holds two ways in which a layer of fruit comes into sight, and the stack that keeps such layers.
 * BlenderMixtureLayer shows its sprites together, whereas BlenderLayerSeparateSprites reveals them
 * by a timer in OnFrame. BlenderLayerController gives the stack its spacing and hides layers while
 * they are blended.
 */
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
        // The index does not matter: this brings back all sprites.
        RevealLayer(0);
    }

    public override void RevealLayer(int index)
    {
        foreach (var sprite in m_LayerSprites)
            Show(sprite, true);
    }
}

/// <summary>Separate pictures that appear one after the other.</summary>
public class BlenderLayerSeparateSprites : BlenderLayer
{
    [Authored]
    bool _includeInitialTimeBetweenRevealDelay = true;
    /// <summary>
    /// With a start delay of 0.5 and 0.2 between sprites, the first one comes at 0.7 s if this is
    /// 0, and at 0.5 s if it is the whole 0.2.
    /// </summary>
    float StartTime => _includeInitialTimeBetweenRevealDelay ? 0 : m_TimeBetweenReveal;

    protected override void OnFrame()
    {
        if (!m_IsRevealing || PauseManager.Instance.IsPaused)
            return;
        m_Timer += Time.Delta;
        if (!m_DelayComplete)
        {
            if (m_Timer < m_RevealStartDelay)
                return;
            m_DelayComplete = true;
            m_Timer = StartTime;
        }
        if (m_Timer < m_TimeBetweenReveal)
            return;
        // The time left over counts towards the next sprite. A long frame still reveals only one.
        m_Timer -= m_TimeBetweenReveal;
        RevealLayer(m_LayerIndex++);
        m_IsRevealing = m_LayerIndex < m_LayerSprites.Count;
    }

    public override void Reset()
    {
        base.Reset();
        if (m_DelayComplete)
            m_Timer = StartTime;
    }

    public override void Show()
    {
        // Ends the timed reveal, which would otherwise go on counting behind sprites already in
        // sight.
        m_IsRevealing = false;
        for (int i = 0; i < m_LayerSprites.Count; i++)
        {
            RevealLayer(i);
            m_LayerSprites[i].Color = m_LayerSprites[i].Color.WithAlpha(1);
        }
    }

    public override void RevealLayer(int index)
    {
        // An index outside the list is passed over, so an empty layer ends its reveal without an
        // error.
        if (index >= 0 && index < m_LayerSprites.Count)
            Show(m_LayerSprites[index], true);
    }
}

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
