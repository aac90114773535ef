namespace Corvel.QZB.Desserts.Cake;

/// <summary>Keeps a pattern fixed to a thing that moves, turns or grows.</summary>
public class RotationPatternUpdater : Component
{
    const float RotationTolerance = 0.001f;
    static readonly int s_shaderPositionKey = Shaders.Property("_ObjectPosition");
    static readonly int s_shaderRotationKey = Shaders.Property("_Rotation");
    static readonly int s_shaderScaleKey = Shaders.Property("_ObjectScale");

    [Authored(Find = FindIn.Self)]
    Transform? _transformToTrack;

    [Authored(Find = FindIn.Self)]
    Renderer? _rendererToUpdate;

    Vector3 _originalLocalScale = Vector3.One;
    Vector3 _lastPosition;
    Vector3 _lastScale = Vector3.One;
    float _lastRotation;

    protected override void OnWake()
    {
        if (_transformToTrack != null)
            _originalLocalScale = _transformToTrack.LocalScale;
        Follow();
    }

    protected override void OnLateFrame() => Follow();

    void Follow()
    {
        if (_transformToTrack == null || _rendererToUpdate == null)
            return;
        var (position, scale, rotation) = (
            _transformToTrack.Position,
            _transformToTrack.WorldScale,
            _transformToTrack.Euler.Z * Numbers.ToRadians
        );
        if (position != _lastPosition)
            _rendererToUpdate.OwnMaterial?.SetVector(
                s_shaderPositionKey,
                new Vector4((_lastPosition = position).X, position.Y, position.Z, 0)
            );
        if (MathF.Abs(_lastRotation - rotation) > RotationTolerance)
            _rendererToUpdate.OwnMaterial?.SetFloat(s_shaderRotationKey, _lastRotation = rotation);
        if (scale != _lastScale)
            _rendererToUpdate.OwnMaterial?.SetVector(
                s_shaderScaleKey,
                new Vector4((_lastScale = scale).X / _originalLocalScale.X, scale.Y / _originalLocalScale.Y, 0, 0)
            );
    }
}
