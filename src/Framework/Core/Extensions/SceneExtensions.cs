/*
 * Finds the first component of a type on a scene's root objects, without looking at their
 * children.
 */
namespace Corvel.Extensions;

public static class SceneExtensions
{
    public static bool TryGetRootComponent<T>(this Scene self, out T? component)
        where T : class
    {
        // It is still null after a failed search, since only a hit is non-null.
        component = null;
        foreach (var root in self.Roots)
            if (root != null && (component = root.Get<T>()) is not null)
                return true;
        return false;
    }

    public static T? FindRootComponent<T>(this Scene self)
        where T : class => self.TryGetRootComponent(out T? found) ? found : null;
}
