namespace Corvel.Engine;

/// <summary>Where scenes come from; `SceneFiles` reads them from documents.</summary>
public interface ISceneSource
{
    /// <summary>Names in build order; the first is the start-up scene.</summary>
    IReadOnlyList<string> Names { get; }

    /// <summary>Reads ahead on other threads; none when nothing is to be done.</summary>
    Task? Prepare(string name);

    /// <summary>The root object, not yet woken and part of no scene; none when there is no such scene.</summary>
    SceneObject? Read(string name);
}

/// <summary>Loads and unloads scenes.</summary>
public static class Scenes
{
    static readonly List<Scene> loaded = [];
    static readonly List<(Scene Scene, Operation Operation)> unloading = [];
    static readonly List<Loading> loading = [];
    static Scene? active;

    /// <summary>A number that changes whenever some object gets another parent, order, activity, renderer or layer.</summary>
    public static int TreeVersion;

    internal static Scene Kept { get; private set; } = new("Kept") { IsLoaded = true };
    internal static IEnumerable<Scene> AllWithKept => [.. loaded, Kept];

    public static ISceneSource? Source { get; set; }
    public static IReadOnlyList<Scene> Loaded => loaded;

    /// <summary>Raised after each load, when the objects have woken. The flag tells whether the scene was added to the others.</summary>
    public static event Action<Scene, bool>? SceneLoaded;
    public static event Action<Scene>? SceneUnloaded;

    static Scenes() =>
        Statics.OnReset(() =>
        {
            foreach (var scene in AllWithKept)
            foreach (var root in scene.roots.ToArray())
                EngineObject.DestroyNow(root);
            loaded.Clear();
            unloading.Clear();
            loading.Clear();
            active = null;
            Source = null;
            SceneLoaded = null;
            SceneUnloaded = null;
        });

    /// <summary>The scene that new root objects go to.</summary>
    public static Scene Active
    {
        get => Current;
        set => active = value;
    }

    internal static Scene Current
    {
        get
        {
            if (active is { IsLoaded: true } || active is { BuildIndex: >= 0 } && loaded.Count == 0)
                return active;
            if (loaded.Count > 0)
                return active = loaded[^1];
            return active = Create("Untitled");
        }
    }

    /// <summary>Announces the scene that will be loaded first, so that its name and index can be asked for.</summary>
    public static void Announce(string name) => active = new Scene(name, IndexOf(name));

    public static int IndexOf(string name)
    {
        if (Source is null)
            return -1;
        for (int i = 0; i < Source.Names.Count; i++)
            if (Source.Names[i] == name)
                return i;
        return -1;
    }

    public static Scene Create(string name)
    {
        var scene = new Scene(name) { IsLoaded = true };
        loaded.Add(scene);
        return scene;
    }

    public static Scene? ByName(string name) => loaded.Find(s => s.Name == name);

    /// <summary>Loads at once: all has woken when the call returns. An unknown name gives none and an error in the log.</summary>
    public static Scene? Load(string name, bool added = false)
    {
        SceneObject? root = null;
        Guarded.Call(() => root = Source?.Read(name));
        if (root is null)
        {
            Log.Error($"There is no scene '{name}'.");
            return null;
        }
        if (!added)
            foreach (var old in loaded.ToArray())
                Close(old);
        var scene = new Scene(name, IndexOf(name)) { IsLoaded = true };
        bool first = loaded.Count == 0;
        loaded.Add(scene);
        if (!added || first)
            active = scene;
        scene.Adopt(root);
        root.WakeAll();
        SceneLoaded.InvokeEach(scene, added);
        return scene;
    }

    public static Scene? Load(int buildIndex, bool added = false) => Load(Source?.Names.ElementAtOrDefault(buildIndex) ?? "", added);

    sealed class Loading(string name, bool added, Task? reading, Operation<Scene> operation)
    {
        public readonly string Name = name;
        public readonly bool Added = added;
        public readonly Task? Reading = reading;
        public readonly Operation<Scene> Operation = operation;
    }

    /// <summary>Loads in a later frame. An unknown name gives an operation that has failed.</summary>
    public static Operation<Scene> LoadLater(string name, bool added = false)
    {
        var operation = new Operation<Scene>();
        if (IndexOf(name) < 0)
            operation.Fail($"There is no scene '{name}'.");
        else
            loading.Add(new Loading(name, added, Source!.Prepare(name), operation));
        return operation;
    }

    /// <summary>Its objects go at the end of this frame, the completion comes in the next one.</summary>
    public static Operation Unload(Scene scene)
    {
        var operation = new Operation();
        if (!scene.IsLoaded)
            operation.Fail($"The scene '{scene.Name}' is not loaded.");
        else
            unloading.Add((scene, operation));
        return operation;
    }

    public static Operation Unload(string name)
    {
        if (ByName(name) is { } scene)
            return Unload(scene);
        var operation = new Operation();
        operation.Fail($"The scene '{name}' is not loaded.");
        return operation;
    }

    internal static void FinishLoads()
    {
        for (int i = 0; i < loading.Count; i++) // in order of request
        {
            var next = loading[i];
            if (next.Reading is { IsCompleted: false })
                return;
            loading.RemoveAt(i--);
            if (Load(next.Name, next.Added) is { } scene)
                next.Operation.Finish(scene);
            else
                next.Operation.Fail($"The scene '{next.Name}' could not be read.");
        }
    }

    internal static void RemoveUnloaded()
    {
        foreach (var (scene, operation) in unloading)
        {
            Close(scene);
            MainThread.Post(() => operation.Finish());
        }
        unloading.Clear();
    }

    static void Close(Scene scene)
    {
        if (!scene.IsLoaded)
            return;
        foreach (var root in scene.roots.ToArray())
            EngineObject.DestroyNow(root);
        scene.IsLoaded = false;
        loaded.Remove(scene);
        if (ReferenceEquals(active, scene))
            active = null;
        SceneUnloaded.InvokeEach(scene);
    }
}
