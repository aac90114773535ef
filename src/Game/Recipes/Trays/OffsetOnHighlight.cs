namespace Corvel.QZB;

/// <summary>Moves aside while its thing is chosen.</summary>
public class OffsetOnHighlight : Component, IHighlightHandler
{
    [Authored]
    Vector3 _offset;

    Vector3? _initialPosition;
    public Vector3 InitialPosition => _initialPosition ??= Transform.LocalPosition;

    public virtual void OnHighlight() => Transform.LocalPosition = InitialPosition + _offset;

    public virtual void OnUnhighlight() => Transform.LocalPosition = InitialPosition;
}
