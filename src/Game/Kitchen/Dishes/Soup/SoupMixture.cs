namespace Corvel.QZB;

/// <summary>Soup with pieces in it. They lie on the floor of an empty pot, swim up with the soup, and go down with it when it is poured.</summary>
public class SoupMixture : DynamicLiquidMixture
{
    [Authored]
    Transform? _pieces;

    /// <summary>How much lower the pieces lie in an empty pot than in a full one.</summary>
    [Authored]
    float _rise;

    Vector3 _heap;
    float _fullWidth;
    bool _isPoured;

    protected override void OnWake()
    {
        base.OnWake();
        if (_pieces != null)
            _heap = _pieces.LocalPosition;
    }

    public override void EnablePouring(bool enabled)
    {
        base.EnablePouring(enabled);
        if (!enabled || _isPoured || m_LiquidTopAsset == null)
            return;
        (_isPoured, _fullWidth) = (true, m_LiquidTopAsset.Transform.LocalScale.X);
    }

    public override void Reset(float ratio)
    {
        _isPoured = false;
        base.Reset(ratio);
    }

    public override void ForceUpdateLiquid()
    {
        base.ForceUpdateLiquid();
        if (_pieces == null || m_LiquidTopAsset == null)
            return;
        if (!_isPoured)
        {
            _pieces.LocalPosition = _heap - new Vector3(0, _rise * (1 - m_CurrentMixRatio));
            _pieces.LocalRotation = Quaternion.Identity;
            _pieces.LocalScale = Vector3.One;
            return;
        }
        var surface = m_LiquidTopAsset.Transform;
        float size = m_CurrentMixRatio <= m_FillLiquidTreshold ? Nothing : surface.LocalScale.X / _fullWidth;
        float flatness = surface.LocalScale.Y / surface.LocalScale.X;
        _pieces.Position = surface.Position.WithZ(_pieces.Position.Z);
        _pieces.Rotation = Quaternion.Identity;
        _pieces.LocalScale = new Vector3(size, size * flatness, 1);
    }
}
