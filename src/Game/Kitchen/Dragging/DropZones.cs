namespace Corvel.QZB;

/// <summary>How near a thing is to where it belongs.</summary>
static class DropZones
{
    public const float Reach = 120;
    public const float Radius = 200;

    /// <summary>However far before or behind it.</summary>
    public static bool IsIn(in Box zone, Vector3 at) => zone.Contains(at.WithZ(zone.Center.Z));

    public static float Distance(in Box zone, Vector3 at) => ((Vector2)(zone.Nearest(at) - at)).Length;

    public static bool IsNear(in Box zone, Vector3 at) => Distance(zone, at) <= Reach;

    /// <summary>Where a hand brings what goes into a bowl. What hangs above that may be outside of where it counts.</summary>
    public static Vector3 GoalOf(Bowl? bowl) =>
        bowl?.m_DraggingZone is { IsDestroyed: false } zone ? zone.Bounds.Center
        : bowl?.m_AddIngredientAnchor is { IsDestroyed: false } anchor ? anchor.Position
        : default;

    /// <summary>Where a thing hangs: at the anchor, or over the middle of what is in the bowl.</summary>
    public static Vector3 PlaceOver(Bowl? bowl, Transform anchor, bool isCentred) =>
        isCentred && bowl?.BowlContentController?.CurrentBowlContent is { } content
            ? anchor.Position.WithX(content.Transform.Position.X)
            : anchor.Position;

    /// <summary>To the zone of a bowl; one without has a circle round its middle, and nothing is near that.</summary>
    public static float Distance(Bowl? bowl, Vector3 middle, Vector3 at) =>
        bowl is not { IsDestroyed: false } ? float.PositiveInfinity
        : bowl.m_DraggingZone is { IsDestroyed: false } zone ? Distance(zone.Bounds, at)
        : Vector2.Distance(at, middle) is var distance && distance > Radius ? distance
        : 0;
}
