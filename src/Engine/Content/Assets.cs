using System.Collections.Concurrent;
using System.Runtime.CompilerServices;

namespace Corvel.Engine;

/// <summary>One file of a resource, and what the build noted of it.</summary>
public sealed record AssetFile(string Path, string File, IReadOnlyDictionary<string, string> Options)
{
    public static readonly IReadOnlyDictionary<string, string> NoOptions = new Dictionary<string, string>();

    public string Name => Path[(Path.LastIndexOf('/') + 1)..];
    public string ReadText() => System.IO.File.ReadAllText(File);
    public byte[] ReadBytes() => System.IO.File.ReadAllBytes(File);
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
    static readonly Dictionary<(string Path, Kind Kind), object> loaded = [];       // held until released
    static readonly Dictionary<(string Path, Kind Kind), WeakReference> dropped = []; // come back as the same object while they live
    static readonly Dictionary<(string Path, Kind Kind), object?> loading = []; // with the unfinished object, once there is one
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
    public static void Register<T>(string ending, Func<AssetFile, T?> read) where T : class
    {
        kinds.RemoveAll(k => k.Ending == ending && k.Type == typeof(T));
        kinds.Add(new Kind(ending, typeof(T), read));
        kinds.Sort((a, b) => b.Ending.Length - a.Ending.Length); // ".clip.xml" before ".xml"
    }

    /// <summary>Folders that are searched in order.</summary>
    public static IReadOnlyList<ResourceRoot> Roots => roots;
    public static void AddRoot(string folder, bool first = false) => roots.Insert(first ? 0 : roots.Count, new ResourceRoot(folder));

    internal static void AddRoot(ResourceRoot root) => roots.Add(root);
    internal static void RemoveRoot(ResourceRoot root) => roots.Remove(root);

    /// <summary>The next load reads the file again.</summary>
    internal static void Forget(string path)
    {
        foreach (var key in loaded.Keys.Where(k => k.Path == path).ToArray()) loaded.Remove(key);
        foreach (var key in dropped.Keys.Where(k => k.Path == path).ToArray()) dropped.Remove(key);
    }

    /// <summary>The resource at a path, loaded at once. A component type answers the component on a template's root.</summary>
    public static T? ByPath<T>(string path) where T : class => (T?)ByPath(typeof(T), path);

    public static object? ByPath(Type type, string path)
    {
        path = Clean(path);
        if (path.Length == 0) return null;
        if (typeof(Component).IsAssignableFrom(type)) return (ByPath(typeof(SceneObject), path) as SceneObject)?.Get(type);
        foreach (var kind in kinds)
        {
            if (!Fits(kind.Type, type)) continue;
            foreach (var root in roots)
                if (root.Find(path, kind.Ending) is { } file && Load(file, kind) is { } found && type.IsInstanceOfType(found)) return found;
        }
        return null;
    }

    static bool Fits(Type offered, Type wanted) => wanted.IsAssignableFrom(offered) || offered.IsAssignableFrom(wanted);

    static object? Load(AssetFile file, Kind kind)
    {
        var key = (file.Path, kind);
        if (loaded.TryGetValue(key, out var known) && EngineObject.Alive(known)) return known;
        if (dropped.Remove(key, out var weak) && weak.Target is { } back && EngineObject.Alive(back)) return loaded[key] = back;
        if (!loading.TryAdd(key, null))
        {
            if (loading[key] is null) Faults.Report(file.File, null, "this document is part of itself");
            return loading[key];
        }
        try
        {
            object? made = kind.Read(file);
            if (made is null) return null;
            if (made is EngineObject o && o.Name.Length == 0) o.Name = file.Name;
            if (made is Asset asset) (asset.Path, asset.IsShared) = (file.Path, made is not DataAsset);
            loaded[key] = made;
            if (made is DataAsset data) data.Wake();
            return made;
        }
        catch (Exception e)
        {
            Faults.Report(file.File, e, e.Message);
            return null;
        }
        finally { loading.Remove(key); }
    }

    /// <summary>Documents that the unfinished one refers to may refer back to it.</summary>
    internal static void Announce(AssetFile file, object unfinished)
    {
        foreach (var key in loading.Keys) if (key.Path == file.Path && key.Kind.Type.IsInstanceOfType(unfinished)) { loading[key] = unfinished; return; }
    }

    internal static bool IsUnfinished(object template) => loading.ContainsValue(template);

    /// <summary>Whether any kind of file has that path.</summary>
    public static bool Exists(string path)
    {
        path = Clean(path);
        foreach (var root in roots) if (root.Has(path)) return true;
        return false;
    }

    /// <summary>The resource at the path and those directly in the folder of that name, by file name.</summary>
    public static List<T> AllAt<T>(string path) where T : class
    {
        path = Clean(path);
        List<T> found = [];
        HashSet<string> seen = [];
        foreach (var root in roots)
            foreach (string at in root.At(path))
                if (seen.Add(at) && ByPath<T>(at) is { } resource) found.Add(resource);
        return found;
    }

    /// <summary>The file itself, for those who read it their own way.</summary>
    public static AssetFile? FileAt(string path, string ending)
    {
        path = Clean(path);
        foreach (var root in roots) if (root.Find(path, ending) is { } file) return file;
        return null;
    }

    /// <summary>The cache lets go of what nothing else refers to. All who ask in one frame get the same operation.</summary>
    public static Operation ReleaseUnused()
    {
        foreach (var (key, value) in loaded) dropped[key] = new WeakReference(value);
        loaded.Clear();
        if (releasing is not null) return releasing;
        var operation = releasing = new Operation();
        MainThread.Post(() =>
        {
            releasing = null;
            GC.Collect(); // else the card's memory waits for the next large collection, which may never come
            foreach (var (key, weak) in dropped) if (!weak.IsAlive) dropped.Remove(key);
            operation.Finish();
        });
        return operation;
    }

    /// <summary>Callers join folders carelessly: repeated and trailing "/" count once.</summary>
    internal static string Clean(string path)
    {
        path = path.Trim('/');
        while (path.Contains("//")) path = path.Replace("//", "/");
        return path;
    }
}

/// <summary>The text of a file.</summary>
public sealed class TextAsset(string text) : Asset
{
    public string Text { get; } = text;
    public byte[] Bytes => System.Text.Encoding.UTF8.GetBytes(Text);
    public override string ToString() => Text;
}
