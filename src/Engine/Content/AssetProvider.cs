namespace Corvel.Engine;

/// <summary>A place that an asset can come from: the key, and the resource path or the provider's own name of the source.</summary>
public sealed record AssetLocation(string Key, string Path, Type Type);

/// <summary>An entry of the catalogue whose content a provider gets: the name inside of what it gives, the source, the provider's class.</summary>
public sealed record ProvidedAsset(string Key, string Name, string Source, string Provider);

/// <summary>Gets content from elsewhere: an asset, or a bundle that holds it. The catalogue names the class.</summary>
[Authored]
public abstract class AssetProvider
{
    public abstract void Provide(AssetRequest request);

    /// <summary>Called when nobody uses the asset any more.</summary>
    public abstract void Release(AssetLocation location, object? asset);
}

/// <summary>What a provider of bundles gives.</summary>
public interface IBundleResource
{
    Bundle? GetAssetBundle();
}

/// <summary>Opens bundle files at once.</summary>
public sealed class BundleFileProvider : AssetProvider
{
    sealed record Opened(Bundle Bundle) : IBundleResource
    {
        public Bundle GetAssetBundle() => Bundle;
    }

    public override void Provide(AssetRequest request)
    {
        var bundle = Bundle.Open(request.Location.Path);
        request.Complete(bundle is null ? null : new Opened(bundle), bundle is not null);
    }

    public override void Release(AssetLocation location, object? asset) => (asset as Opened)?.Bundle.Unload(true);
}
