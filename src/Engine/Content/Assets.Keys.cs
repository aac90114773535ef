/*
 * Loads assets by key, from resource paths or through providers. ByKey and CopyByKey return a
 * handle at once, whose load later runs Give; that resolves the key and either loads the path
 * directly or joins a Supply. A Supply counts the handles using one source and gives the content
 * back after the last release. The alias and provider tables are read from the roots on first use,
 * and loads need StartKeys to have completed.
 */
namespace Corvel.Engine;

public static partial class Assets
{
    /// <summary>What a provider gave, shared by all who load from it.</summary>
    sealed class Supply(AssetProvider provider, AssetLocation location)
    {
        public readonly AssetRequest Request = new(location);
        int users;
        bool isGivenBack;

        /// <summary>Given up before it has come, it is kept until then: whoever asks for it meanwhile gets it.</summary>
        public void Use(AssetHandle handle, (string, string) key)
        {
            users++;
            // A handle raises Released once at most, so each Use is taken back once.
            handle.Released += () =>
            {
                users--;
                if (Request.IsDone)
                    GiveBack(key);
                else
                    Request.Completed += _ => GiveBack(key);
            };
        }

        void GiveBack((string, string) key)
        {
            // The count is checked again because another handle may have joined while the request
            // was pending. Two early releases both end up here on completion; the flag keeps the
            // second from releasing again or removing a newer supply under the same key.
            if (users > 0 || isGivenBack)
                return;
            isGivenBack = true;
            // Removed before the provider is called, so a load made from then on starts a fresh
            // supply.
            supplies.Remove(key);
            Guarded.Call(() => provider.Release(location, Request.Given), provider);
        }
    }

    static readonly Dictionary<(string Source, string Provider), Supply> supplies = [];
    static Dictionary<string, string>? aliases;
    static Dictionary<string, ProvidedAsset> provided = [];

    /// <summary>True once the first scene has been loaded; loads by key fail before that.</summary>
    public static bool KeysReady { get; private set; }

    static void ResetKeys()
    {
        supplies.Clear();
        // Null makes ReadKeys rebuild both tables, provided included.
        aliases = null;
        KeysReady = false;
    }

    /// <summary>Starts the catalogue of keys; it is ready in a later frame.</summary>
    public static Operation StartKeys()
    {
        var operation = new Operation();
        MainThread.Post(() =>
        {
            KeysReady = true;
            operation.Finish();
        });
        return operation;
    }

    static void ReadKeys()
    {
        if (aliases is not null)
            return;
        aliases = [];
        provided = [];
        foreach (var root in roots)
        {
            foreach (var (alias, id, path) in root.Aliases)
            {
                // The first entry for a name wins, so earlier roots take precedence over later
                // ones, and aliases and identifiers share one table.
                aliases.TryAdd(alias, path);
                if (id.Length > 0)
                    aliases.TryAdd(id, path);
            }
            foreach (var entry in root.Provided)
                provided.TryAdd(entry.Key, entry);
        }
    }

    /// <summary>An alias or identifier leads to a path; every other key is one.</summary>
    static string PathOf(string key)
    {
        ReadKeys();
        // A single step: a path found here is not looked up as an alias again.
        return aliases!.GetValueOrDefault(key, key);
    }

    public static bool Has<T>(string key)
        where T : class => Locations<T>(key).Count > 0;

    public static IReadOnlyList<AssetLocation> Locations<T>(string key)
        where T : class
    {
        if (string.IsNullOrEmpty(key))
            return [];
        string path = Clean(PathOf(key));
        // A provided entry hides files with the same path, and its type is taken as asked, since
        // the content is not known before it is loaded.
        if (provided.TryGetValue(path, out var entry))
            return [new AssetLocation(key, entry.Source, typeof(T))];
        // A component is found on a template, so the search is for the object that carries it.
        var wanted = typeof(Component).IsAssignableFrom(typeof(T)) ? typeof(SceneObject) : typeof(T);
        List<AssetLocation> found = [];
        foreach (var kind in kinds)
            if (
                Fits(kind.Type, wanted)
                && roots.Exists(r => r.Find(path, kind.Ending) is not null)
                && !found.Exists(l => l.Type == kind.Type)
            )
                found.Add(new AssetLocation(key, path, kind.Type));
        return found;
    }

    /// <summary>
    /// Throws when the keys are not ready; other failures arrive through the handle.
    /// </summary>
    public static AssetHandle ByKey<T>(string key)
        where T : class
    {
        CheckReady();
        return new AssetHandle(key, handle => Give(handle, typeof(T), handle.End));
    }

    /// <summary>A copy of the template with that key; releasing the handle destroys it.</summary>
    public static AssetHandle CopyByKey(string key, Transform? parent = null, bool keepWorld = false)
    {
        CheckReady();
        return new AssetHandle(key, handle => Give(handle, typeof(SceneObject), found =>
            {
                // Anything but a template, or a handle released while the content was on its way,
                // gives null, and End then fails the handle.
                var copy = found is SceneObject template && handle.IsValid ? EngineObject.Copy(template, parent, keepWorld) : null;
                // Hooked up before End, so a release from within a completion callback still
                // destroys the copy.
                handle.Released += () => EngineObject.Destroy(copy);
                handle.End(copy);
            }));
    }

    static void CheckReady()
    {
        if (!KeysReady)
            throw new InvalidOperationException("The asset keys are not ready yet.");
    }

    static void Give(AssetHandle handle, Type type, Action<object?> take)
    {
        string path = PathOf(handle.Key);
        if (!provided.TryGetValue(path, out var entry))
        {
            take(ByPath(type, path));
            return;
        }
        // Entries with the same source and provider share one request: two assets out of one
        // bundle open it once and differ just in the entry.Name used by Take.
        var key = (entry.Source, entry.Provider);
        if (!supplies.TryGetValue(key, out var supply))
        {
            if (Classes.Find(entry.Provider, typeof(AssetProvider)) is not { } provider)
                throw new InvalidOperationException($"There is no provider '{entry.Provider}' for '{entry.Key}'.");
            var made = (AssetProvider)Activator.CreateInstance(provider, true)!;
            supplies[key] = supply = new Supply(made, new AssetLocation(Path.GetFileName(entry.Source), entry.Source, type));
            // Stored and counted before Provide runs, so a load started inside that call joins
            // this supply.
            supply.Use(handle, key);
            try
            {
                made.Provide(supply.Request);
            }
            catch (Exception e)
            {
                Log.Exception(e);
                // Completing as failed lets waiting handles finish. The failed supply stays
                // listed, and later loads share its failure, until its users have released it.
                supply.Request.Complete(null, false, e);
            }
        }
        else
            supply.Use(handle, key);
        // A provider may complete inside Provide, so the result can be there already.
        if (supply.Request.IsDone)
            Take();
        else
            supply.Request.Completed += _ => Take();

        // A bundle is asked for the named asset inside it; any other result is the asset itself.
        // Null passes on to End, which fails the handle.
        void Take() =>
            take(supply.Request.Result is IBundleResource bundle ? bundle.GetAssetBundle()?.Load(type, entry.Name) : supply.Request.Result);
    }
}
