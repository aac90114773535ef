namespace Corvel.QZB;

/// <summary>The dark patch under a thing, as long as it is not lifted.</summary>
public class Shadow : Component
{
    const float ChangesPerSecond = 2;

    public Vector3 m_ShadowOffSet;

    Vector3 _fullScale;
    float _size = 1;

    public bool ExpandShadow { get; set; } = true;
    public bool IsMoving { get; set; }
    public bool IsDragged { get; set; }

    /// <summary>Where the thing rests: the ground stays there while it is in the air.</summary>
    public Vector3 InitialPosition { get; set; }

    protected override void OnWake() => _fullScale = Transform.LocalScale;

    protected override void OnFrame()
    {
        float wanted = IsDragged || !ExpandShadow && !IsMoving ? 0 : 1;
        if (_size == wanted)
            return;
        _size = Numbers.MoveTowards(_size, wanted, Time.Delta * ChangesPerSecond);
        Transform.LocalScale = new Vector3(_fullScale.X * _size, _fullScale.Y * _size, _fullScale.Z);
    }
}
