namespace Corvel.Addressables;

/// <summary>Loads by key and waits; the same key gives the same asset until it is released.</summary>
public static class SyncAddressables
{
    static readonly Dictionary<object, AssetHandle> s_handlesByKey = [];

    public static bool Ready { get; private set; }

    public static void Initialize() => Assets.StartKeys().Completed += _ => Ready = true;

    static void Check(object key)
    {
        ArgumentNullException.ThrowIfNull(key);
        if (!Ready)
            throw new InvalidOperationException("SyncAddressables is not yet initialized.");
    }

    static object? Finish(object key, AssetHandle handle)
    {
        object? result = handle.Wait();
        if (!handle.Succeeded)
            Log.Exception(new KeyNotFoundException(handle.Error));
        s_handlesByKey.Add(key, handle);
        return result;
    }

    public static T? LoadAsset<T>(object key)
        where T : class
    {
        Check(key);
        return (s_handlesByKey.TryGetValue(key, out var known) ? known.Result : Finish(key, Assets.ByKey<T>(key.ToString()!))) as T;
    }

    public static SceneObject? Instantiate(object key, SceneObject? parent = null, bool keepWorldPosition = false)
    {
        Check(key);
        return Finish(key, Assets.CopyByKey(key.ToString()!, parent?.Transform, keepWorldPosition)) as SceneObject;
    }

    public static void Release(object key)
    {
        ArgumentNullException.ThrowIfNull(key);
        if (s_handlesByKey.Remove(key, out var handle))
            handle.Release();
    }
}
