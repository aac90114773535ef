/*
 * Chooses one control out of a caller's list: either the closest, or the closest in one direction.
 * The four directional methods differ only in the corners and the vector that they hand to Find,
 * which reads the control's world corners and packs them into a QuadrantInfo.
 * FindNearestSelectableInQuadrant turns that into an angle test, and Nearest runs the search with
 * it. Nothing is kept between calls, and a search without a match gives null.
 */
namespace Corvel.UI.Navigation;

public enum SelectableDirection
{
    Up,
    Down,
    Left,
    Right,
}

public static class NavigationExtensions
{
    /// <summary>
    /// More than a plain copy: Wraps is off in the result, whatever the source had. The source
    /// itself stays as it was.
    /// </summary>
    public static Engine.Navigation Clone(this Engine.Navigation navigation) => navigation with { Wraps = false };
}

/// <summary>Finds the control to which an arrow key leads. Only places across the screen count.</summary>
public static class SelectableExtensions
{
    /// <summary>
    /// The four indices run clockwise from the bottom left and must match the order in which
    /// GetWorldCorners fills its span.
    /// </summary>
    public const int BottomLeftCornerIndex = 0;
    public const int TopLeftCornerIndex = 1;
    public const int TopRightCornerIndex = 2;
    public const int BottomRightCornerIndex = 3;

    /// <summary>The edge that faces the direction, as seen when looking there.</summary>
    public readonly record struct QuadrantInfo(Vector3 LeftCorner, Vector3 RightCorner, Vector3 Direction);

    /// <summary>
    /// The list may hold nulls and the starting control itself; both drop out here. The null test
    /// has to come first, since the later ones read the candidate.
    /// </summary>
    static bool IsUsable(WidgetControl? other, WidgetControl from) =>
        other != null && !ReferenceEquals(other, from) && other.Owner.ActiveInScene && other.Navigation.Mode != NavigationMode.None;

    static WidgetControl? Nearest(WidgetControl from, IEnumerable<WidgetControl?> others, Func<WidgetControl, bool> isMeant)
    {
        WidgetControl? best = null;
        float least = float.MaxValue;
        foreach (var other in others)
        {
            if (!IsUsable(other, from) || !isMeant(other!))
                continue;
            float distance = Vector2.Distance((Vector2)from.Transform.Position, (Vector2)other!.Transform.Position);
            // Strictly less, so of two candidates at the same distance the earlier in the list
            // wins.
            if (distance < least)
            {
                best = other;
                least = distance;
            }
        }
        return best;
    }

    public static WidgetControl? FindNearestSelectable(this WidgetControl selectable, IEnumerable<WidgetControl?> others) =>
        Nearest(selectable, others, static _ => true);

    public static WidgetControl? FindNearestSelectable(
        this WidgetControl selectable,
        IEnumerable<WidgetControl?> others,
        SelectableDirection direction
    ) =>
        direction switch
        {
            SelectableDirection.Up => selectable.FindSelectableOnUp(others),
            SelectableDirection.Down => selectable.FindSelectableOnDown(others),
            SelectableDirection.Left => selectable.FindSelectableOnLeft(others),
            SelectableDirection.Right => selectable.FindSelectableOnRight(others),
            _ => null,
        };

    public static WidgetControl? FindSelectableOnUp(this WidgetControl selectable, IEnumerable<WidgetControl?> others) =>
        Find(selectable, others, TopLeftCornerIndex, TopRightCornerIndex, new Vector3(0, 1));

    /// <summary>
    /// Left and right are those of someone looking along the direction. Looking down, the left hand
    /// points to the right side of the screen, so the bottom right corner comes first.
    /// </summary>
    public static WidgetControl? FindSelectableOnDown(this WidgetControl selectable, IEnumerable<WidgetControl?> others) =>
        Find(selectable, others, BottomRightCornerIndex, BottomLeftCornerIndex, new Vector3(0, -1));

    public static WidgetControl? FindSelectableOnLeft(this WidgetControl selectable, IEnumerable<WidgetControl?> others) =>
        Find(selectable, others, BottomLeftCornerIndex, TopLeftCornerIndex, new Vector3(-1, 0));

    public static WidgetControl? FindSelectableOnRight(this WidgetControl selectable, IEnumerable<WidgetControl?> others) =>
        Find(selectable, others, TopRightCornerIndex, BottomRightCornerIndex, new Vector3(1, 0));

    static WidgetControl? Find(WidgetControl selectable, IEnumerable<WidgetControl?> others, int left, int right, Vector3 direction)
    {
        Span<Vector3> corners = stackalloc Vector3[4];
        selectable.Rect.GetWorldCorners(corners);
        return selectable.FindNearestSelectableInQuadrant(others, new QuadrantInfo(corners[left], corners[right], direction));
    }

    /// <summary>Ahead of the middle, and within a wedge that opens by 45 degrees from both ends of the edge.</summary>
    public static WidgetControl? FindNearestSelectableInQuadrant(
        this WidgetControl selectable,
        IEnumerable<WidgetControl?> others,
        QuadrantInfo quadrant
    )
    {
        var from = selectable.Transform.Position;
        return Nearest(selectable, others, other =>
        {
            // Take a control with corners (0,0) and (2,1), looking up. A candidate at (3,3) lies
            // about 27 degrees clockwise of the right corner (2,1) and passes; one at (5,2) lies
            // about 72 degrees off and fails.
            var at = other.Transform.Position;
            return MathF.Abs(GetSignedAngle(quadrant.Direction, at - from)) <= 90
                && GetSignedAngle(quadrant.Direction, at - quadrant.LeftCorner) >= -45
                && GetSignedAngle(quadrant.Direction, at - quadrant.RightCorner) <= 45;
        });
    }

    /// <summary>The angle between two directions in degrees; clockwise is positive.</summary>
    public static float GetSignedAngle(Vector3 from, Vector3 to)
    {
        float lengths = MathF.Sqrt((from.X * from.X + from.Y * from.Y) * (to.X * to.X + to.Y * to.Y));
        // A vector of no length has no direction; zero is returned before the division below could
        // give NaN.
        if (lengths < 1e-15f)
            return 0;
        // Rounding can push the cosine just past 1, for which Acos would give NaN, hence the
        // clamp.
        float angle = MathF.Acos(Numbers.Clamp((from.X * to.X + from.Y * to.Y) / lengths, -1, 1)) * 57.29578f;
        // Acos knows no side, so the cross product gives the sign. From up (0,1) to right (1,0) it
        // is -1, which yields +90.
        return from.X * to.Y - from.Y * to.X < 0 ? angle : -angle;
    }
}
