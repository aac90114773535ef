/*
 * Adds or removes shared materials by editing a pooled copy of the list and assigning the result
 * once, as a new array.
 */
namespace Corvel.Extensions;

public static class RendererExtensions
{
    public static void AddSharedMaterials(this Renderer self, IList<Material> materials)
    {
        Need.Alive(self, nameof(self));
        ArgumentNullException.ThrowIfNull(materials);
        using var lease = Pooled<Material>.Borrow(out var all);
        all.AddRange(self.SharedMaterials);
        // Testing against the growing list also drops repeats within materials.
        foreach (var material in materials)
            if (!all.Contains(material))
                all.Add(material);
        self.SharedMaterials = [.. all];
    }

    public static void RemoveSharedMaterials(this Renderer self, IList<Material> materials)
    {
        Need.Alive(self, nameof(self));
        ArgumentNullException.ThrowIfNull(materials);
        using var lease = Pooled<Material>.Borrow(out var all);
        all.AddRange(self.SharedMaterials);
        // Each entry removes one occurrence: A, B, A without A leaves B, A. Absent materials are
        // ignored.
        foreach (var material in materials)
            all.Remove(material);
        self.SharedMaterials = [.. all];
    }
}
