namespace Corvel.Engine;

/// <summary>Values that stand in for a shared material's own on one renderer.</summary>
public sealed class PropertyBlock
{
    internal readonly List<Material.Value> Values = [];

    ref Material.Value Own(int id)
    {
        var span = System.Runtime.InteropServices.CollectionsMarshal.AsSpan(Values);
        for (int i = 0; i < span.Length; i++) if (span[i].Id == id) return ref span[i];
        Values.Add(new Material.Value { Id = id });
        return ref System.Runtime.InteropServices.CollectionsMarshal.AsSpan(Values)[^1];
    }

    public bool IsEmpty => Values.Count == 0;
    public void Clear() => Values.Clear();
    public void SetFloat(string property, float value) => Own(Shaders.Property(property)).Vector.X = value;
    public void SetColor(string property, Color value) => Own(Shaders.Property(property)).Vector = value;
    public void SetVector(string property, Vector4 value) => Own(Shaders.Property(property)).Vector = value;
    public void SetTexture(string property, Texture? value) { ref var own = ref Own(Shaders.Property(property)); (own.Texture, own.Vector) = (value, new Vector4(1, 1)); }
    public float GetFloat(string property) => Own(Shaders.Property(property)).Vector.X;
    public Color GetColor(string property) => Own(Shaders.Property(property)).Vector;
    public Texture? GetTexture(string property) => Own(Shaders.Property(property)).Texture;
}

/// <summary>Draws something with materials. Shared ones are the assets themselves; its own ones are copies made at first access.</summary>
public abstract class Renderer : Component, IAfterRead
{
    [Authored] Material[] Materials = []; // as written in documents and copies
    [Authored] Material? Material;
    [Authored] int ownCount;
    bool isRegistered;
    Material? overridden;
    internal int Slot = -1;

    /// <summary>What it is first drawn with; none draws nothing.</summary>
    internal Material? Drawn => overridden ?? (Materials.Length > 0 && Materials[0] is { IsDestroyed: false } m ? m : null);
    internal Material? DrawnAt(int part) => part == 0 ? Drawn : part < Materials.Length && Materials[part] is { IsDestroyed: false } m ? m : Drawn;

    void IAfterRead.AfterRead()
    {
        if (Material is not null) Materials = [Material, .. Materials.Skip(1)];
        Material = null;
    }

    protected internal override void OnCopied(Component original)
    {
        if (ownCount == 0) return; // its own ones are copied with it
        Materials = [.. Materials.Select((m, i) => i < ownCount && m != null ? new Material(m!) : m!)];
    }

    public Material? SharedMaterial
    {
        get => Materials.Length > 0 && Materials[0] != null ? Materials[0] : null;
        set
        {
            if (value is null || Materials.Length != 1) { SharedMaterials = value is null ? [] : [value, .. Materials.Skip(1)]; return; }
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
            (Materials, ownCount) = ([.. value], 0);
            Register();
        }
    }

    /// <summary>The renderer's own copy: changing it changes nobody else. It dies with the renderer.</summary>
    public Material? OwnMaterial
    {
        get => OwnMaterials is [var first, ..] ? first : null;
        set { SharedMaterial = value; ownCount = value is null ? 0 : 1; }
    }

    public Material[] OwnMaterials
    {
        get
        {
            if (ownCount < Materials.Length)
            {
                Unregister();
                for (int i = ownCount; i < Materials.Length; i++) if (Materials[i] != null) Materials[i] = new Material(Materials[i]) { Name = Materials[i].Name + " (Own)" };
                ownCount = Materials.Length;
                Register();
            }
            return Materials;
        }
        set { SharedMaterials = value; ownCount = value.Length; }
    }

    /// <summary>Reads into a block, or sets one; none removes it. The shared material stays as it is.</summary>
    public PropertyBlock? Block
    {
        get;
        set
        {
            field = value is { IsEmpty: false } ? value : null;
            Unregister();
            overridden = null;
            if (field is not null && SharedMaterial is { } shared)
            {
                overridden = new Material(shared);
                foreach (var v in field.Values)
                    if (v.Texture is not null) overridden.SetTexture(v.Id, v.Texture);
                    else if (v.Id == Shaders.Color) overridden.Color = v.Vector;
                    else overridden.SetVector(v.Id, v.Vector);
            }
            Register();
        }
    }

    /// <summary>The upright box around what it draws, in the world, as it stands now.</summary>
    public abstract Box Bounds { get; }

    protected internal override void OnEnabled() => Register();
    protected internal override void OnDisabled() => Unregister();
    protected internal override void OnDestroyed()
    {
        Unregister();
        for (int i = 0; i < ownCount && i < Materials.Length; i++) if (Materials[i]?.Users.Count == 0) DestroyNow(Materials[i]);
    }

    /// <summary>Materials tell the renderers that show them of changes.</summary>
    void Register()
    {
        DrawOrder.Report(Slot, DrawOrder.News.Looks);
        if (!IsRunning || isRegistered) return;
        isRegistered = true;
        foreach (var m in Materials) Use(m);
        Use(overridden);
    }

    void Use(Material? m)
    {
        if (m is null) return;
        m.Users.Add(this);
        m.MainTexture?.ReadAhead();
        foreach (var v in m.Values) v.Texture?.ReadAhead();
    }

    void Unregister()
    {
        if (!isRegistered) return;
        isRegistered = false;
        foreach (var m in Materials) m?.Users.Remove(this);
        overridden?.Users.Remove(this);
    }

    /// <summary>A single upright rectangle in local space is drawn without asking again.</summary>
    internal virtual bool IsSprite(out Rectangle sprite)
    {
        sprite = default;
        return false;
    }

    /// <summary>Writes its quads in world space, in every picture.</summary>
    internal abstract void Write(Batch batch);

    /// <summary>Depth that counts for the order; the object's own unless the renderer knows better.</summary>
    internal virtual float Depth => Transform.World.Z;
}
