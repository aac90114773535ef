namespace Corvel.Engine;

/// <summary>Place, turn and size of a scene object, and its way through the tree. Whatever is read is current in the same call.</summary>
public class Transform : Component
{
    Vector3 position; // beside the place in the world: what moves needs both
    Affine world;
    Quaternion rotation = Quaternion.Identity;
    Vector3 scale = Vector3.One;
    Vector3 euler;
    bool hasEuler = true;
    internal Transform? ParentPlace; // of the parent
    internal int Below; // children
    Stale stale = Stale.All; // of the place in the world
    float squash;

    enum Stale : byte
    {
        Nothing,
        Origin,
        All,
    }

    internal bool Dirty
    {
        set => stale = value ? Stale.All : Stale.Nothing;
    }
    internal int Slot = -1; // in the drawing order

    public Vector3 LocalPosition
    {
        get => position;
        set
        {
            position = value;
            if (stale == Stale.Nothing && Below == 0)
                MoveAlone();
            else
                Changed(Stale.Origin);
        }
    }
    public virtual Vector3 LocalScale
    {
        get => scale;
        set
        {
            scale = value;
            Changed();
        }
    }
    public Quaternion LocalRotation
    {
        get => rotation;
        set
        {
            rotation = value.Normalized;
            hasEuler = false;
            Changed();
        }
    }

    /// <summary>Degrees from 0 to 360. Writing one angle keeps the other two as they were written.</summary>
    public Vector3 LocalEuler
    {
        get
        {
            if (!hasEuler)
            {
                euler = rotation.EulerAngles;
                hasEuler = true;
            }
            return euler;
        }
        set
        {
            euler = new Vector3(Wrap(value.X), Wrap(value.Y), Wrap(value.Z));
            rotation = Quaternion.Euler(euler);
            hasEuler = true;
            Changed();
        }
    }

    static float Wrap(float degrees) =>
        degrees is >= 0 and < 360 ? degrees
        : Numbers.Repeat(degrees, 360) is var r && r >= 360 ? 0
        : r;

    /// <summary>Angle about z, in degrees.</summary>
    public float LocalAngle
    {
        get => LocalEuler.Z;
        set => LocalEuler = LocalEuler.WithZ(value);
    }

    /// <summary>By how much it looks wider and lower than it is, as a share of its size. Only its looks: nothing else changes.</summary>
    public float Squash
    {
        get => squash;
        set
        {
            squash = value;
            Changed();
        }
    }

    /// <summary>The place in the world as axes and origin.</summary>
    public ref readonly Affine World
    {
        get
        {
            if (stale != Stale.Nothing)
                Compute();
            return ref world;
        }
    }

    void Compute()
    {
        if (stale == Stale.All)
            Affine.Compose(in WorldAbove, position, rotation, squash == 0 ? LocalScale : Squashed, out world);
        else
            world.Position = WorldAbove.Point(position);
        stale = Stale.Nothing;
    }

    Vector3 Squashed => Vector3.Scale(LocalScale, new Vector3(1 + squash, 1 - squash, 1));

    ref readonly Affine WorldAbove => ref ParentPlace is { } above ? ref above.World : ref Affine.Identity;

    /// <summary>What carries nothing is placed at once, while it is at hand: to come back to thousands of them costs more.</summary>
    void MoveAlone()
    {
        world.Position = WorldAbove.Point(position);
        DrawOrder.Move(Slot, in world);
    }

    public Vector3 Position
    {
        get => World.Position;
        set => LocalPosition = Parent is { } p && !p.IsDestroyed ? p.World.Inverse.Point(value) : value;
    }

    /// <summary>Product of the rotations above; mirrors are ignored.</summary>
    public Quaternion Rotation
    {
        get => Parent is { } p ? p.Rotation * rotation : rotation;
        set => LocalRotation = Parent is { } p ? p.Rotation.Inverse * value : value;
    }

    public Vector3 Euler
    {
        get => Parent is null ? LocalEuler : Rotation.EulerAngles;
        set
        {
            if (Parent is null)
                LocalEuler = value;
            else
                Rotation = Quaternion.Euler(value);
        }
    }

    /// <summary>Product of the local scales per axis, with signs. Setting it divides the parent's out.</summary>
    public Vector3 WorldScale
    {
        get => Parent is { } p ? Vector3.Scale(p.WorldScale, LocalScale) : LocalScale;
        set => LocalScale = Parent is { } p ? Divide(value, p.WorldScale) : value;
    }

    static Vector3 Divide(Vector3 a, Vector3 b) => new(b.X == 0 ? 0 : a.X / b.X, b.Y == 0 ? 0 : a.Y / b.Y, b.Z == 0 ? 0 : a.Z / b.Z);

    public Vector3 Right => Rotation * Vector3.Right;
    public Vector3 Forward => Rotation * Vector3.Forward;

    /// <summary>Where its upper side points. Setting it turns the object in the picture plane; zero changes nothing.</summary>
    public Vector3 Up
    {
        get => Rotation * Vector3.Up;
        set
        {
            if (value.X == 0 && value.Y == 0)
                return;
            Rotation = Quaternion.Euler(0, 0, MathF.Atan2(-value.X, value.Y) * Numbers.ToDegrees);
        }
    }

    public Vector3 ToWorld(Vector3 local) => World.Point(local);

    public Vector3 ToLocal(Vector3 inWorld) => World.Inverse.Point(inWorld);

    /// <summary>From local to world, turned and scaled, but not moved.</summary>
    public Vector3 VectorToWorld(Vector3 local) => World.Direction(local);

    public void Place(Vector3 position, Quaternion rotation)
    {
        Position = position;
        Rotation = rotation;
    }

    public void PlaceLocally(Vector3 position, Quaternion rotation)
    {
        LocalPosition = position;
        LocalRotation = rotation;
    }

    /// <summary>Setting it keeps the place in the world.</summary>
    public Transform? Parent
    {
        get => owner?.Parent?.transform;
        set => MoveUnder(value, true);
    }

    public void MoveUnder(Transform? parent, bool keepWorld = true) => Owner.MoveUnder(parent?.Owner, keepWorld);

    public int ChildCount => Owner.Children.Count;

    public Transform Child(int index) => Owner.Children[index].transform;

    public int SiblingIndex
    {
        get => Owner.SiblingIndex;
        set => Owner.SiblingIndex = value;
    }

    /// <summary>Itself or anywhere below.</summary>
    public bool IsUnder(Transform? other)
    {
        for (var t = this; t is not null; t = t.Parent)
            if (ReferenceEquals(t, other))
                return true;
        return false;
    }

    internal void SetLocally(Vector3 position, Quaternion rotation, Vector3 euler, Vector3 scale)
    {
        this.position = position;
        this.rotation = rotation;
        this.euler = euler;
        hasEuler = true;
        this.scale = scale;
        Changed();
    }

    internal void TakePlace(Transform from) => SetLocally(from.position, from.rotation, from.LocalEuler, from.LocalScale);

    /// <summary>Derived places below are computed anew when somebody asks; renderers are told once.</summary>
    internal void Changed() => Changed(Stale.All);

    void Changed(Stale what)
    {
        if (stale >= what)
            return; // then all below is too
        if (stale == Stale.Nothing)
            DrawOrder.Report(Slot, DrawOrder.News.Moved);
        stale = what;
        if (Below > 0)
            ChangedBelow(what);
    }

    void ChangedBelow(Stale what)
    {
        var children = owner.children;
        for (int i = 0; i < children.Count; i++)
            children[i].transform.Changed(what);
    }

    /// <summary>Called when it has got another parent.</summary>
    internal virtual void Rehome(bool keepPlace) { }

    /// <summary>The place in the world is kept by giving the local values anew.</summary>
    internal void Rebase(Transform? oldParent, Transform? newParent)
    {
        Vector3 place = Position;
        Vector3 size = WorldScale;
        Quaternion from = oldParent?.Rotation ?? Quaternion.Identity;
        Quaternion to = newParent?.Rotation ?? Quaternion.Identity;
        position = newParent is null ? place : newParent.World.Inverse.Point(place);
        scale = newParent is null ? size : Divide(size, newParent.WorldScale);
        if (!from.Equals(to))
        {
            rotation = (to.Inverse * (from * rotation)).Normalized;
            hasEuler = false;
        }
    }
}
