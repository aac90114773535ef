namespace Corvel.Engine;

/// <summary>
/// Draws something with materials. Shared ones are the assets themselves; its own ones are copies made at first access, which die with it.
/// A subclass answers its bounds and writes its quads in world space; it reports with `LooksChanged` and `DepthChanged` what the engine cannot see.
/// </summary>
public abstract class Renderer : Component, IAfterRead
{
    [Authored]
    Material[] Materials = []; // as written in documents and copies

    [Authored]
    Material? Material;

    [Authored]
    int ownCount;

    PropertyBlock? block;
    Material? overridden;
    Material? overriddenFrom;
    uint overriddenVersion;
    bool isRegistered;
    internal int Slot = -1; // in the drawing order

    /// <summary>What it is drawn with; without one it draws nothing.</summary>
    internal Material? Drawn
    {
        get
        {
            if (Materials.Length == 0 || Materials[0] is not { IsDestroyed: false } first)
                return null;
            return block is null ? first : Override(first);
        }
    }

    /// <summary>Further materials draw the same thing once more, over the first.</summary>
    internal int DrawnCount => Materials.Length;

    internal Material? DrawnAt(int index) =>
        index == 0 ? Drawn
        : Materials[index] is { IsDestroyed: false } m ? m
        : null;

    Material Override(Material shared)
    {
        if (overridden is not null && ReferenceEquals(overriddenFrom, shared) && overriddenVersion == shared.Version)
            return overridden;
        if (overridden is null)
            overridden = new Material(shared);
        else
            overridden.Take(shared);
        block!.ApplyTo(overridden);
        overriddenFrom = shared;
        overriddenVersion = shared.Version;
        return overridden;
    }

    void IAfterRead.AfterRead()
    {
        if (Material is not null)
            Materials = [Material, .. Materials.Skip(1)];
        Material = null;
    }

    protected internal override void OnCopied(Component original)
    {
        var from = (Renderer)original;
        if (from.block is not null)
            (block = new PropertyBlock()).Take(from.block);
        if (ownCount == 0)
            return; // its own ones are copied with it
        Materials = [.. Materials.Select((m, i) => i < ownCount && m != null ? new Material(m!) { MadeFor = this } : m!)];
    }

    /// <summary>What it draws with. All who show the material see its changes; `OwnMaterial` is a copy of the renderer's own.</summary>
    public Material? SharedMaterial
    {
        get => Materials.Length > 0 && Materials[0] != null ? Materials[0] : null;
        set
        {
            if (value is null || Materials.Length != 1)
            {
                SharedMaterials = value is null ? [] : [value, .. Materials.Skip(1)];
                return;
            }
            if (ReferenceEquals(Materials[0], value) && ownCount == 0)
                return;
            Unregister();
            (Materials[0], ownCount) = (value, 0); // sprites change their page often
            Register();
        }
    }

    /// <summary>A new array at each reading; write it back to change it.</summary>
    public Material[] SharedMaterials
    {
        get => [.. Materials];
        set
        {
            Unregister();
            Materials = [.. value];
            ownCount = 0;
            Register();
        }
    }

    /// <summary>The renderer's own copy: changing it changes nobody else. It dies with the renderer.</summary>
    public Material? OwnMaterial
    {
        get
        {
            MakeOwn();
            return SharedMaterial;
        }
        set
        {
            SharedMaterial = value;
            ownCount = value is null ? 0 : 1;
        }
    }

    public Material[] OwnMaterials
    {
        get
        {
            MakeOwn();
            return [.. Materials];
        }
        set
        {
            SharedMaterials = value;
            ownCount = value.Length;
        }
    }

    void MakeOwn()
    {
        if (ownCount >= Materials.Length)
            return;
        Unregister();
        for (int i = ownCount; i < Materials.Length; i++)
            if (Materials[i] != null)
                Materials[i] = new Material(Materials[i]) { Name = Materials[i].Name + " (Own)", MadeFor = this };
        ownCount = Materials.Length;
        Register();
    }

    /// <summary>Reads a copy of the override values, or writes them; none removes them. The shared material stays as it is.</summary>
    public PropertyBlock? Block
    {
        get
        {
            if (block is null)
                return null;
            var copy = new PropertyBlock();
            copy.Take(block);
            return copy;
        }
        set
        {
            if (value is not { IsEmpty: false })
                block = null;
            else
                (block ??= new PropertyBlock()).Take(value);
            overriddenFrom = null;
            LooksChanged();
        }
    }

    /// <summary>The upright box around what it draws, in the world, as it stands now.</summary>
    public abstract Box Bounds { get; }

    protected internal override void OnEnabled() => Register();

    protected internal override void OnDisabled() => Unregister();

    protected internal override void OnDestroyed() => FreeOwn();

    protected internal override void OnDiscarded() => FreeOwn();

    void FreeOwn()
    {
        Unregister();
        foreach (var m in Materials)
            if (ReferenceEquals(m?.MadeFor, this) && m.Users.Count == 0)
                DestroyNow(m);
    }

    internal override void Gone()
    {
        base.Gone();
        Materials = [];
        ownCount = 0;
        block = null;
        overridden = null;
        overriddenFrom = null;
    }

    /// <summary>Materials tell the renderers that show them of changes.</summary>
    void Register()
    {
        LooksChanged();
        if (!IsRunning || isRegistered)
            return;
        isRegistered = true;
        foreach (var m in Materials)
            m?.Enter(this);
    }

    void Unregister()
    {
        if (!isRegistered)
            return;
        isRegistered = false;
        foreach (var m in Materials)
            m?.Leave(this);
    }

    /// <summary>To be called when material, colour or shape have changed.</summary>
    protected void LooksChanged() => DrawOrder.Report(Slot, DrawOrder.News.Looks);

    /// <summary>To be called when the depth has changed, but not by the transform.</summary>
    protected void DepthChanged() => DrawOrder.Report(Slot, DrawOrder.News.Moved);

    /// <summary>A single upright rectangle in local space is drawn without asking again.</summary>
    internal virtual bool IsSprite(out Rectangle sprite)
    {
        sprite = default;
        return false;
    }

    /// <summary>Writes its quads in world space, in every picture: `batch.Take(quads, material)` gives the room.</summary>
    internal abstract void Write(Batch batch);

    /// <summary>Depth that counts for the order; the object's own unless the renderer knows better.</summary>
    internal virtual float Depth => Transform.World.Z;
}
