namespace Corvel.Patterns.Singleton;

public abstract class SingletonComponent : SubjectObserver
{
    protected override void OnWake() => Initialize();

    public abstract void Clear();
    public abstract void Initialize();
}

/// <summary>One component of its kind, found by the name of its class or made, and kept across scenes.</summary>
public abstract class SingletonComponent<T> : SingletonComponent
    where T : SingletonComponent<T>
{
    static T? s_instance;

    static SingletonComponent() => Statics.OnReset(() => s_instance = null);

    public static T Instance
    {
        get
        {
            PrewarmInstance();
            return s_instance!;
        }
    }

    public static bool IsInstanceNull => s_instance == null;

    /// <summary>None before somebody has asked for the instance, and after its end.</summary>
    public static T? Present => s_instance.Live;

    public static void PrewarmInstance()
    {
        if (!IsInstanceNull)
            return;
        var found = SceneObject.Find(typeof(T).Name);
        if (found is null && App.IsRunning)
            found = new SceneObject(typeof(T).Name);
        if (found is null)
            return;
        s_instance = found.Get<T>() ?? found.Add<T>();
        s_instance.Owner.Keep();
    }

    protected override void OnDestroyed()
    {
        base.OnDestroyed();
        Clear();
    }

    public override void Clear()
    {
        if (ReferenceEquals(s_instance, this))
            s_instance = null;
    }

    /// <summary>The one that woke last is the instance.</summary>
    public override void Initialize()
    {
        if (!ReferenceEquals(s_instance, this))
            s_instance = (T)this;
    }
}
