using Corvel.Patterns.Commands;

namespace Corvel.Animations.Overrides;

/// <summary>Loads an asset by key; undone, it lets go of it.</summary>
public sealed class LoadAssetReferenceCommand<T>(AssetKey assetReference) : ICommand
    where T : class
{
    public event Action<LoadAssetReferenceCommand<T>>? Executed;
    public event Action<LoadAssetReferenceCommand<T>>? Reverted;
    public AssetKey AssetReference { get; } = assetReference ?? throw new ArgumentNullException(nameof(assetReference));

    /// <summary>The asset is there, or will not come.</summary>
    internal bool IsDone { get; private set; }

    /// <summary>The animator plays with it, or did before a newer one came.</summary>
    internal bool IsPutOn { get; set; }

    public void Execute()
    {
        var handle = AssetReference.Load<T>();
        if (handle.IsDone)
            End();
        else
            handle.Completed += _ => End();
    }

    void End()
    {
        IsDone = true;
        Executed?.Invoke(this);
    }

    public void Revert()
    {
        AssetReference.Release(); // also one that is still loading, which then comes to nothing
        Reverted?.Invoke(this);
    }

    public void Dispose()
    {
        Executed = null;
        Reverted = null;
        AssetReference.Release();
    }
}
