/*
 * Drives a GameObjectPool by hand and keeps a list of the objects it has taken. OnWake adds the
 * pool to its own object, hooks the handlers that scatter, scale and reset objects, and starts a
 * timed fill. The callable methods then take from the pool, give back to it, fill it or clear it.
 */
namespace Corvel.Patterns.Pooling.Tests;

/// <summary>Plays with a pool, for buttons to call.</summary>
public class GameObjectPoolTest : Component
{
    [Authored]
    SceneObject? _template;

    [Authored]
    string _poolName = "TestPool";

    /// <summary>
    /// The total that the timed fill aims at. With 50 objects and 0.5 seconds between them, an
    /// empty pool needs at least 25 seconds.
    /// </summary>
    [Authored]
    int _temporalFillCount = 50;

    [Authored]
    float _temporalFillInterval = 0.5f;

    readonly List<SceneObject> _instances = [];
    GameObjectPool? _gameObjectPool;

    protected override void OnWake()
    {
        _gameObjectPool = Owner.Add<GameObjectPool>();
        _gameObjectPool.ActionOnGet += RandomizePosition;
        _gameObjectPool.ActionOnGet += RandomizeScale;
        _gameObjectPool.ActionOnRelease += ResetTransform;
        _gameObjectPool.ContainerName = _poolName;
        // Set before the filling starts, because an object made without a template would be an
        // empty one.
        _gameObjectPool.Template = _template;
        TemporalFill();
    }

    [Callable]
    public void Get() => _instances.Add(_gameObjectPool!.Get());

    [Callable]
    public void GetFive()
    {
        if (_gameObjectPool != null)
            _instances.AddRange(_gameObjectPool.Get(5));
    }

    [Callable]
    public void Release()
    {
        var last = _instances[^1];
        _instances.RemoveAt(_instances.Count - 1);
        _gameObjectPool!.Release(last);
    }

    [Callable]
    public void ReturnFive()
    {
        if (_gameObjectPool == null)
            return;
        // Copied before the list is cleared. The order is latest first, so the oldest ends on top
        // of the pool: held A, B, C go back as C, B, A, and the next Get gives A.
        SceneObject[] all = [.. Enumerable.Reverse(_instances)];
        _instances.Clear();
        _gameObjectPool.Release(all);
    }

    [Callable]
    public void FillFive() => _gameObjectPool.Live?.Fill(5);

    [Callable]
    public void TemporalFill() => _gameObjectPool.Live?.TemporalFill(_temporalFillCount, _temporalFillInterval);

    [Callable]
    public void Clear() => _gameObjectPool.Live?.Clear();

    public void RandomizePosition(SceneObject instance) =>
        instance.Live?.Transform.LocalPosition = new Vector3(Random.Value, Random.Value, Random.Value) * 1000;

    /// <summary>
    /// One random factor serves all three axes, so the proportions stay.
    /// </summary>
    public void RandomizeScale(SceneObject instance) => instance.Live?.Transform.LocalScale = Vector3.One * Random.Range(0.5f, 2f);

    /// <summary>
    /// Runs after the pool's own release step, so the object already lies below the container and
    /// is placed relative to it.
    /// </summary>
    public void ResetTransform(SceneObject instance)
    {
        if (instance == null)
            return;
        instance.Transform.LocalScale = Vector3.One;
        instance.Transform.PlaceLocally(Vector3.Zero, Quaternion.Identity);
    }
}
