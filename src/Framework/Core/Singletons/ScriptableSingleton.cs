using System.Reflection;
using Corvel.Attributes;

namespace Corvel.Patterns.Singleton;

public abstract class ScriptableSingleton : DataAsset;

/// <summary>An asset loaded once from the path that its class declares. A failed load is tried again at the next access.</summary>
public abstract class ScriptableSingleton<T> : ScriptableSingleton
    where T : ScriptableSingleton<T>
{
    static T? s_instance;

    static ScriptableSingleton() => Statics.OnReset(() => s_instance = null);

    public static T? Instance
    {
        get
        {
            if (s_instance == null)
                s_instance = typeof(T).GetCustomAttribute<ResourcePathAttribute>(true)?.Path is { } path ? Assets.ByPath<T>(path) : null;
            return s_instance;
        }
    }

    public static bool IsInstanceNull => s_instance == null;

    protected override void OnDestroyed() => s_instance = null;
}
