namespace Corvel.Engine;

/// <summary>An asset's key as authored data: a resource path, an alias or an identifier. It keeps its own handle.</summary>
[Authored]
[Serializable]
public class AssetKey
{
    [Authored]
    string key = "";

    [NonSerialized]
    AssetHandle? handle;

    public AssetKey() { }

    public AssetKey(string key) => this.key = key;

    public string Key => key;
    public bool IsValid => key.Length > 0;
    public bool IsLoaded => handle is { Succeeded: true };
    public object? Asset => handle?.Result;

    public override string ToString() => key;

    public AssetHandle Load<T>()
        where T : class => handle is { IsValid: true } open ? open : handle = Assets.ByKey<T>(key);

    public void Release()
    {
        handle?.Release();
        handle = null;
    }
}
