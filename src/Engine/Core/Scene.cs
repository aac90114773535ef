namespace Corvel.Engine;

/// <summary>A loaded tree of objects with a name.</summary>
public sealed class Scene(string name, int buildIndex = -1)
{
    internal readonly List<SceneObject> roots = [];

    public string Name { get; } = name;

    /// <summary>Place in the list of shipped scenes, -1 for one made in code.</summary>
    public int BuildIndex { get; } = buildIndex;
    public bool IsLoaded { get; internal set; }
    public IReadOnlyList<SceneObject> Roots => roots;

    internal void Adopt(SceneObject root)
    {
        roots.Add(root);
        root.Scene = this;
        Scenes.TreeVersion++;
        root.SetActiveFlags(true);
    }
}
