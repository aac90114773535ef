namespace Corvel.Engine;

/// <summary>A shape that touches and drops can hit. Shapes and questions only: nothing falls or bounces.</summary>
public abstract class Collider : Component
{
    internal static readonly List<Collider> Solid = [];
    internal static readonly List<Collider> Flat = [];

    static Collider() =>
        Statics.OnReset(() =>
        {
            Solid.Clear();
            Flat.Clear();
        });

    List<Collider> Peers => this is FlatCollider ? Flat : Solid;

    protected internal override void OnEnabled() => Peers.Add(this);

    protected internal override void OnDisabled() => Peers.Remove(this);

    /// <summary>The upright box around it in the world, as it stands now; real also when disabled or inactive.</summary>
    public abstract Box Bounds { get; }

    /// <summary>Borders included; a disabled one contains nothing. Solid shapes answer by their bounds, flat ones exactly.</summary>
    public bool Contains(Vector3 point) => IsActiveAndEnabled && Holds(point);

    internal virtual bool Holds(Vector3 point) => Bounds.Contains(point);

    public Vector3 Nearest(Vector3 point) => Bounds.Nearest(point);
}

/// <summary>A shape in space, hit by rays.</summary>
public abstract class SolidCollider : Collider
{
    internal bool IsHit(Ray ray, out float distance) => Bounds.Hit(ray, out distance) && IsHitExactly(ray, ref distance);

    /// <summary>The bounds are hit at that distance: is the shape?</summary>
    private protected abstract bool IsHitExactly(Ray ray, ref float distance);
}
