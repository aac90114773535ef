namespace Corvel.QZB;

/// <summary>Soup that one looks down on: the less is left, the deeper and smaller it lies, with all that swims on it.</summary>
public class SoupFromAbove : DynamicLiquidMixture
{
    [Authored]
    Transform? _emptied;

    [Authored]
    Transform? _swimming;

    Vector3 _full;
    Vector3 _fullSize;

    protected override void OnWake()
    {
        base.OnWake();
        if (m_LiquidTopAsset != null)
            (_full, _fullSize) = (m_LiquidTopAsset.Transform.LocalPosition, m_LiquidTopAsset.Transform.LocalScale);
    }

    public override void ForceUpdateLiquid()
    {
        if (m_LiquidTopAsset == null || _emptied == null)
            return;
        Show(m_LiquidTopAsset, m_CurrentMixRatio > 0);
        var surface = m_LiquidTopAsset.Transform;
        (surface.LocalPosition, surface.LocalScale) = (
            Vector3.Lerp(_emptied.LocalPosition, _full, m_CurrentMixRatio),
            Vector3.Lerp(_emptied.LocalScale, _fullSize, m_CurrentMixRatio)
        );
        if (_swimming != null)
            (_swimming.LocalPosition, _swimming.LocalScale) = (surface.LocalPosition.WithZ(_swimming.LocalPosition.Z), surface.LocalScale);
    }
}
