/*
 * Merges the bounds of an object's renderers into one box. Without includeChildren only the
 * object's own renderers count, and includeInactive is then not read.
 */
namespace Corvel.Extensions;

public static class ComponentExtensions
{
    /// <summary>The box around all renderers; it always encloses the world's origin too.</summary>
    public static Box GetCompositeRendererBounds(this Component self, bool includeChildren = false, bool includeInactive = false)
    {
        Need.Alive(self, nameof(self));
        // The borrowed list belongs to this call only and must not outlive the lease.
        using var lease = Pooled<Renderer>.Borrow(out var renderers);
        if (includeChildren)
            self.Owner.GetAllInChildren(renderers, includeInactive);
        else
            self.Owner.GetAll(renderers);
        Box box = default;
        foreach (var renderer in renderers)
            box.Enclose(renderer.Bounds);
        return box;
    }
}
