using System.Globalization;

namespace Corvel.TouchInput;

/// <summary>One object under one finger. The order is that in which the finger is offered.</summary>
public readonly record struct TouchHit(Transform ColliderTransform, float Distance, int FingerId, TouchPriority TouchPriority)
    : IComparable<TouchHit>
{
    public int CompareTo(TouchHit other) =>
        TouchPriority != other.TouchPriority ? TouchPriority.CompareTo(other.TouchPriority) : Distance.CompareTo(other.Distance);

    public override string ToString() =>
        string.Format(CultureInfo.InvariantCulture, "[sTouchHit: CT={0}, D={1}, FId={2}]", ColliderTransform, Distance, FingerId);
}
