/*
 * Keeps a list of property values keyed by id: setters write straight into an entry through a
 * reference, and ApplyTo later pushes the entries onto a material.
 */
using System.Runtime.InteropServices;

namespace Corvel.Engine;

/// <summary>Values that stand in for a shared material's own on one renderer. Change one and write it back to the renderer.</summary>
public sealed class PropertyBlock
{
    internal readonly List<Material.Value> Values = [];

    /// <summary>
    /// The reference points into the list's own storage, so use it before anything else is added:
    /// when the list grows its items move, and a write through an older reference would be lost.
    /// </summary>
    ref Material.Value Own(int id)
    {
        var all = CollectionsMarshal.AsSpan(Values);
        for (int i = 0; i < all.Length; i++)
            if (all[i].Id == id)
                return ref all[i];
        Values.Add(new Material.Value { Id = id });
        return ref CollectionsMarshal.AsSpan(Values)[^1];
    }

    public bool IsEmpty => Values.Count == 0;

    public void SetFloat(string property, float value) => SetFloat(Shaders.Property(property), value);

    public void SetFloat(int property, float value) => Own(property).Vector.X = value;

    public void SetColor(string property, Color value) => SetVector(Shaders.Property(property), value);

    public void SetVector(int property, Vector4 value) => Own(property).Vector = value;

    public float GetFloat(string property) => Own(Shaders.Property(property)).Vector.X;

    internal void Take(PropertyBlock other)
    {
        Values.Clear();
        Values.AddRange(other.Values);
    }

    internal void ApplyTo(Material material)
    {
        // A set texture decides the call first. The two blend factors go as the single number in
        // X; all other entries, single floats included, go as whole vectors.
        foreach (ref readonly var v in CollectionsMarshal.AsSpan(Values))
            if (v.Texture is not null)
                material.SetTexture(v.Id, v.Texture);
            else if (v.Id == Shaders.SrcBlend || v.Id == Shaders.DstBlend)
                material.SetFloat(v.Id, v.Vector.X);
            else
                material.SetVector(v.Id, v.Vector);
    }
}
