namespace Corvel.Engine;

/// <summary>Things without a place in a scene: textures, meshes, materials, clips, data.</summary>
public abstract class Asset : EngineObject
{
    /// <summary>The resource path it came from, or none.</summary>
    public string? Path { get; internal set; }

    /// <summary>
    /// True for what came from a path, since others may hold it too. Destroying it only frees its data, which returns at the next use.
    /// </summary>
    internal bool IsShared { get; set; }

    private protected sealed override void Remove() => OnReleased();

    internal void Free() => OnReleased();

    protected virtual void OnReleased() { }

    /// <summary>Makes the copy for `Copy`, which gives it the name.</summary>
    protected internal virtual Asset Duplicate() => throw new NotSupportedException($"A {GetType().Name} cannot be copied.");
}
