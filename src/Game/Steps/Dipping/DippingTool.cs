namespace Corvel.QZB;

/// <summary>Takes its coating out of the bowl as a picture of its own.</summary>
public class DippingTool : ApplianceTool, IDippable
{
    public SceneObject? m_ChunkContainer;
    public CorvelSprite? m_Chunk;

    void Show(bool visible) => m_Chunk.Live?.Owner.Active = visible;

    public virtual bool IsDipped => m_Chunk is { IsDestroyed: false, Owner.ActiveInScene: true };

    public virtual void RevealDippingLayer(Color color) => Show(true);

    public virtual void HideDippingLayer() => Show(false);

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        m_Chunk = null;
    }
}
