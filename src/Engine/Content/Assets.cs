namespace Corvel.Engine;

/// <summary>One file of a resource, and what the build noted of it.</summary>
public sealed record AssetFile(string Path, string File, IReadOnlyDictionary<string, string> Options)
{
    const int EndLength = 1 << 16;

    public static readonly IReadOnlyDictionary<string, string> NoOptions = new Dictionary<string, string>();

    public string Name => Path[(Path.LastIndexOf('/') + 1)..];

    public string ReadText() => System.IO.File.ReadAllText(File);

    /// <summary>
    /// Has the system read both ends from the disk, which is all that a frame needs of most files. For other threads: a disk may take longer
    /// than a picture is seen.
    /// </summary>
    internal void Fetch()
    {
        try
        {
            using var file = System.IO.File.OpenHandle(File);
            Span<byte> end = stackalloc byte[EndLength];
            RandomAccess.Read(file, end, 0);
            if (RandomAccess.GetLength(file) is > EndLength and var length)
                RandomAccess.Read(file, end, length - EndLength);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException) { } // told when it is wanted
    }

    /// <summary>An option that is a whole number.</summary>
    public int? Whole(string option) => Options.TryGetValue(option, out string? text) && int.TryParse(text, out int value) ? value : null;

    public bool Has(string option) => Options.TryGetValue(option, out string? value) && value == "true";
}

/// <summary>
/// Resources by path: relative to a resource root, with "/", without ending, exact case. The same path gives the same object
/// as long as somebody holds it; a missing one gives none, silently.
/// </summary>
public static partial class Assets
{
    sealed record Kind(string Ending, Type Type, Func<AssetFile, object?> Read);

    static readonly List<Kind> kinds = [];
    static readonly List<ResourceRoot> roots = [];
    static readonly Dictionary<(string File, Kind Kind), object> loaded = []; // held until released
    static readonly Dictionary<(string File, Kind Kind), WeakReference> dropped = []; // come back as the same object while they live
    static bool isAnyMade; // since the last release
    static readonly Dictionary<(string File, Kind Kind), object?> loading = []; // with the unfinished object, once there is one
    static Operation? releasing;

    static Assets()
    {
        Register<TextAsset>(".xml", f => new TextAsset(f.ReadText()));
        Register<TextAsset>(".json", f => new TextAsset(f.ReadText()));
        Register<TextAsset>(".txt", f => new TextAsset(f.ReadText()));
        Register<SceneObject>(".template.xml", Documents.ReadTemplate);
        Register<DataAsset>(".asset.xml", Documents.ReadAsset);
        Areas.Register();
        Statics.OnReset(() =>
        {
            roots.Clear();
            loaded.Clear();
            dropped.Clear();
            releasing = null;
            ResetKeys();
        });
    }

    /// <summary>
    /// Each area registers its kinds once: what a file with that ending becomes. The reader answers none, and reports the fault,
    /// when the file is no good. Assets get their name and path afterwards.
    /// </summary>
    public static void Register<T>(string ending, Func<AssetFile, T?> read)
        where T : class
    {
        kinds.RemoveAll(k => k.Ending == ending && k.Type == typeof(T));
        kinds.Add(new Kind(ending, typeof(T), read));
        kinds.Sort((a, b) => b.Ending.Length - a.Ending.Length); // ".clip.xml" before ".xml"
    }

    /// <summary>Folders that are searched in order.</summary>
    public static IReadOnlyList<ResourceRoot> Roots => roots;

    public static void AddRoot(string folder, bool first = false) => AddRoot(new ResourceRoot(folder), first);

    public static void AddRoot(ResourceRoot root, bool first = false)
    {
        roots.Insert(first ? 0 : roots.Count, root);
        aliases = null; // read anew
    }

    /// <summary>
    /// Takes a folder out of the search. What came from it is destroyed if `withObjects` is set, else it lives on for those who hold it.
    /// </summary>
    internal static void RemoveRoot(ResourceRoot root, bool withObjects)
    {
        roots.Remove(root);
        aliases = null;
        if (!withObjects)
            return;
        string folder = root.Folder + Path.DirectorySeparatorChar;
        foreach (var (key, found) in loaded.Concat(dropped.Select(d => KeyValuePair.Create(d.Key, d.Value.Target!))).ToArray())
        {
            if (!key.File.StartsWith(folder, StringComparison.Ordinal))
                continue;
            loaded.Remove(key);
            dropped.Remove(key);
            if (found is Asset asset)
                asset.IsShared = false;
            EngineObject.DestroyNow(found as EngineObject);
        }
    }

    /// <summary>The resource at a path, loaded at once. A component type answers the component on a template's root.</summary>
    public static T? ByPath<T>(string path)
        where T : class => (T?)ByPath(typeof(T), path);

    public static object? ByPath(Type type, string path) => First(type, path, roots);

    internal static object? ByPath(Type type, string path, ResourceRoot root) => First(type, path, [root]);

    static object? First(Type type, string path, List<ResourceRoot> among)
    {
        path = Clean(path);
        if (path.Length == 0)
            return null;
        if (typeof(Component).IsAssignableFrom(type))
            return (First(typeof(SceneObject), path, among) as SceneObject)?.Get(type);
        foreach (var root in among)
        foreach (var kind in kinds)
            if (
                Fits(kind.Type, type)
                && root.Find(path, kind.Ending) is { } file
                && Load(file, kind) is { } found
                && type.IsInstanceOfType(found)
            )
                return found;
        return null;
    }

    static bool Fits(Type offered, Type wanted) => wanted.IsAssignableFrom(offered) || offered.IsAssignableFrom(wanted);

    static object? Load(AssetFile file, Kind kind)
    {
        var key = (file.File, kind);
        if (loaded.TryGetValue(key, out var known) && EngineObject.Alive(known))
            return known;
        if (dropped.Remove(key, out var weak) && weak.Target is { } back && EngineObject.Alive(back))
            return loaded[key] = back;
        if (!loading.TryAdd(key, null))
        {
            if (loading[key] is null)
                Faults.Report(file.File, null, "this document is part of itself");
            return loading[key];
        }
        double begun = Costs.Begin();
        try
        {
            object? made = kind.Read(file);
            Costs.End(begun, file.Path);
            if (made is null)
                return null;
            if (made is EngineObject o && o.Name.Length == 0)
                o.Name = file.Name;
            if (made is Asset asset)
            {
                asset.Path = file.Path;
                asset.IsShared = made is not DataAsset;
            }
            loaded[key] = made;
            isAnyMade = true;
            if (made is DataAsset data)
                data.Wake();
            return made;
        }
        catch (Exception e)
        {
            Faults.Report(file.File, e, e.Message);
            return null;
        }
        finally
        {
            loading.Remove(key);
        }
    }

    /// <summary>Makes an unfinished document known: others that it refers to may refer back to it.</summary>
    internal static void Announce(AssetFile file, object unfinished)
    {
        foreach (var key in loading.Keys)
            if (key.File == file.File && key.Kind.Type.IsInstanceOfType(unfinished))
            {
                loading[key] = unfinished;
                return;
            }
    }

    internal static bool IsUnfinished(object template) => loading.ContainsValue(template);

    /// <summary>Whether any kind of file has that path.</summary>
    public static bool Exists(string path)
    {
        path = Clean(path);
        foreach (var root in roots)
            if (root.Has(path))
                return true;
        return false;
    }

    /// <summary>The resource at the path and those directly in the folder of that name, by file name.</summary>
    public static List<T> AllAt<T>(string path)
        where T : class
    {
        path = Clean(path);
        var wanted = typeof(Component).IsAssignableFrom(typeof(T)) ? typeof(SceneObject) : typeof(T);
        SortedDictionary<string, AssetFile> files = new(StringComparer.Ordinal); // of the first root that has one
        List<T> found = [];
        foreach (var root in roots)
        foreach (string at in root.At(path))
        foreach (var kind in kinds)
            if (Fits(kind.Type, wanted) && root.Find(at, kind.Ending) is { } file && !HasLongerEnding(file, kind))
                files.TryAdd(at == path ? "" : at + kind.Ending, file);
        foreach (var file in files.Values)
            if (ByPath<T>(file.Path) is { } resource && !found.Contains(resource))
                found.Add(resource);
        return found;
    }

    /// <summary>Loads every file of a root as what its ending says, to find its faults.</summary>
    public static void LoadAll(ResourceRoot root)
    {
        foreach (string file in root.Files.Select(f => f.File).Distinct().Order(StringComparer.Ordinal))
            if (kinds.Find(k => file.EndsWith(k.Ending, StringComparison.Ordinal)) is { } kind)
                ByPath(kind.Type, Path.GetRelativePath(root.Folder, file).Replace('\\', '/')[..^kind.Ending.Length]);
    }

    /// <summary>"a.clip.xml" is a clip, not the text "a.clip".</summary>
    static bool HasLongerEnding(AssetFile file, Kind kind)
    {
        foreach (var other in kinds)
            if (other.Ending.Length > kind.Ending.Length && file.File.EndsWith(other.Ending, StringComparison.Ordinal))
                return true;
        return false;
    }

    /// <summary>The file itself, for those who read it their own way.</summary>
    public static AssetFile? FileAt(string path, string ending)
    {
        path = Clean(path);
        foreach (var root in roots)
            if (root.Find(path, ending) is { } file)
                return file;
        return null;
    }

    /// <summary>The cache lets go of what nothing else refers to. All who ask in one frame get the same operation.</summary>
    public static Operation ReleaseUnused()
    {
        foreach (var (key, value) in loaded)
            dropped[key] = new WeakReference(value);
        loaded.Clear();
        if (releasing is not null)
            return releasing;
        var operation = releasing = new Operation();
        MainThread.Post(() =>
        {
            releasing = null;
            TargetTexture.FreeReturned();
            if (Graphics.Device.IsReal)
                GC.Collect(2, GCCollectionMode.Forced, false); // else the card's memory waits for the next large collection, which may never come
            else if (isAnyMade)
                GC.Collect();
            isAnyMade = false;
            foreach (var (key, weak) in dropped)
                if (!weak.IsAlive)
                    dropped.Remove(key);
            operation.Finish();
        });
        return operation;
    }

    /// <summary>The memory that all decoded sounds take.</summary>
    internal static long SoundBytes()
    {
        long sum = 0;
        foreach (object asset in loaded.Values)
            if (asset is SoundClip sound)
                sum += sound.Bytes;
        return sum;
    }

    /// <summary>Callers join folders carelessly: repeated and trailing "/" count once.</summary>
    internal static string Clean(string path)
    {
        path = path.Trim('/');
        while (path.Contains("//"))
            path = path.Replace("//", "/");
        return path;
    }
}

/// <summary>The text of a file.</summary>
public sealed class TextAsset(string text) : Asset
{
    public string Text { get; } = text;

    public override string ToString() => Text;
}
