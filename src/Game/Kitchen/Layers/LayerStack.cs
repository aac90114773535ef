namespace Corvel.QZB;

public interface IStackedLayer
{
    void Show();

    /// <summary>0 hides it at once, more fades it.</summary>
    void Hide(float ratio);
    void RemoveContent();
}

/// <summary>Stacks layers upwards; each sinks a little into the one below, and above the top nothing more shows.</summary>
public abstract class LayerStack<T> : Component
    where T : SpecialIngredient, IStackedLayer
{
    public List<T> m_Layers = [];
    public Transform? m_MaxLayer;
    public Transform? m_MinLayer;
    protected bool m_IsTopReached;

    protected abstract float Depth { get; }
    protected abstract float Overlap { get; }

    public virtual void OnSpecialIngredientAdded(SpecialIngredient specialIngredient) => AddLayer(specialIngredient as T);

    public virtual void OnSpecialIngredientRemoved(SpecialIngredient specialIngredient)
    {
        if (specialIngredient is T layer)
            RemoveLayer(layer);
    }

    public virtual void AddLayer(T? layer)
    {
        if (layer == null)
            return;
        m_Layers.Add(layer);
        var size = layer.Transform.LocalScale;
        layer.Owner.MoveUnder(Owner);
        layer.Transform.LocalScale = size; // the dish may be small just now
        PositionLastLayer();
        layer.OnDropped();
    }

    public virtual void RemoveLayer(T layer)
    {
        if (m_Layers.Remove(layer))
            OnLayerRemoved();
    }

    protected virtual void OnLayerRemoved() { }

    static (float Height, float Center) SizeOf(T layer) =>
        layer.Get<BoxShape>() is { } box
            ? (box.Size.Y * layer.Transform.WorldScale.Y, box.Center.Y * layer.Transform.WorldScale.Y)
            : default;

    static float TopOf(T layer) => SizeOf(layer) is var (height, center) ? layer.Transform.Position.Y + height / 2 + center : 0;

    /// <summary>Only layers with a box have a height.</summary>
    public T? GetLastLayerContainingCollider(int startingFromIndex = -1)
    {
        for (int i = startingFromIndex < 0 ? m_Layers.Count - 1 : Math.Min(startingFromIndex, m_Layers.Count - 1); i >= 0; i--)
            if (m_Layers[i].Get<BoxShape>() is not null)
                return m_Layers[i];
        return null;
    }

    public float GetLayersHeight() => GetLastLayerContainingCollider() is { } top ? TopOf(top) : 0;

    public virtual bool IsExceedingOnAdd(float layerHeight) =>
        m_IsTopReached
        || m_MaxLayer != null && GetLastLayerContainingCollider() is { } top && m_MaxLayer.Position.Y < TopOf(top) + layerHeight;

    public virtual Vector3 GetLastLayerPosition() =>
        m_Layers.Count > 0 ? m_Layers[^1].Transform.Position
        : m_MinLayer == null ? default
        : m_MinLayer.Position;

    /// <summary>What is dropped in comes to rest there.</summary>
    public Vector3 FindGround() =>
        GetLastLayerContainingCollider() is { } top ? GetLastLayerPosition().WithY(GroundOn(top)) : GetLastLayerPosition();

    float GroundOn(T below) => TopOf(below) - SizeOf(below).Height * Overlap;

    public virtual void PositionLastLayer()
    {
        if (m_MinLayer == null || GetLastLayerContainingCollider() is not { } layer)
            return;
        if (m_IsTopReached)
        {
            layer.RemoveContent();
            return;
        }
        var (height, center) = SizeOf(layer);
        float lift = height / 2 - center;
        float ground = m_MinLayer.Position.Y;
        if (m_Layers.IndexOf(layer) is > 0 and var at && GetLastLayerContainingCollider(at - 1) is { } below)
            ground = height > SizeOf(below).Height * Overlap ? GroundOn(below) : TopOf(below);
        layer.Transform.Position = new Vector3(m_MinLayer.Position.X, ground + lift, m_MinLayer.Position.Z - Depth * (m_Layers.Count - 1));
        CheckReachedTop();
    }

    public virtual void CheckReachedTop()
    {
        if (m_MaxLayer == null || GetLastLayerContainingCollider() is not { } top || TopOf(top) <= m_MaxLayer.Position.Y)
            return;
        m_IsTopReached = true;
        top.RemoveContent();
    }

    public virtual void HideLayers(float ratio)
    {
        foreach (var layer in m_Layers)
            layer.Hide(ratio);
    }

    public virtual void ShowLayers()
    {
        foreach (var layer in m_Layers)
            layer.Show();
    }
}
