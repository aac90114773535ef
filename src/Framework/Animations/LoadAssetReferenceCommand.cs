using Corvel.Patterns.Commands;

namespace Corvel.Animations.Overrides;

/// <summary>Loads an asset by key; undone, it lets go of it.</summary>
public sealed class LoadAssetReferenceCommand<T>(AssetKey assetReference) : ICommand
    where T : class
{
    public event Action<LoadAssetReferenceCommand<T>>? Executed;
    public event Action<LoadAssetReferenceCommand<T>>? Reverted;
    public AssetKey AssetReference { get; } = assetReference ?? throw new ArgumentNullException(nameof(assetReference));

    public void Execute()
    {
        var handle = AssetReference.Load<T>();
        if (handle.IsDone)
            Executed?.Invoke(this);
        else
            handle.Completed += _ => Executed?.Invoke(this);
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
