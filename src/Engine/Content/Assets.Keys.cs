namespace Corvel.Engine;

/// <summary>A load that was asked for by key. It completes in a later frame, failed ones too.</summary>
public sealed class AssetHandle : Operation<object>
{
    readonly Action finish;
    internal Action<object?>? Released;

    internal AssetHandle(string key, Func<(object? Result, string? Error)> load)
    {
        Key = key;
        finish = () =>
        {
            if (IsDone) return;
            var (result, error) = load();
            if (result is not null) Finish(result);
            else Fail(error ?? $"There is no asset '{key}'.");
        };
        MainThread.Post(finish);
    }

    public string Key { get; }
    /// <summary>Not yet released.</summary>
    public bool IsValid { get; private set; } = true;

    /// <summary>Completes it now.</summary>
    public object? Wait()
    {
        finish();
        return Result;
    }

    /// <summary>Releasing twice does nothing.</summary>
    public void Release()
    {
        if (!IsValid) return;
        IsValid = false;
        if (Result is not null) Released?.Invoke(Result);
    }
}

/// <summary>A place that an asset can come from.</summary>
public sealed record AssetLocation(string Key, string Path, Type Type);

/// <summary>Gives assets for keys that lead to no file, such as those in bundles.</summary>
public interface IAssetProvider
{
    IEnumerable<string> Keys { get; }
    object? Load(string key, Type type);
    void Release(string key, object asset);
}

public static partial class Assets
{
    static readonly List<IAssetProvider> providers = [];
    static Dictionary<string, string>? aliases;

    /// <summary>Set when the first scene has been loaded; loads by key before fail.</summary>
    public static bool KeysReady { get; private set; }

    static void ResetKeys()
    {
        providers.Clear();
        (aliases, KeysReady) = (null, false);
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

    public static void AddProvider(IAssetProvider provider) => providers.Add(provider);
    public static void RemoveProvider(IAssetProvider provider) => providers.Remove(provider);

    static string PathOf(string key)
    {
        if (aliases is null)
        {
            aliases = [];
            foreach (var root in roots) foreach (var (alias, id, path) in root.Aliases) { aliases.TryAdd(alias, path); if (id.Length > 0) aliases.TryAdd(id, path); }
        }
        return aliases.GetValueOrDefault(key, key);
    }

    public static bool Has<T>(string key) where T : class => Locations<T>(key).Count > 0;

    /// <summary>Empty when nothing of that type has the key; that is normal.</summary>
    public static IReadOnlyList<AssetLocation> Locations<T>(string key) where T : class
    {
        if (string.IsNullOrEmpty(key)) return [];
        foreach (var provider in providers) if (provider.Keys.Contains(key)) return [new AssetLocation(key, key, typeof(T))];
        string path = Clean(PathOf(key));
        var wanted = typeof(Component).IsAssignableFrom(typeof(T)) ? typeof(SceneObject) : typeof(T);
        foreach (var kind in kinds)
            if (Fits(kind.Type, wanted))
                foreach (var root in roots) if (root.Find(path, kind.Ending) is not null) return [new AssetLocation(key, path, typeof(T))];
        return [];
    }

    public static AssetHandle ByKey<T>(string key) where T : class
    {
        if (!KeysReady) throw new InvalidOperationException("The asset keys are not ready yet.");
        foreach (var provider in providers)
            if (provider.Keys.Contains(key))
                return new AssetHandle(key, () => Guarded(() => provider.Load(key, typeof(T)))) { Released = asset => provider.Release(key, asset!) };
        return new AssetHandle(key, () => Guarded(() => ByPath<T>(PathOf(key))));
    }

    /// <summary>A copy of the template with that key; releasing the handle destroys it.</summary>
    public static AssetHandle CopyByKey(string key, Transform? parent = null, bool keepWorld = false)
    {
        if (!KeysReady) throw new InvalidOperationException("The asset keys are not ready yet.");
        return new AssetHandle(key, () => Guarded(() => ByPath<SceneObject>(PathOf(key)) is { } template ? EngineObject.Copy(template, parent, keepWorld) : null))
        {
            Released = copy => EngineObject.Destroy(copy as SceneObject),
        };
    }

    static (object?, string?) Guarded(Func<object?> load)
    {
        try { return (load(), null); }
        catch (Exception e)
        {
            Log.Exception(e);
            return (null, e.Message);
        }
    }
}
