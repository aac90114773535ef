namespace Corvel.QZB;

/// <summary>What is let go beside its goal, or is only tapped, was meant for it. Anything else goes home.</summary>
static class DropZones
{
    public const float Reach = 120;

    /// <summary>However far before or behind it.</summary>
    public static bool IsIn(in Box zone, Vector3 at) => zone.Contains(at.WithZ(zone.Center.Z));

    public static float Distance(in Box zone, Vector3 at) => ((Vector2)(zone.Nearest(at) - at)).Length;

    public static bool IsNear(in Box zone, Vector3 at) => Distance(zone, at) <= Reach;

    public static bool Takes(Collider? zone, Vector3 at, bool isTapped) =>
        isTapped || zone is { IsDestroyed: false, Bounds: var place } && IsNear(place, at);
}
