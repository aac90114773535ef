/*
 * Projects a 3D point onto an axis plane by dropping one coordinate: Yz turns (1, 2, 3) into (2,
 * 3).
 */
namespace Corvel.Mathematics;

public enum PlaneType
{
    Xy,
    Yz,
    Xz,
}

public static class Plane
{
    public static Vector2 ToVector2(Vector3 vertice, PlaneType planeType) =>
        planeType switch
        {
            PlaneType.Xy => new Vector2(vertice.X, vertice.Y),
            PlaneType.Yz => new Vector2(vertice.Y, vertice.Z),
            PlaneType.Xz => new Vector2(vertice.X, vertice.Z),
            _ => default,
        };
}
