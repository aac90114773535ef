/*
 * Maps templates to their copies and back with two dictionaries that change together. GetInstance
 * fills both, GetAsset reads the reverse one, and Dispose destroys the copies before it empties
 * them.
 */
namespace Corvel.Patterns.Singleton;

public interface IInstanceCache<T> : IDisposable
    where T : EngineObject
{
    IEnumerable<T> Instances { get; }
    T GetInstance(T asset);
    T? GetAsset(T instance);
}

/// <summary>One copy of each template, made at the first request and destroyed with the cache.</summary>
public class InstanceCache<T> : IInstanceCache<T>
    where T : EngineObject
{
    readonly Dictionary<T, T> _assetsByInstance = [];
    readonly Dictionary<T, T> _instancesByAsset = [];
    bool _isDisposed;

    /// <summary>
    /// A live view of the keys: asking for the copy of a new template while walking through it
    /// makes the enumeration throw.
    /// </summary>
    public virtual IEnumerable<T> Instances => _assetsByInstance.Keys;

    /// <summary>
    /// Answers null for an object that this cache did not make; a null argument throws.
    /// </summary>
    public virtual T? GetAsset(T instance)
    {
        if (instance == null)
            throw new ArgumentNullException(nameof(instance));
        return _assetsByInstance.GetValueOrDefault(instance);
    }

    public virtual T GetInstance(T asset)
    {
        if (asset == null)
            throw new ArgumentNullException(nameof(asset));
        if (_instancesByAsset.TryGetValue(asset, out var instance))
            return instance;
        instance = EngineObject.Copy(asset);
        _instancesByAsset[asset] = instance;
        _assetsByInstance[instance] = asset;
        return instance;
    }

    public virtual void Dispose()
    {
        // A second call throws and is not ignored, so the cache needs one owner who disposes it.
        if (_isDisposed)
            throw new ObjectDisposedException("InstanceCache");
        _isDisposed = true;
        foreach (var instance in _assetsByInstance.Keys)
            EngineObject.Destroy(instance);
        _assetsByInstance.Clear();
        _instancesByAsset.Clear();
    }
}
