namespace Corvel.Engine;

/// <summary>Code used an object that is gone.</summary>
public sealed class DestroyedObjectException(string type, string name)
    : InvalidOperationException($"The {type} '{name}' has been destroyed.");

/// <summary>
/// Base of scene objects, components, data assets, textures, meshes, clips. A destroyed one compares equal to null;
/// `?.`, `is null` and unconstrained generic code do not see that.
/// </summary>
public abstract class EngineObject
{
    static int lastId;

    internal bool Marked;
    internal bool Dying;
    internal EngineObject? Twin; // its copy, while the tree is copied

    public int Id { get; } = Interlocked.Increment(ref lastId);
    public virtual string Name { get; set; } = "";
    public bool IsDestroyed { get; private protected set; }

    /// <summary>Gone, or going at the end of the frame; also when something above it is.</summary>
    public virtual bool IsDoomed => IsDestroyed || Marked;

    public static bool operator ==(EngineObject? a, EngineObject? b) =>
        ReferenceEquals(a, b) || (a is null || a.IsDestroyed) && (b is null || b.IsDestroyed);

    public static bool operator !=(EngineObject? a, EngineObject? b) => !(a == b);

    public override bool Equals(object? other) => ReferenceEquals(this, other);

    public override int GetHashCode() => Id;

    public override string ToString() => $"{(IsDestroyed ? "destroyed" : Name)} ({GetType().Name})";

    /// <summary>For interface variables, where `== null` does not see destruction.</summary>
    public static bool Alive(object? x) => x is EngineObject o ? !o.IsDestroyed : x is not null;

    /// <summary>Destroys in the removal step of this frame; until then everything stays alive and visible to code.</summary>
    public static void Destroy(EngineObject? x)
    {
        if (x is null || x.IsDestroyed || x.Marked)
            return;
        x.Marked = true;
        Removal.Add(x);
    }

    /// <summary>Destroys inside this call. Mostly `Destroy` is right: others may still be busy with the object in this frame.</summary>
    public static void DestroyNow(EngineObject? x)
    {
        if (x is null || x.IsDestroyed || x.Dying)
            return;
        if (x is Asset { IsShared: true } shared)
        {
            shared.Marked = false;
            shared.Free();
            return;
        }
        x.Dying = true;
        x.Remove();
        x.IsDestroyed = true;
    }

    /// <summary>A copy with the authored fields as they stand now. A component is copied with its object; its copy is answered.</summary>
    public static T Copy<T>(T original, Transform? parent = null, bool keepWorld = false)
        where T : EngineObject
    {
        if (original == null)
            throw new ArgumentNullException(nameof(original));
        return (T)Copier.Copy(original, parent, null, keepWorld);
    }

    /// <summary>A copy at a place in the world.</summary>
    public static T Copy<T>(T original, Vector3 position, Quaternion rotation, Transform? parent = null)
        where T : EngineObject
    {
        if (original == null)
            throw new ArgumentNullException(nameof(original));
        return (T)Copier.Copy(original, parent, (position, rotation), false);
    }

    /// <summary>Gives up what the object holds. Called once.</summary>
    private protected abstract void Remove();

    private protected void CheckAlive()
    {
        if (IsDestroyed)
            throw new DestroyedObjectException(GetType().Name, Name);
    }
}
