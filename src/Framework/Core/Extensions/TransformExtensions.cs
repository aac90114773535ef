/*
 * Searches a transform tree by name, builds paths and sets local or world scale.
 */
namespace Corvel.Extensions;

public static class TransformExtensions
{
    /// <summary>
    /// Self is tested too, parents come before their children, and part of a name is enough.
    /// Matches are added to found, which is not cleared first.
    /// </summary>
    public static void FindChildrenByName(this Transform self, List<Transform> found, string name, bool ignoreCase = false)
    {
        if (
            self.Name.Contains(name, ignoreCase ? StringComparison.InvariantCultureIgnoreCase : StringComparison.InvariantCulture)
            || self.Name.Contains(name, ignoreCase ? StringComparison.CurrentCultureIgnoreCase : StringComparison.CurrentCulture)
        )
            found.Add(self);
        for (int i = 0; i < self.ChildCount; i++)
            self.Child(i).FindChildrenByName(found, name, ignoreCase);
    }

    /// <summary>
    /// The root's own name is left out: for C under B under A, root A gives "B/C". If root is null
    /// or no ancestor, the path starts at the topmost parent.
    /// </summary>
    public static string GetRelativePath(this Transform self, Transform? root = null)
    {
        Need.Alive(self, nameof(self));
        string path = self.Name;
        for (var t = self.Parent; t is not null && !ReferenceEquals(t, root); t = t.Parent)
            path = t.Name + "/" + path;
        return path;
    }

    public static void ResetLocalValues(this Transform self)
    {
        self.LocalScale = Vector3.One;
        self.LocalPosition = Vector3.Zero;
        self.LocalEuler = Vector3.Zero;
    }

    public static void SetIdentity(this Transform self)
    {
        Need.Alive(self, nameof(self));
        self.LocalScale = Vector3.One;
        self.PlaceLocally(Vector3.Zero, Quaternion.Identity);
    }

    /// <summary>
    /// Scales the local value by target over current: with local 3, world 6 and target 12 the local
    /// scale becomes 6. No axis of the world scale may be 0, or the division gives no finite
    /// number.
    /// </summary>
    public static void SetLossyScale(this Transform self, Vector3 scale)
    {
        Vector3 local = self.LocalScale;
        Vector3 world = self.WorldScale;
        self.LocalScale = new Vector3(scale.X * local.X / world.X, scale.Y * local.Y / world.Y, scale.Z * local.Z / world.Z);
    }
}
