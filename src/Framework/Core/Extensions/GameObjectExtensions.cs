/*
 * Finds or adds components and sets layers or hide flags on scene objects. The overloads for
 * components and layer names only translate their argument and pass it on.
 */
namespace Corvel.Extensions;

public static class GameObjectExtensions
{
    public static T GetOrAddComponent<T>(this SceneObject self)
        where T : Component
    {
        Need.Alive(self, nameof(self));
        // Add runs only when Get gives null, so a second call finds the component the first one
        // added.
        return self.Get<T>() ?? self.Add<T>();
    }

    public static T GetOrAddComponent<T>(this Component self)
        where T : Component
    {
        Need.Alive(self, nameof(self));
        return self.Owner.GetOrAddComponent<T>();
    }

    public static void ChangeLayersRecursively(this SceneObject self, string layerName) =>
        self.ChangeLayersRecursively(Layers.ByName(layerName));

    public static void ChangeLayersRecursively(this SceneObject self, int layer)
    {
        Need.Alive(self, nameof(self));
        self.SetLayer(layer, true);
    }

    public static void SetLayer(this SceneObject self, string layerName, bool isRecursive)
    {
        Need.Alive(self, nameof(self));
        self.SetLayer(Layers.ByName(layerName), isRecursive);
    }

    /// <summary>
    /// The flags replace the old ones rather than being merged in. A parent is set before its
    /// children, and the recursion goes down through all levels.
    /// </summary>
    public static void SetHideFlags(this SceneObject self, HideFlags flags, bool isRecursive = false)
    {
        Need.Alive(self, nameof(self));
        self.HideFlags = flags;
        if (isRecursive)
            foreach (var child in self.Children)
                child.SetHideFlags(flags, true);
    }
}
