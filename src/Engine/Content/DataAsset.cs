namespace Corvel.Engine;

/// <summary>An object with authored fields outside scenes: settings, modules, styles. One file is one object for all who refer to it.</summary>
public abstract class DataAsset : Asset
{
    bool woken;

    /// <summary>Made in code, named like its class; it has woken when the call returns.</summary>
    public static T Create<T>()
        where T : DataAsset => (T)Create(typeof(T));

    public static DataAsset Create(Type type)
    {
        var asset = New(type);
        asset.Wake();
        return asset;
    }

    internal static DataAsset New(Type type)
    {
        var asset = (DataAsset)Activator.CreateInstance(type, true)!;
        if (asset.Name.Length == 0)
            asset.Name = type.Name;
        return asset;
    }

    /// <summary>After the fields are read: hook, wake, enabled.</summary>
    internal void Wake()
    {
        if (woken)
            return;
        woken = true;
        Guarded.Call(() => (this as IAfterRead)?.AfterRead(), this);
        Guarded.Call(OnWake, this);
        Guarded.Call(OnEnabled, this);
    }

    protected virtual void OnWake() { }

    protected virtual void OnEnabled() { }

    protected virtual void OnDisabled() { }

    protected virtual void OnDestroyed() { }

    protected sealed override void OnReleased()
    {
        if (!woken)
            return;
        Guarded.Call(OnDisabled, this);
        Guarded.Call(OnDestroyed, this);
    }

    protected internal override Asset Duplicate()
    {
        if (this is IBeforeWrite hook)
            Guarded.Call(hook.BeforeWrite, this);
        var copy = New(GetType());
        copy.Name = Name;
        foreach (var field in Fields.Of(GetType()))
            field.Set(copy, Copier.Value(field.Get(this), false));
        copy.Wake();
        return copy;
    }
}
