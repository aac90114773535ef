/*
 * Pools scene objects on top of the generic Pool, adding the engine side: copying the template,
 * switching objects on and off, and moving them in and out of a container below the pool's owner.
 * OnWake makes the inner pool, and the members that forward to it need that done first. The pool's
 * own OnCreate, OnGet and OnRelease go in as its first handlers, so subscribers added later see an
 * object after it was switched and moved. Filling over time runs from OnFrame, and an object made
 * here gets a GameObjectPoolTag that leads it back.
 */
using Corvel.Patterns.Pooling.Generic;

namespace Corvel.Patterns.Pooling;

/// <summary>Scene objects made from a template and used again. Many can be made one by one over several frames.</summary>
public class GameObjectPool : Component
{
    [Authored("_template")]
    SceneObject? template;

    SceneObject? _container;
    Pool<SceneObject> _pool = null!;
    float _temporalFillInterval;
    float _temporalFillTimer;
    /// <summary>
    /// Compared with CountAll, so it is a total to reach and not a number to add: with 20 made and
    /// a target of 50, 30 more follow.
    /// </summary>
    int _temporalFillTargetCount;

    public SceneObject? Template
    {
        get => template.Live;
        set => template = value;
    }
    public int CountAll => _pool.CountAll;
    public int CountActive => _pool.CountActive;
    public int CountInactive => _pool.CountInactive;
    public string? ContainerName
    {
        get => GetContainerName();
        set => SetContainerName(value);
    }

    public event Action<SceneObject> ActionOnCreate
    {
        add => _pool.ActionOnCreate += value;
        remove => _pool.ActionOnCreate -= value;
    }
    public event Action<SceneObject> ActionOnGet
    {
        add => _pool.ActionOnGet += value;
        remove => _pool.ActionOnGet -= value;
    }
    public event Action<SceneObject> ActionOnRelease
    {
        add => _pool.ActionOnRelease += value;
        remove => _pool.ActionOnRelease -= value;
    }

    protected string? GetContainerName() => _container.Live?.Name;

    /// <summary>
    /// A null name leaves the old one, and nothing happens while there is no container to rename.
    /// </summary>
    protected void SetContainerName(string? containerName)
    {
        if (containerName is not null && _container != null)
            _container.Name = containerName;
    }

    protected override void OnWake() => _pool = CreatePool(CreateInstance);

    protected Pool<SceneObject> CreatePool(Func<SceneObject> factoryFunction)
    {
        var pool = new Pool<SceneObject>(factoryFunction, OnCreate, OnGet, OnRelease);
        _container = CreateGameObject("GameObjectPool");
        _container.MoveUnder(Owner, false);
        return pool;
    }

    /// <summary>
    /// An interval of zero or less means that no filling runs. The clock is the unscaled one, so
    /// filling does not follow the time scale.
    /// </summary>
    protected override void OnFrame()
    {
        if (_temporalFillInterval <= 0)
            return;
        _temporalFillTimer += Time.UnscaledDelta;
        if (_temporalFillTimer >= _temporalFillInterval)
            OnTemporalFillIntervalElapsed();
    }

    protected void OnTemporalFillIntervalElapsed()
    {
        Create();
        // Starting again from zero drops any surplus time, so a long frame makes one object and
        // not several.
        _temporalFillTimer = 0;
        if (CountAll >= _temporalFillTargetCount)
            _temporalFillInterval = 0;
    }

    /// <summary>Makes one object each interval until so many were made. The target never shrinks.</summary>
    public void TemporalFill(int count, float interval)
    {
        _temporalFillInterval = interval;
        _temporalFillTargetCount = Math.Max(_temporalFillTargetCount, count);
    }

    public void Create() => _pool.Create();

    public void Fill(int count) => _pool.Fill(count);

    public SceneObject Get() => _pool.Get();

    public SceneObject[] Get(int count) => _pool.Get(count);

    public void Release(SceneObject element) => _pool.Release(element);

    public void Release(IEnumerable<SceneObject> elements) => _pool.Release(elements);

    /// <summary>
    /// Takes the stored objects out one by one to destroy them, so the handlers for Get run on each
    /// first. The loop ends because a Get with something stored removes one and makes none. Objects
    /// that are in use are left alone.
    /// </summary>
    public void Clear()
    {
        while (CountInactive > 0)
            if (_pool.Get() is var instance && instance != null)
                Destroy(instance);
        _pool.Clear();
    }

    /// <summary>With a transform of the pool's own kind: below a canvas, a rectangle.</summary>
    protected SceneObject CreateGameObject(string gameObjectName) => new(gameObjectName, Transform.GetType());

    /// <summary>
    /// Without a live template an empty object is made instead. A copy loses its suffix, so
    /// "Coin(Clone)" is named "Coin".
    /// </summary>
    protected SceneObject CreateInstance()
    {
        if (Template is not { } from)
            return CreateGameObject("GameObject");
        var made = Copy(from, Vector3.Zero, Quaternion.Identity);
        made.Name = made.Name.Replace("(Clone)", "");
        return made;
    }

    protected void OnCreate(SceneObject instance)
    {
        if (instance == null)
            return;
        instance.Add<GameObjectPoolTag>().Pool = this;
        // Puts the new object away as a release would, but called directly, so subscribers of
        // ActionOnRelease hear nothing of it.
        OnRelease(instance);
    }

    protected void OnGet(SceneObject instance)
    {
        if (instance == null)
            return;
        instance.Active = true;
        if (_container != null)
            instance.MoveUnder(null, false);
    }

    protected void OnRelease(SceneObject instance)
    {
        if (instance == null)
            return;
        instance.Active = false;
        if (_container != null)
            instance.MoveUnder(_container, false);
    }
}

/// <summary>Names the pool that an object came from, so that it can give itself back.</summary>
public sealed class GameObjectPoolTag : Component
{
    [NotAuthored]
    GameObjectPool? pool;
    public GameObjectPool? Pool
    {
        get => pool;
        set => pool = value;
    }

    /// <summary>
    /// Does nothing when the tag has no live pool to return to.
    /// </summary>
    public void Release() => Pool.Live?.Release(Owner);
}
