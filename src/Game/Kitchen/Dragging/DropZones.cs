namespace Corvel.QZB;

/// <summary>What is let go beside its goal was meant for it.</summary>
static class DropZones
{
    public const float Reach = 120;

    public static float Distance(in Box zone, Vector3 at) => ((Vector2)(zone.Nearest(at) - at)).Length;

    public static bool IsNear(in Box zone, Vector3 at) => Distance(zone, at) <= Reach;
}
