/*
 * Helps start-up code to keep and copy engine objects, passing over empty entries.
 */
namespace Corvel.Initialization;

public static class InitializerUtility
{
    /// <summary>
    /// For a component its owner is kept; objects that are neither scene objects nor components are
    /// skipped.
    /// </summary>
    public static void DontDestroyOnLoad(EngineObject?[]? objects)
    {
        foreach (var o in objects ?? [])
            if (o != null)
                ((o as SceneObject) ?? (o as Component)?.Owner)?.Keep();
    }

    /// <summary>
    /// The result can be shorter than the input, so indexes need not match.
    /// </summary>
    public static T[] Instantiate<T>(T?[]? templates)
        where T : EngineObject => [.. (templates ?? []).Where(t => t != null).Select(t => EngineObject.Copy(t!))];

    /// <summary>
    /// Gives null for an empty path or when no asset of that type is found.
    /// </summary>
    public static T? CreateResourceInstance<T>(string path)
        where T : EngineObject =>
        string.IsNullOrEmpty(path) || Assets.ByPath<T>(path) is not { } template ? null : EngineObject.Copy(template);
}
