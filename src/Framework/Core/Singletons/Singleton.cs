namespace Corvel.Patterns.Singleton;

/// <summary>The one object of its class, made at first use. `Instance` answers it already while `Initialize` runs.</summary>
public abstract class Singleton<T>
    where T : Singleton<T>, new()
{
    static T? s_instance;

    static Singleton() => Statics.OnReset(() => s_instance = null);

    public static T Instance
    {
        get
        {
            PrewarmInstance();
            return s_instance!;
        }
    }

    public static bool IsInstanceNull => s_instance is null;

    /// <summary>None before somebody has asked for the instance.</summary>
    public static T? Present => s_instance;

    public static void PrewarmInstance()
    {
        if (s_instance is not null)
            return;
        s_instance = new T();
        s_instance.Initialize();
    }

    public virtual void Clear() => s_instance = null;

    public virtual void Initialize() { }
}
