/*
 * Holds authored points and hands them out as arrays, copied both ways, so changing a returned
 * array leaves the path as it was.
 */
namespace Corvel.Tweening;

/// <summary>Points for a tween to follow.</summary>
public sealed class TweenPath : Component
{
    [Authored]
    List<Vector3> _pathPoints = [];

    [Authored]
    bool _isLocal;

    [Authored]
    string? _pathName;

    public Vector3[] PathPoints
    {
        get => [.. _pathPoints];
        set => _pathPoints = [.. value];
    }
    public bool IsLocal
    {
        get => _isLocal;
        set => _isLocal = value;
    }
    public string? PathName
    {
        get => _pathName;
        set => _pathName = value;
    }

    /// <summary>
    /// Local points go through the transform as it stands at the time of the call.
    /// </summary>
    public Vector3[] GetWorldSpaceNodes() => _isLocal ? [.. _pathPoints.Select(Transform.ToWorld)] : PathPoints;
}
