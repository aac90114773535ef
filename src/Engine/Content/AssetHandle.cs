namespace Corvel.Engine;

/// <summary>A load that was asked for by key. It completes in a later frame, failed ones too.</summary>
public sealed class AssetHandle : Operation<object>
{
    readonly Action<AssetHandle> load;
    bool begun;

    /// <summary>Raised at the release, so that what was loaded can be given back.</summary>
    internal event Action? Released;

    internal AssetHandle(string key, Action<AssetHandle> load)
    {
        Key = key;
        this.load = load;
        MainThread.Post(Begin);
    }

    public string Key { get; }

    /// <summary>True until it is released.</summary>
    public bool IsValid { get; private set; } = true;

    void Begin()
    {
        if (begun)
            return;
        begun = true;
        if (!IsValid)
        {
            Fail($"'{Key}' was released before it was loaded.");
            return;
        }
        try
        {
            load(this);
        }
        catch (Exception e)
        {
            Log.Exception(e);
            Fail(e.Message);
        }
    }

    internal void End(object? result)
    {
        if (result is null)
            Fail($"There is no asset '{Key}'.");
        else
            Finish(result);
    }

    /// <summary>Completes the load now. It fails for what a provider still has to get.</summary>
    public object? Wait()
    {
        Begin();
        if (!IsDone)
            Fail($"'{Key}' cannot be loaded at once.");
        return Result;
    }

    /// <summary>Releasing twice does nothing.</summary>
    public void Release()
    {
        if (!IsValid)
            return;
        IsValid = false;
        Released?.Invoke();
    }
}
